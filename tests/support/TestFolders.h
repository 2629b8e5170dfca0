#pragma once

#include "tests/support/TemporaryFolder.h"

#include <string>
#include <string_view>

// An application package and a writable directory for one test, both empty at first and gone with it.
// The paths end in "/".
class TestFolders {
    const TemporaryFolder root_;

public:
    TestFolders();

    const std::string package = root_.path / "package/";
    const std::string writable = root_.path / "writable/";

    // Makes the file's folder too.
    static void write(const std::string& path, std::string_view content);
    static std::string read(const std::string& path);
};
