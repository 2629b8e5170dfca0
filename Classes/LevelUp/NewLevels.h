#pragma once

namespace NQ {
class NQAmfCpp;
}

// A new level, from the stars that bring it to the window that celebrates it.

// Stars that leave for the player will bring him from one count to the other. He may be gone before the
// server tells of his level.
void expectLevelUp(int exp, int laterExp);
// Lets the server's event wait until he is free for it.
void awaitLevelUp(const NQ::NQAmfCpp& levelUp);
// The same for what the device remembers of it.
void renewLevelUp(const NQ::NQAmfCpp& levelUp);
