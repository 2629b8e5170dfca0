/*
 * Builds one row of the rules from a kind of rock: picture, title, gain and cost, side by side.
 * The last two depend on whether the rock freezes the tram.
 */
#include "Classes/Minigames/Mine/MineInfoItem.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Minigames/Mine/MineDrop.h"

using std::to_string;

static Placement column(float x) { return at(x, 0).anchor(0, 0.5f); }

MineInfoItem* MineInfoItem::create(const MineDrop& drop) {
    MineInfoItem* const item = engine::autoreleased(new MineInfoItem);
    item->init(drop);
    return item;
}

void MineInfoItem::init(const MineDrop& drop) {
    Batch* const batch = addBatch(this, "GraphicDump/" + drop.picture + "/lib");
    engine::Sprite* const picture =
        batch ? batch->addSprite(drop.freezes() ? "img_2.png" : "img_1.png") : nullptr;
    // Returning here leaves itemHeight_ at 0 and the row without texts.
    if (!picture) return;
    placed(picture, column(0))->setScale(byDevice(1));
    itemHeight_ = static_cast<int>(byDevice(160));
    setCascadeOpacityEnabled(true);

    const std::string gain = drop.freezes() ? inRed(phrase("minigame_mine_debuff"))
                                            : to_string(drop.score) + " " + phrase("minigame_scores");
    // A freezing rock with a debuffParam of 5 shows the timer and 5 seconds; another with a mass
    // of 12 shows the tram and 12.
    const std::string cost = drop.freezes() ? inlinePicture("timer_icon.png") + " " +
                                                  to_string(drop.debuffParam) + " " + phrase("sec")
                                            : inlinePicture("tram.png") + " " + to_string(drop.mass);
    // The title starts one row height from the left, which leaves a square for the picture.
    addLabel(this, drop.title, Font::Default, column(itemHeight_));
    addLabel(this, gain, Font::Default, column(byDevice(720)));
    addLabel(this, cost, Font::Default, column(byDevice(1080)));
}
