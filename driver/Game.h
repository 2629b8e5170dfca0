#pragma once

#include "driver/Lockstep.h"
#include "driver/Server.h"
#include "engine/geometry/Geometry.h"

#include <chrono>
#include <functional>
#include <string>

namespace driver {

// The running game in the driver's hands: its time, its life and the player's finger. Seconds are the
// game's; points are pixels from the top left corner.
class Game {
public:
    // Starts it. Where the login is skipped, its window is answered as soon as it opens.
    Game(const std::string& serverAddress, bool skipsLogin);
    // The way out that the Java layer takes.
    void stop();
    // At once, whatever is not sent yet.
    void close();
    // Whether it has asked for its own end.
    bool hasEnded() const;

    void toBackground();
    void toForeground();
    void loseContext();
    // Before anything is drawn to be looked at.
    void openEyes();
    // Writes the screen into a PNG file.
    void savePicture(const std::string& file);

    void setFrameRate(int framesASecond) { frameRate_ = framesASecond; }
    // Fails when the game has reported something.
    void runFrame();
    void wait(double seconds);
    // False when the time is over first.
    bool waitUntil(const std::function<bool()>& condition, double seconds);
    // Gives the commands that are under way their time; false when it is not enough.
    bool finishSending(double seconds);
    // Seconds of this thread's processor time, since the last call. What a command does before a frame is
    // part of it.
    double takeLongestFrame();
    // So much time has passed, at once.
    void skip(std::chrono::microseconds time);
    // The machine has slept for so long. Only its clock tells.
    void sleep(std::chrono::microseconds time);

    void tap(engine::Point point);
    void hold(engine::Point point, double seconds);
    void drag(engine::Point from, engine::Point to, double seconds);
    void pinch(engine::Point centre, float factor);
    // The steps of any other gesture.
    void press(engine::Point point);
    void moveFinger(engine::Point to, double seconds);
    void lift();
    engine::Point finger() const { return finger_; }
    bool isFingerDown() const { return isFingerDown_; }

    Server server;
    Lockstep lockstep;

private:
    int framesIn(double seconds) const;
    void advanceClock(std::chrono::microseconds time);
    void skipLoginWindow();

    bool skipsLogin_;
    bool hasContext_ = false; // it starts without one
    int frameRate_ = 60;
    double frameBegan_ = 0;
    double longestFrame_ = 0;
    engine::Point finger_;
    bool isFingerDown_ = false;
};

}
