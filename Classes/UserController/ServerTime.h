#pragma once

// The server's clock as the game keeps it, in seconds since 1970.
int serverTime();
// Negative for a time that has passed.
inline int secondsUntil(int time) { return time - serverTime(); }
