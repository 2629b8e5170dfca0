/*
 * Drives the game one frame at a time and turns commands into frames, touches and calls into the
 * Java frame loop. Waits, gestures and jumps in time come down to runFrame, which moves the
 * clocks, has the Java layer run its calls, lets the Director run a frame and then waits for the
 * server. In the background the rules change: touches are refused, the Director rests, and a skip
 * moves the clocks and nothing more.
 */
#include "driver/Game.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/CallerManager/ClockCall.h"
#include "NQ/Localization/NQStringsFromAmf.h"
#include "driver/Clock.h"
#include "driver/Failure.h"
#include "driver/Picture.h"
#include "driver/ProcessorTime.h"
#include "driver/Reports.h"
#include "driver/Screen.h"
#include "driver/Wire.h"
#include "engine/director/Director.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/java/JavaBridge.h"

#include <unistd.h>

#include <algorithm>
#include <utility>

using engine::Point;
using Phase = engine::TouchDispatcher::Phase;
using Fingers = std::vector<engine::TouchDispatcher::Finger>;

namespace driver {

static constexpr double kTapSeconds = 0.05;
static constexpr double kSendingSeconds = 2;
static constexpr const char* kFrameLoop = "ru/quorvo/games/android/tillbrook/FrameLoop";

static void tellFrameLoop(const char* method) {
    if (!engine::java::callVoid(kFrameLoop, method, "()V"))
        throw Failure(std::string("the Java layer failed in ") + method);
}

// A call that fails reads as false, so a Java layer that doesn't answer counts as neither ending
// nor in the background.
static bool askFrameLoop(const char* method) {
    return engine::java::callBool(kFrameLoop, method, "()Z").value_or(false);
}

static void touch(Phase phase, const Fingers& fingers) {
    if (askFrameLoop("isInBackground")) throw Failure("the game is in the background");
    engine::TouchDispatcher::instance().dispatch(phase, fingers);
}

Game::Game(const std::string& serverAddress, bool skipsLogin)
    : server(serverAddress), skipsLogin_(skipsLogin) {
    server.setClock(clock::wholeSeconds());
    tellFrameLoop("start");
}

void Game::stop() {
    if (!hasEnded()) finishSending(kSendingSeconds);
    close();
}

void Game::close() {
    wire::carryDuring([] { tellFrameLoop("stop"); }, server);
}

bool Game::hasEnded() const { return askFrameLoop("isEnding"); }

void Game::toBackground() {
    wire::carryDuring([] { tellFrameLoop("toBackground"); }, server);
}

void Game::toForeground() { tellFrameLoop("toForeground"); }

void Game::loseContext() {
    tellFrameLoop("loseContext");
    // Losing the context is also how the game gets its first one: openEyes comes here for it. The
    // flag stays set from then on.
    hasContext_ = true;
}

void Game::openEyes() {
    if (!hasContext_) loseContext();
}

void Game::savePicture(const std::string& file) {
    openEyes();
    // The driver:: is needed, as the member of the same name hides the free function.
    driver::savePicture(takePictureOfScreen(), file);
}

void Game::advanceClock(std::chrono::microseconds time) {
    clock::advance(time);
    server.setClock(clock::wholeSeconds());
}

// At 60 frames a second a tap of 0.05 seconds is 3 frames; less than half a frame is none.
int Game::framesIn(double seconds) const { return static_cast<int>(std::lround(seconds * frameRate_)); }

void Game::runFrame() {
    // The division rounds down and the added microsecond makes up for it: 60 frames of 16667 last
    // 1.00002 seconds, so they never fall short of a second.
    const std::chrono::microseconds frame(1'000'000 / frameRate_ + 1);
    // Such a server goes by real time, so the frames are slowed down to it.
    if (server.keepsOwnTime()) usleep(frame.count());
    advanceClock(frame);
    if (hasEnded()) return;
    tellFrameLoop("runCalls");
    if (!askFrameLoop("isInBackground"))
        engine::Director::instance().runFrame(1.0f / static_cast<float>(frameRate_));
    // Taken before the lockstep, so that the wait for the server isn't counted; the next
    // measurement begins after it.
    longestFrame_ = std::max(longestFrame_, processorSeconds() - frameBegan_);
    lockstep.wait(server);
    frameBegan_ = processorSeconds();
    reports::check();
    if (skipsLogin_) skipLoginWindow();
}

double Game::takeLongestFrame() {
    frameBegan_ = processorSeconds();
    return std::exchange(longestFrame_, 0);
}

// Tried after each frame until both the window and its button are there. The touches leave finger_
// and isFingerDown_ alone, so they don't disturb the record of a gesture.
void Game::skipLoginWindow() {
    if (!screen::hasWindow("AuthorizationWindow")) return;
    const auto skipButton = screen::findButton(NQStringsFromAmf::instance()->getString("Skip"));
    if (!skipButton) return;
    touch(Phase::Began, {{0, skipButton->centre}});
    touch(Phase::Ended, {{0, skipButton->centre}});
    skipsLogin_ = false;
}

void Game::wait(double seconds) {
    for (int frames = framesIn(seconds); frames > 0; --frames) runFrame();
}

bool Game::waitUntil(const std::function<bool()>& condition, double seconds) {
    // The condition is tested before the first frame and again after the last: 2 frames give it 3
    // chances, and 0 seconds give it one.
    for (int frames = framesIn(seconds); !condition(); --frames) {
        if (frames <= 0) return false;
        runFrame();
    }
    return true;
}

bool Game::finishSending(double seconds) {
    return !askFrameLoop("isInBackground") && waitUntil(isAllConfirmed, seconds);
}

// One frame as long as the whole jump stands for the time. The normal frame at the end also does
// what the long one leaves out: the lockstep and the check of the reports.
void Game::skip(std::chrono::microseconds time) {
    if (server.keepsOwnTime()) throw Failure("this server's clock can't be set");
    // A command that is hours old would look like a lost link.
    finishSending(kSendingSeconds);
    advanceClock(time);
    if (askFrameLoop("isInBackground")) return;

    UserController* const user = UserController::existing();
    if (user && user->getServerTime() > 0) {
        user->setServerTime(static_cast<int>(server.timeOnFarms().count()));
    }
    const float seconds = std::chrono::duration<float>(time).count();
    CallerManager::instance()->bringForward(seconds);
    // The clock has been set: its tick is to count neither the skipped time nor the frame that stands for it.
    CallerManager::instance()->breakFunc(CallerManager::ById, {}, nullptr, kClockCallId);
    BaseGameNode::instance()->excusePause();
    engine::Director::instance().runFrame(seconds);
    // Asked for again, since the long frame may have changed whether there is a controller.
    if (UserController::existing()) UserController::existing()->performServerTimeIncrement();
    runFrame();
}

// Unlike skip, it brings no calls forward and doesn't touch the user's server time.
void Game::sleep(std::chrono::microseconds time) {
    if (server.keepsOwnTime()) throw Failure("this server's clock can't be set");
    advanceClock(time);
    runFrame();
}

void Game::tap(Point point) { hold(point, kTapSeconds); }

void Game::hold(Point point, double seconds) {
    press(point);
    wait(seconds);
    lift();
}

void Game::drag(Point from, Point to, double seconds) {
    press(from);
    moveFinger(to, seconds);
    lift();
}

void Game::press(Point point) {
    finger_ = point;
    touch(Phase::Began, {{0, finger_}});
    // Set after the touch, which throws in the background: then no finger counts as down.
    isFingerDown_ = true;
}

void Game::moveFinger(Point to, double seconds) {
    const Point from = finger_;
    const int steps = std::max(1, framesIn(seconds));
    for (int step = 1; step <= steps; ++step) {
        runFrame();
        // Reckoned from the start, so that rounding doesn't add up; the last step has the factor
        // 1. Half a second at 60 frames makes 30 steps, and no time at all still makes one.
        finger_ = from + (to - from) * (static_cast<float>(step) / static_cast<float>(steps));
        touch(Phase::Moved, {{0, finger_}});
    }
}

void Game::lift() {
    touch(Phase::Ended, {{0, finger_}});
    isFingerDown_ = false;
    runFrame();
}

// As the mouse wheel does it: the fingers stay so far outside the screen that they press nothing.
void Game::pinch(Point centre, float factor) {
    constexpr int steps = 20;
    Point reach{4000, 0};
    const auto fingers = [&]() -> Fingers { return {{1, centre - reach}, {2, centre + reach}}; };
    touch(Phase::Began, fingers());
    for (int step = 0; step < steps; ++step) {
        runFrame();
        // Twenty such steps multiply to the factor: for 2, each is about 1.035, and the reach
        // grows from 4000 to 8000. The lambda sees the change, as it holds reach by reference.
        reach = reach * std::pow(factor, 1.0f / steps);
        touch(Phase::Moved, fingers());
    }
    touch(Phase::Ended, fingers());
    runFrame();
}

}
