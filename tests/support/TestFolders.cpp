#include "tests/support/TestFolders.h"

#include "engine/file/Files.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

static std::string makeRoot() {
    std::string path = std::filesystem::temp_directory_path() / "tillbrook-test-XXXXXX";
    return mkdtemp(path.data());
}

TestFolders::TestFolders() : TestFolders(makeRoot()) {}

TestFolders::TestFolders(const std::string& root)
    : package(root + "/package/"), writable(root + "/writable/"), root_(root) {
    std::filesystem::create_directory(package);
    std::filesystem::create_directory(writable);
    engine::files::setPackageDirectory(package);
    engine::files::setWritableDirectory(writable);
    engine::files::setReadFromPackage(true);
}

TestFolders::~TestFolders() { std::filesystem::remove_all(root_); }

void TestFolders::write(const std::string& path, std::string_view content) {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream(path, std::ios::binary) << content;
}

std::string TestFolders::read(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}
