/*
 * Queues downloads on the shared UrlLoader and records which callbacks reach a Receiver. A test
 * first sets the answer for a path, then calls load, then lets finishTransfers carry everything to
 * its end.
 */
#include "Classes/Network/UrlLoader.h"

#include "tests/support/WayIn.h"

#include <gmock/gmock.h>

namespace {

struct Receiver : engine::Object {
    void complete(const std::string& body, void*) { heard.push_back("complete " + body); }
    void fail(const std::string& url, void*) { heard.push_back("failed " + url); }
    void advance(float fraction, void* userData) { *static_cast<float*>(userData) = fraction; }

    std::vector<std::string> heard;
};

class UrlLoaderTest : public WayIn {
protected:
    // Gives the last progress.
    std::shared_ptr<float> load(const std::string& path) {
        const auto download = std::make_shared<UrlLoadObject>(server.url(path));
        // No fraction is negative, so -1 means that advance was not called.
        const auto progress = std::make_shared<float>(-1);
        download->setLoadCallbacks(receiver.get(), &Receiver::complete, &Receiver::fail, &Receiver::advance);
        // The download shares ownership, so the use count shows later whether it is gone.
        download->setUserData(progress);
        if (path == "/moved") download->setFollowLocation();
        UrlLoader::instance()->loadObject(download);
        return progress;
    }

    engine::Ref<Receiver> receiver = engine::makeRef<Receiver>();
};

}

TEST_F(UrlLoaderTest, EachDownloadEndsInOneCallInTheOrderOfAsking) {
    answerWith("/page", HttpServer::reply("404 Not Found", "sorry"));
    answerWith("/moved", HttpServer::reply("302 Found", "", "Location: /endless\r\n"));
    answerWith("/endless", "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\nno length");
    const auto ofPage = load("/page");
    load("/broken");
    const auto ofEndless = load("/moved");
    finishTransfers();
    EXPECT_THAT(receiver->heard, testing::ElementsAre("complete sorry", "failed " + server.url("/broken"),
                                                      "complete no length"));
    // Progress needs a known length: /page reaches 1, while /endless sends no Content-Length and
    // stays at -1. The 404 still counts as complete.
    EXPECT_EQ(*ofPage, 1);
    EXPECT_EQ(*ofEndless, -1);
}

TEST_F(UrlLoaderTest, ATargetThatIsGoneHearsNothingAndTheDownloadIsReleased) {
    answer("/page", "text");
    const auto progress = load("/page");
    // Drops the fixture's reference while the download is still waiting.
    receiver = nullptr;
    finishTransfers();
    EXPECT_EQ(*progress, -1);
    EXPECT_EQ(progress.use_count(), 1);
}
