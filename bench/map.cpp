// Plays the real game on the farm "crowded": a finger scrolls from corner to corner, at the starting zoom and
// zoomed out fully, and then night falls. Prints the milliseconds of the game's own work in a frame.

#include "Classes/GameApplication/GameApplication.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/Authorization.h"
#include "Classes/SocialNetwork/AuthorizationWindow.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQDefine.h"
#include "driver/ProcessorTime.h"
#include "engine/file/Files.h"
#include "engine/graphics/GlState.h"
#include "tests/server/RunningServer.h"
#include "tests/support/FakeJava.h"
#include "tests/support/Finger.h"
#include "tests/support/GlScreen.h"
#include "tests/support/TestFolders.h"

#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <thread>

using engine::Point;

// These take the place of the GL driver's, which may have to keep and fill the pixels on this very processor.
void glTexImage2D(GLenum, GLint, GLint, GLsizei, GLsizei, GLint, GLenum, GLenum, const void*) {}
void glClear(GLbitfield) {}
void glDrawArrays(GLenum, GLint, GLsizei) {}
void glDrawElements(GLenum, GLsizei, GLenum, const void*) {}

static constexpr const char* kMorning = "1700000700"; // of the server's clock
static constexpr int kFramesASecond = 60;
static constexpr int kFramesOfPatience = 120 * kFramesASecond;
static constexpr int kFramesAStroke = 20;
static constexpr float kFingerStep = 12; // points a frame

// Runs frames, and keeps what they cost.
struct Frames {
    std::vector<double> times;
    int mostDrawCalls = 0;

    void run(const std::function<void()>& input = [] {}) {
        engine::gl::resetDrawCount();
        times.push_back(millisecondsOf([&] {
            input();
            engine::Director::instance().runFrame(1.0f / kFramesASecond);
        }));
        mostDrawCalls = std::max(mostDrawCalls, engine::gl::drawCount());
    }

    // No faster than a screen shows them, for the server has to keep up.
    void runUntil(const std::function<bool()>& condition, const char* failure) {
        for (int frame = 0; !condition(); ++frame) {
            if (frame == kFramesOfPatience) throw std::runtime_error(failure);
            run();
            std::this_thread::sleep_for(std::chrono::milliseconds(1000 / kFramesASecond));
        }
    }

    double worst() const { return std::ranges::max(times); }
};

static bool isFarmLoaded() { return !MapController::instance()->getIsGameLoading(); }

static void lookAt(Point cell, float zoom) {
    MainMap& map = *MainMap::instance();
    map.setPosition(MainMap::getPosOfCell(cell.x, cell.y));
    map.scaleMainMap(NQDefine::getScreenCenter(), zoom);
    Frames().run();
}

static void scroll(Frames& frames, Point fromCell, Point toCell, float zoom) {
    lookAt(fromCell, zoom);
    const Point way = MainMap::getPosOfCell(toCell.x, toCell.y) - MainMap::instance()->getPosition();
    const Point step = way * (kFingerStep / way.length());
    Finger finger;
    // The first step of a stroke only begins the drag.
    for (float left = way.length() * zoom; left > 0; left -= (kFramesAStroke - 1) * kFingerStep) {
        Point place = NQDefine::getScreenCenter() - step * (kFramesAStroke / 2);
        frames.run([&] { finger.press(place); });
        for (int i = 0; i < kFramesAStroke; ++i) frames.run([&] { finger.moveTo(place += step); });
        frames.run([&] { finger.lift(); });
    }
}

// Returns the zoom that it ends at.
static float zoomOutFully() {
    const Point middle = NQDefine::getScreenCenter();
    Finger resting(0);
    Finger moving(1);
    resting.press(middle);
    moving.press(middle + Point{200, 0});
    moving.moveTo(middle + Point{10, 0});
    moving.lift();
    resting.lift();
    return MainMap::instance()->getMapScale();
}

static Point farmSize() {
    const NQ::NQAmfCpp& size = DataHolder::instance()->settings->at("mapSize");
    return Point(size.at("width").intValue(), size.at("height").intValue());
}

static Frames scrollBothDiagonals(float zoom) {
    const Point size = farmSize();
    Frames frames;
    scroll(frames, {0, 0}, size, zoom);
    scroll(frames, {size.x, 0}, {0, size.y}, zoom);
    return frames;
}

static Frames letNightFall() {
    UserController& user = *UserController::instance();
    user.setServerTime(user.getServerTime() + user.getTimeBeforeDayChange());
    Frames frames;
    frames.runUntil([&] { return user.getIsNight() && isFarmLoaded(); }, "Night doesn't fall.");
    for (int i = 0; i < kFramesASecond; ++i) frames.run();
    return frames;
}

// The game writes its log to standard output: that goes to a file. Returns the output as it was.
static std::FILE* divertLog() {
    std::FILE* const output = fdopen(dup(STDOUT_FILENO), "w");
    if (!output || !std::freopen(BUILD_FOLDER "/bench/map.log", "w", stdout))
        throw std::runtime_error("The log can't be written.");
    return output;
}

static void play(std::FILE* output) {
    // As its button "Skip" does.
    AuthorizationWindow::instance()->safeRemove();
    Authorization::instance()->sendAuth(AuthorizationActionAsk);
    Frames().runUntil(isFarmLoaded, "The farm doesn't load.");
    const float startZoom = MainMap::instance()->getMapScale();
    const Frames near = scrollBothDiagonals(startZoom);
    const Frames far = scrollBothDiagonals(zoomOutFully());
    lookAt(farmSize() / 2, startZoom);
    const Frames nightfall = letNightFall();
    std::fprintf(output, "median %.2f\nworst %.2f\ndraw-calls %d\nfar %.2f\nnightfall %.2f\n",
                 median(near.times), near.worst(), near.mostDrawCalls, median(far.times), nightfall.worst());
}

int main() try {
    std::FILE* const output = divertLog();
    const TestFolders folders;
    engine::files::setPackageDirectory(PACKAGE);
    const TemporaryFolder serverHome;
    const RunningServer server(serverHome.path,
                               {"--for-driver", "--clock", kMorning, "--farm", FARMS "/crowded.json"});
    const FakeJava java({
        {"ru/quorvo/games/android/tillbrook/Tillbrook.getAuthorizationAddress()Ljava/lang/String;",
         server.address},
        {"ru/quorvo/games/mobile/unique/Unique.getTotalRamSize()I", 2000},
        {"ru/quorvo/games/mobile/utils/Utils.isOnline()Z", true},
        {"ru/quorvo/nqgservice/NQGSHelper.getOpenUDID()Ljava/lang/String;", "the-device-of-the-bench"},
        {kDeviceLanguage, "en"},
    });
    const GlScreen screen;
    // As on a phone, it lives as long as the process.
    static auto* const game = new GameApplication;
    game->run();
    game->startGame();
    play(output);
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
