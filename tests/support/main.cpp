#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

// Null without the sanitizers.
extern "C" [[gnu::weak]] void __lsan_do_leak_check();

// What a test without folders of its own stores must not reach another test.
static int runInOwnFolder() {
    const TemporaryFolder folder;
    std::filesystem::current_path(folder.path);
    return RUN_ALL_TESTS();
}

// The game's threads run until the process is gone. So a test ends as the game does, without destroying the
// statics that they may still use.
int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const int status = runInOwnFolder();
    std::fflush(nullptr);
    if (__lsan_do_leak_check) __lsan_do_leak_check();
    std::_Exit(status);
}
