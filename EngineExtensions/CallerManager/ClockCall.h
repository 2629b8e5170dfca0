#pragma once

// The id of the one repeating call that counts time. The others begin their period anew in the frame that
// runs them, and so lose a frame or two each time; this one makes up for being late.
inline constexpr int kClockCallId = 436987;

// A longer frame is a pause of the game: time stands still in it, and the clock is behind.
inline constexpr int kLongestFrameSeconds = 3;
