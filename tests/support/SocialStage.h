/*
 * Gives window tests a fake social SDK that notes its calls and answers isLoggedIn from a set the
 * test can edit. The fonts and picture names listed here are what the stage offers to the windows.
 * Both the player's own uid and the uid of the farm in view are 7, so he is at home.
 */
#pragma once

#include "Classes/UserController/UserController.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GameTables.h"
#include "tests/support/TestFont.h"
#include "tests/support/WindowStage.h"

#include <gmock/gmock.h>

#include <set>

// The windows of a player, uid 7, whose calls to the social SDK are noted.
class SocialStage : public testing::Test {
protected:
    SocialStage() {
        for (const char* const font : {"font_default.fnt", "font_caption.fnt", "font_description.fnt"})
            writeFont(font);
        java.record(kSdk);
        java.record("com/kestronet/kssocial/KSSocialImageLoader");
        user.setSelfUid(7);
        user.setUid(7);
    }

    // The SDK's calls since the last time that begin so.
    std::vector<std::string> takeCalls(const std::string& start) {
        std::vector<std::string> calls = java.takeCalls();
        // Calls that begin otherwise are dropped, not kept: a second take with another start will
        // not find them.
        std::erase_if(calls, [&start](const std::string& call) { return !call.starts_with(start); });
        return calls;
    }

    static inline const std::string kSdk = "com/kestronet/kssocial/KSSocialCpp";
    // Declared before java, whose function reads it at each call, so a network added during a test
    // counts from the next question on.
    std::set<int> logins;
    FakeJava java{{{kSdk + ".isLoggedIn(I)Z",
                    FakeJava::Function([this](int network) { return logins.contains(network); })}}};
    ErrorLog log;
    WindowStage stage{{"no_avatar.png", "granny.png", "friends_base0.png", "friends_base1.png",
                       "friends_base2.png", "friends_base3.png", "friends_avatar_frame.png",
                       "chekbox_empty.png", "tick.png", "ambar_btn.png"}};
    UserController& user = *UserController::instance();
};
