#pragma once

#include "Classes/Network/ReconnectProtocol.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "NQ/Socket/SocketErrorDescription.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "tests/Classes/Network/Wire.h"
#include "tests/support/QueuedTasks.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

#include <cmath>

// The game's time passes only when a test says so; the other threads are waited for.
class LinkTest : public testing::Test, public ReconnectProtocol {
protected:
    LinkTest() {
        for (const char* group : {"Interface", "AlertPics"}) writeAtlas(group, {"W"}, {});
        user.setServerTime(500);
        scene->addChild(&server);
        ObserversContainer<ReconnectProtocol>::add(this);
    }
    // While the peers are still there.
    void TearDown() override {
        server.disconnect();
        settle();
    }

    void onReconnect() override { ++loginsAnswered; }
    void onCaughtUp() override { ++sleepsCaughtUp; }

    void pass(float seconds) {
        for (int i = 0; i < std::lround(seconds * 50); ++i) {
            CallerManager::instance()->tick(0.02f);
            scene.frames(1, 0.02f);
        }
    }
    [[nodiscard]] static bool await(const std::function<bool()>& isMet) {
        return eventually([&] {
            ThreadManager::instance()->mainThreadRunloop();
            return isMet();
        });
    }
    // Until the worker has done what it was given.
    static void settle() {
        EXPECT_TRUE(completeQueuedTasks());
        ThreadManager::instance()->mainThreadRunloop();
    }
    // Until a socket has been refused.
    static void awaitRefusal() {
        EXPECT_TRUE(await([] { return SocketErrorDescription::instance()->isError(); }));
        SocketErrorDescription::instance()->clearError();
        // The attempt's own thread ends a moment later.
        EXPECT_TRUE(eventually([] { return ThreadManager::unfinishedTasks() == 0; }));
        settle();
    }

    void connect(const std::string& port, const std::string& url, double timeout = 3.6, bool silent = false) {
        server.connectToHost(
            {"127.0.0.1", port, timeout, url}, [this](bool) { server.authOutput(keys); }, silent);
    }
    void finishLogin() {
        const int before = loginsAnswered;
        ASSERT_TRUE(await([this] { return server.getIsConnectedToTovan(); }));
        pass(0.6f);
        ASSERT_TRUE(await([&] { return loginsAnswered > before; }));
    }
    // Until all is confirmed. An answer may make the game send more.
    [[nodiscard]] bool sendsAll() {
        while (!server.isIdle()) {
            pass(0.6f);
            if (!await([this] { return server.isIdle() || !server.getSendingBuffer().empty(); }))
                return false;
        }
        return true;
    }
    // Whether the link goes down within that time.
    bool drops(float seconds) {
        for (int i = 0; i < std::lround(seconds * 50) && server.getIsConnectedToTovan(); ++i) pass(0.02f);
        return !server.getIsConnectedToTovan();
    }
    void receive(const Record& message) { server.parseTovanCommand(std::make_shared<NQ::NQAmfCpp>(message)); }

    static constexpr const char* kClosedPort = "1";

    TestFolders folders;
    RunningScene scene;
    ServerConnection& server = *ServerConnection::instance();
    UserController& user = *UserController::instance();
    NQ::NQAmfCpp keys; // of the authorisation
    int loginsAnswered = 0;
    int sleepsCaughtUp = 0;
};
