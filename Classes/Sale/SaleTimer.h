#pragma once

#include "engine/sprite/Sprite.h"

#include <string>

class Batch;
class HtmlLabel;

// In the middle of a badge.
void addPercentSign(engine::Node& badge);

// The badge of the sale, with the time that is left on a plate beside it.
class SaleTimer : public engine::Sprite {
public:
    static SaleTimer* create(Batch* batch);

    void setTime(const std::string& text);
    void showTimeLabel() { setTimeVisible(true); }
    void hideTimeLabel() { setTimeVisible(false); }

private:
    void initialize(Batch* batch);
    void setTimeVisible(bool visible);

    HtmlLabel* timeLabel_ = nullptr;
    Sprite* plate_ = nullptr;
};
