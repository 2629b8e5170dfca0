#pragma once

// Whether nothing is on that cell. An area that the player has bought stays on its cells, but doesn't count.
bool isOpenGround(int x, int y);
