/*
 * Checks that std::cout, once redirected, writes whole lines with a log prefix, also when two
 * threads share it. The fixture puts the stream's own buffer back after each test.
 */
#include "NQ/AndroidLog.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>
#include <thread>

class AndroidLogTest : public testing::Test {
protected:
    ~AndroidLogTest() override { std::cout.rdbuf(standardOutput_); }

private:
    std::streambuf* standardOutput_ = std::cout.rdbuf();
};

TEST_F(AndroidLogTest, WritesALineOnceItIsWhole) {
    testing::internal::CaptureStdout();
    // A stream in this state drops its output, so the redirection has to clear it too. The "b"
    // then waits for its line end and comes out as "bc".
    std::cout.setstate(std::ios::badbit);
    redirectCoutOnAndroidForNQ();
    std::cout << "a\nb" << std::flush;
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "W/ru.quorvo.games: a\n");

    testing::internal::CaptureStdout();
    std::cout << "c" << std::endl;
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "W/ru.quorvo.games: bc\n");
}

TEST_F(AndroidLogTest, LosesNothingThatTwoThreadsWrite) {
    testing::internal::CaptureStdout();
    redirectCoutOnAndroidForNQ();
    const auto write = [] {
        for (int i = 0; i < 1000; ++i) std::cout << "word" << '\n';
    };
    std::thread other(write);
    write();
    other.join();
    const std::string written = testing::internal::GetCapturedStdout();
    // The prefix has no "d" and each word has one, so 2 threads times 1000 words give 2000 however
    // the lines mix.
    EXPECT_EQ(std::count(written.begin(), written.end(), 'd'), 2000);
}
