/*
 * Runs the game's opening windows against a local web server whose replies the test queues by
 * path. A request passes through serve, which records its body and picks the reply;
 * finishTransfers then lets the game handle it, and requestsTo decodes what was sent. The replies
 * and bodies are shared with the server's callback, so each access holds the mutex.
 */
#include "tests/support/WayIn.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "EngineExtensions/CallerManager/CallerScheduler.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/QueuedTasks.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/WindowStage.h"

#include <cmath>
#include <sstream>

using NQ::NQAmfCpp;

// Members are initialized in the order of the header: the replies and bodies exist before the
// server can call serve, and the server before the Java layer asks for its address. The lambdas
// read isOnline and loggedInNetworks at each call, so a test can change them midway.
WayIn::WayIn()
    : server([this](const HttpRequest& request) { return serve(request); }),
      java({{"ru/quorvo/games/android/tillbrook/Tillbrook.getAuthorizationAddress()Ljava/lang/String;",
             server.url("")},
            {"ru/quorvo/games/android/tillbrook/Tillbrook.getAppCreationTime()I", 5000},
            {"ru/quorvo/games/mobile/utils/Utils.isOnline()Z",
             FakeJava::Function([this](int) { return isOnline; })},
            {"com/kestronet/kssocial/KSSocialCpp.isLoggedIn(I)Z",
             FakeJava::Function([this](int network) { return loggedInNetworks.contains(network); })}}) {
    writeWindowAtlas({"btn_green.png", "settings_btn.png"});
    writeAtlas("AlertPics", {"W"}, {});
    CallerScheduler::startScheduler(scene.get());
    scene->addChild(BaseGameNode::instance());
    BaseGameNode::instance()->addChild(WindowManager::instance());
    WindowManager::instance()->addWindow(MainMapInterface::instance());
    WindowManager::instance()->addWindow(LoadingScreen::instance());
    // Drops what the setup logged, so a test sees just its own entries.
    log.clear();
}

void WayIn::answerWith(const std::string& path, const std::string& httpReply) {
    const std::lock_guard lock(mutex_);
    replies_[path].push_back(httpReply);
}

void WayIn::answer(const std::string& path, const NQAmfCpp& value) {
    answerWith(path, HttpServer::reply("200 OK", value.serializeAmf()));
}

void WayIn::resetServer() {
    const std::lock_guard lock(mutex_);
    replies_.clear();
    bodies_.clear();
}

std::string WayIn::serve(const HttpRequest& request) {
    // The path ends at the query or the next space: in "POST /proj/auth.php?x=1 HTTP/1.1" it
    // starts at 5 and ends before 19.
    const std::size_t start = request.firstLine.find('/');
    const std::string path =
        request.firstLine.substr(start, request.firstLine.find_first_of("? ", start) - start);
    const std::lock_guard lock(mutex_);
    bodies_[path].push_back(request.body);
    std::deque<std::string>& replies = replies_[path];
    if (replies.empty()) return HttpServer::reply("500 Internal Server Error", "");
    const std::string reply = replies.front();
    // The last reply stays in the queue: after A and B are queued, three requests get A, B and B.
    if (replies.size() > 1) replies.pop_front();
    return reply;
}

std::vector<NQAmfCpp> WayIn::requestsTo(const std::string& path) {
    const std::lock_guard lock(mutex_);
    std::vector<NQAmfCpp> requests;
    for (const std::string& body : bodies_[path]) {
        NQAmfCpp& request = requests.emplace_back();
        // An empty body leaves a default value in its place, so the result still has one entry for
        // each request.
        if (!body.empty()) request.decode(body.data(), static_cast<int>(body.size()));
    }
    return requests;
}

void WayIn::finishTransfers() {
    // Ends when a round finds the same count as the one before, since a handled reply may have
    // sent another request. With one new request after a count of 0, the first round stores 1 and
    // the second returns. The count outlives the call and resetServer, as it comes from the
    // server's own list.
    for (int round = 0; round < 20; ++round) {
        // Any later, the count could include a request whose reply has not been handled.
        std::size_t served = 0;
        ASSERT_TRUE(completeQueuedTasks([&] { served = server.requests().size(); }));
        if (std::exchange(finishedRequests_, served) == served) return;
    }
    ADD_FAILURE() << "The requests don't end";
}

// A deferred call runs a frame or two after its time.
void WayIn::pass(float seconds) { scene.frames(static_cast<int>(std::ceil(seconds * 60)) + 3); }

std::string WayIn::windows() {
    std::istringstream state(WindowManager::instance()->getWindowManagerState());
    std::string names;
    for (std::string line; std::getline(state, line);) {
        // The class name is what precedes the first ";", or the whole line if there is none.
        const std::string name = line.substr(0, line.find(';'));
        if (name != "MainMapInterface") names += (names.empty() ? "" : " ") + name;
    }
    return names;
}
