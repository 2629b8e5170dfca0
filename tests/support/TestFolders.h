#pragma once

#include <string>
#include <string_view>

// An application package and a writable directory for one test, both empty at first and gone with it.
// The paths end in "/".
class TestFolders {
public:
    TestFolders();
    ~TestFolders();
    TestFolders(const TestFolders&) = delete;
    TestFolders& operator=(const TestFolders&) = delete;

    const std::string package;
    const std::string writable;

    // Makes the file's folder too.
    static void write(const std::string& path, std::string_view content);
    static std::string read(const std::string& path);

private:
    explicit TestFolders(const std::string& root);
    const std::string root_;
};
