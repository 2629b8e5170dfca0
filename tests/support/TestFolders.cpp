/*
 * Sets up a fresh pair of directories and points the engine's file functions at them, so a test
 * must build this object before code that reads or stores files. The static helpers take full
 * paths and work in binary mode, which keeps bytes unchanged.
 */
#include "tests/support/TestFolders.h"

#include "engine/file/Files.h"

#include <fstream>
#include <iterator>

TestFolders::TestFolders() {
    std::filesystem::create_directory(package);
    std::filesystem::create_directory(writable);
    engine::files::setPackageDirectory(package);
    engine::files::setWritableDirectory(writable);
    engine::files::setReadFromPackage(true);
}

void TestFolders::write(const std::string& path, std::string_view content) {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream(path, std::ios::binary) << content;
}

std::string TestFolders::read(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}
