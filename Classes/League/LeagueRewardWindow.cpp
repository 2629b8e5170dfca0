/*
 * Shows the outcome of a league week: place and league, experience and perhaps money. show closes
 * an earlier window, builds a new one and hands it to showOrDiscard. build takes the size of the
 * inner frame from addFrame and stacks the content downwards from its top, with addRewards
 * continuing below the separator. Closing also offers to share the place, which build has stored
 * for that purpose.
 */
#include "Classes/League/LeagueRewardWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameLogic/Money.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/SocialNetwork/FacebookShareController.h"

#include <cmath>

using engine::Sprite;
using NQ::NQAmfCpp;

// The middle of what the farmer leaves free, in parts of the width.
static constexpr float kTextColumn = -0.12f;

static float plankLength() { return byDevice(1600); }

void LeagueRewardWindow::show(const NQAmfCpp& result) {
    // Goes through the full close, so the earlier window still makes its offer to share.
    if (LeagueRewardWindow* const earlier = existing()) earlier->clcClose(nullptr);
    LeagueRewardWindow* const window = instance();
    window->build(result);
    showOrDiscard(window);
}

void LeagueRewardWindow::build(const NQAmfCpp& result) {
    Batch* const batch = addBatch(this, "Interface");
    const auto [width, height] = addFrame(batch);
    const float margin = std::trunc(plankLength() * 0.03f);
    const float x = kTextColumn * width;

    Sprite* const farmer = addPicture(addBatch(this, "px_farmer.png"), "px_farmer.png", at(0, 0));
    farmer->setFlipX(true);
    // Set after creation because it depends on the picture's own width. A farmer 400 wide is put
    // 180 inside the right edge of the frame.
    farmer->setPosition({width / 2 - 0.45f * farmer->getContentSize().width, 0});

    const Sprite* const icon =
        addPicture(batch, "reward_icon.png", at(margin - width / 2, height / 2 - margin).anchor(0, 1));
    addButton(this, &LeagueRewardWindow::clcClose, batch, "btn_ask_for_help.png", phrase("close"),
              at(x, margin - height / 2).anchor(0.5f, 0));

    place_ = result.at("place").intValue();
    const std::string league =
        LeagueUtils::getLeagueLocalizeName(static_cast<LeagueType>(result.at("league").intValue()));
    addLabel(this, phrase("daily_bonus_congrats"), Font::Default, at(x, 0.4f * height));
    addLabel(this, centered(phrase("league_congrats_place", std::to_string(place_), league)),
             Font::Description, at(x, 0.25f * height), 0.3f * width);

    // The icon hangs by its top one margin below the frame's upper edge, so this is its lower
    // edge. With a height of 1000, a margin of 48 and an icon 200 high it is 252.
    const float line = height / 2 - margin - icon->getContentSize().height;
    const Sprite* const separator =
        addPicture(batch, "bonus_separator.png", at(margin - width / 2, line).anchor(0, 0.5f));
    // The separator is anchored at its middle, so half its height is taken off to reach its lower
    // edge.
    addRewards(batch, result.at("rewards"), line - separator->getContentSize().height / 2, width, margin);
}

// The plank decides the width, together with the inset and the close button, while the height is
// fixed for the device. The plank lies above the inner frame, so the size returned leaves it out.
engine::Size LeagueRewardWindow::addFrame(Batch* batch) {
    const auto plank = FarmHeaderBase::createAtBatch(batch, plankLength());
    const auto [plankWidth, plankHeight] = plank->getContentSize();
    const float inset = marginOfFrame(batch);
    const float width = std::trunc(inset + plankWidth + closeButtonWidth(batch));
    const float height = byDevice(1000);
    // The vertical middle of the plank, for the title and the close button. With a height of 1000,
    // an inset of 20 and a plank 100 high, the plank starts at 510 and its middle is 560.
    const float titleY = std::trunc((height + plankHeight + inset) / 2);

    addSkin(this, Skin::Frame, width, height, at(0, 0).z(Skin::kFrameZOrder));
    addSkin(this, Skin::Base, width + 2 * inset, height + plankHeight + 3 * inset,
            at(0, plankHeight / 2).z(Skin::kBaseZOrder));
    placePlank(*plank, at(-width / 2, (height + inset) / 2).anchor(0, 0));
    addCloseButton(this, batch, at(width / 2, titleY).anchor(1, 0.5f));
    addLabel(this, phrase("LeagueRewardWindow"), Font::Caption, at(0, titleY).z(1));
    // The base skin is centred half a plank above the origin. Moving the window down by as much
    // brings the whole back to the middle.
    setPosition(truncated({0, -plankHeight / 2}));
    return {width, height};
}

void LeagueRewardWindow::addRewards(Batch* batch, const NQAmfCpp& rewards, float top, float width,
                                    float margin) {
    const float x = kTextColumn * width;
    const Sprite* const plate =
        addPicture(batch, "reward_place_2.png", at(x, top - margin / 2).anchor(0.5f, 1));
    const float halfPlate = plate->getContentSize().height / 2;
    // The middle of the plate, whose top is half a margin below top. With top 200, a margin of 48
    // and a plate 100 high it is 126.
    const float y = top - halfPlate - margin / 2;
    addPicture(batch, "exp_star.png", at(-0.121f * width, top - halfPlate - 0.27f * margin));
    addLabel(this, phrase("league_reward"), Font::Default, at(-0.2f * width, y).anchor(1, 0.5f));
    addLabel(this, "+" + std::to_string(rewards.at("exp").intValue()), Font::Default,
             at(-0.05f * width, y).anchor(0, 0.5f));

    const NQAmfCpp& money = rewards.at("money");
    const bool isBrilliants = money.at("moneyType").intValue() == Money::Brilliants;
    // Any type other than Brilliants is paid out as gold here.
    const Money prize(money.at("money").intValue(), isBrilliants ? Money::Brilliants : Money::Gold);
    if (prize.getCount() >= 1)
        addLabel(this, phrase("levelup_more") + "  " + priceText(prize), Font::Description,
                 at(x, y - halfPlate).z(1));
}

void LeagueRewardWindow::clcClose(Node* sender) {
    // A second tap while the window is closing must not offer the post twice.
    if (closed || getIsClosing()) return;
    // Copied first, because closing may free the window and its members must not be read after
    // that.
    const std::string place = std::to_string(place_);
    FarmWindow::clcClose(sender);
    FacebookShareController::instance()->share(ShareLeaguePlace, place, ShareAsksPlayer);
}
