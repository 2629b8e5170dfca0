/*
 * Creates a uniquely named folder on construction and deletes it with its contents on destruction.
 */
#include "tests/support/TemporaryFolder.h"

#include <cstdlib>
#include <stdexcept>

static std::filesystem::path makeFolder() {
    std::string name = std::filesystem::temp_directory_path() / "tillbrook-test-XXXXXX";
    // mkdtemp writes the final name over the X's, so the string must be modifiable.
    if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
    return name;
}

TemporaryFolder::TemporaryFolder() : path(makeFolder()) {}

TemporaryFolder::~TemporaryFolder() { std::filesystem::remove_all(path); }
