#include "Classes/Minigames/Fortune/FortuneData.h"

void FortuneData::incStars() {
    constexpr int starsForSuperGame = 3;
    if (++stars_ < starsForSuperGame) return;
    stars_ = 0;
    isSuperGame_ = true;
}
