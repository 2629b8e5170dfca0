#include "Classes/Bank/BankPlatform.h"
#include "Classes/HintButton/HintButton.h"
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/NQStringsFromAmf.h"
#include "NQ/NQDefine.h"

#include <cmath>

using engine::Point;

// Shows what comes with an offer of the bank.
class BonusHint : public HintButton {
public:
    BonusHint(const Node* node, int priority, int offerId) : HintButton(node, priority) { hintId = offerId; }

    void pushButton() override;
};

HintButton* HintButton::createAsBankBonus(const Node* node, int offerId, int priority) {
    return enlisted(new BonusHint(node, priority, offerId));
}

static void addBonus(GroupSprite9x* bubble, Batch* batch, const GameBonus& bonus, Point place) {
    engine::Sprite* const background = batch ? batch->addSprite("Global_event_bonus.png") : nullptr;
    if (background) background->setPosition(place);
    if (engine::Sprite* const picture = bonus.getDropSprite(true)) {
        picture->setPosition(place);
        bubble->addChild(picture);
    }
    if (bonus.getCount() <= 1) return;
    HtmlLabel* const count = HtmlLabel::create("x" + std::to_string(bonus.getCount()), "font_default.fnt");
    if (!count) return;
    const engine::Size size = background ? background->getContentSize() : engine::Size();
    count->setAnchorPoint({0, 0.5f});
    count->setPosition(place + Point{size.width / 4, -size.height / 4});
    bubble->addChild(count);
}

void BonusHint::pushButton() {
    if (hintId == 0) return;
    const BankPlatform::Bonuses& bonuses = BankPlatform::instance()->getBonusesForId(hintId);
    if (bonuses.empty() || bonuses.size() > 3)
        return reportErrorAt("Classes/HintButton/HintButton", 470, "pushButton",
                             "Incorrect bank rewards count");

    const int unit = NQDefine::choose(2048, 1024, 512);
    const auto count = static_cast<float>(bonuses.size());
    const int width = static_cast<int>((count * 0.14f + 0.05f) * static_cast<float>(unit));
    const int height = unit * 18 / 100;
    GroupSprite9x* const bubble = createHintWindow(width, height);
    if (!bubble) return;

    if (HtmlLabel* const title = HtmlLabel::create(
            NQStringsFromAmf::instance()->getString("bank_bonus_title"), "font_default.fnt")) {
        title->setAnchorPoint({0.5f, 1.5f});
        title->setPosition({0, static_cast<float>(height / 2)});
        bubble->addChild(title);
    }
    Batch* const batch = Batch::create(bubble, "Interface", 50);
    // In parts of the width.
    const float step = bonuses.size() == 2 ? 0.5f : 0.33f;
    float x = -step * (count - 1) / 2;
    for (const auto& bonus : bonuses) {
        addBonus(bubble, batch, *bonus, {x * static_cast<float>(width), static_cast<float>(height) * -0.1f});
        x += step;
    }
}
