/*
 * Builds a bubble that shows one to three bonuses of a bank offer side by side, with a count on
 * those above one. A push looks the bonuses up anew, sizes the bubble by their number and draws
 * each through one helper. The bubble itself comes from HintButton, which also places and removes
 * it.
 */
#include "Classes/Bank/BankPlatform.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/HintButton/HintButton.h"
#include "NQ/ErrorReport.h"

using engine::Point;

// Shows what comes with an offer of the bank.
class BonusHint : public HintButton {
public:
    BonusHint(const Node* node, int priority, int offerId) : HintButton(node, priority) { hintId = offerId; }

    void pushButton() override;
};

HintButton* HintButton::createAsBankBonus(const Node* node, int offerId, int priority) {
    return engine::autoreleased(new BonusHint(node, priority, offerId));
}

static void addBonus(GroupSprite9x* bubble, Batch* batch, const GameBonus& bonus, Point place) {
    const engine::Size size = addPicture(batch, "Global_event_bonus.png", at(place))->getContentSize();
    if (engine::Sprite* const picture = bonus.getDropSprite(true)) addTo(bubble, picture, at(place));
    if (bonus.getCount() <= 1) return;
    addLabel(bubble, "x" + std::to_string(bonus.getCount()), Font::Default,
             at(place.x + size.width / 4, place.y - size.height / 4).anchor(0, 0.5f));
}

void BonusHint::pushButton() {
    if (hintId == 0) return;
    const BankPlatform::Bonuses& bonuses = BankPlatform::instance()->getBonusesForId(hintId);
    if (bonuses.empty() || bonuses.size() > 3)
        return reportErrorAt("Classes/HintButton/HintButton", 470, "pushButton",
                             "Incorrect bank rewards count");

    const int unit = byDevice(2048);
    const auto count = static_cast<float>(bonuses.size());
    // For a unit of 2048, one bonus gives 389, two give 675 and three give 962.
    const int width = static_cast<int>((count * 0.14f + 0.05f) * unit);
    // Multiplied first, as 18 / 100 alone is 0 in whole numbers.
    const int height = unit * 18 / 100;
    GroupSprite9x* const bubble = createHintWindow(width, height);
    if (!bubble) return;

    // The anchor of 1.5 leaves half the title's height free below the upper edge.
    addLabel(bubble, phrase("bank_bonus_title"), Font::Default, at(0, height / 2).anchor(0.5f, 1.5f));
    Batch* const batch = addBatch(bubble, "Interface");
    // In parts of the width.
    const float step = bonuses.size() == 2 ? 0.5f : 0.33f;
    // Centres the row: two bonuses stand at -0.25 and 0.25, three at -0.33, 0 and 0.33.
    float x = -step * (count - 1) / 2;
    for (const auto& bonus : bonuses) {
        addBonus(bubble, batch, *bonus, {x * width, height * -0.1f});
        x += step;
    }
}
