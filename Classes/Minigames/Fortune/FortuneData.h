#pragma once

#include "NQ/NQSingleton.h"

// The thimble game.
class FortuneData : public NQSingleton<FortuneData> {
public:
    // The third star makes the next game the super game.
    void incStars();
    int getStarsCount() const { return stars_; }
    bool getIsSuperGame() const { return isSuperGame_; }

private:
    int stars_ = 0;
    bool isSuperGame_ = false;
};
