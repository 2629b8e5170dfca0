#pragma once

// SDL takes a button for pressed that was let go on another workspace, and says nothing of its next press.
// From here on such a press is an event like any other.
void bringBackLostPresses();
