#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/HttpServer.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

#include <deque>
#include <set>

// A game without pictures whose heads-up window and loading screen are open, and a web server for it. The
// game's time stands still until it is told to pass.
class WayIn : public testing::Test {
protected:
    static constexpr const char* kAuthPath = "/proj/auth.php";

    WayIn();
    // The requests use the server and the Java layer, which end with the test.
    void TearDown() override { finishTransfers(); }

    // One more whole HTTP reply for the path. The last one is repeated; a path without any has the status
    // 500.
    void answerWith(const std::string& path, const std::string& httpReply);
    void answer(const std::string& path, const NQ::NQAmfCpp& value);
    // Forgets the replies and the requests.
    void resetServer();
    // The bodies that were sent to the path.
    std::vector<NQ::NQAmfCpp> requestsTo(const std::string& path);

    // Waits until no request is under way, nor any that their replies cause at once.
    void finishTransfers();
    void pass(float seconds);
    // Their classes from bottom to top, without the heads-up window: "LoadingScreen Alerts".
    static std::string windows();

private:
    std::string serve(const HttpRequest& request);

    std::mutex mutex_;
    std::map<std::string, std::deque<std::string>> replies_;
    std::map<std::string, std::vector<std::string>> bodies_;
    std::size_t finishedRequests_ = 0;

protected:
    std::set<int> loggedInNetworks;
    bool isOnline = true;
    TestFolders folders;
    HttpServer server;
    FakeJava java;
    RunningScene scene;
    ErrorLog log;
};
