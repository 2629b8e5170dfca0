/*
 * Shows a bubble with a place's reward while the button is pressed. pushButton drops any earlier
 * bubble, builds one for the weekly or the egg rating from the stored reward, and has placeHint
 * move it beside the button. The bubble hangs in the root node and not under the button, so
 * release and destruction both have to take it away through removeHint.
 */
#include "Classes/League/LeagueHintButton.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/Money.h"
#include "Classes/League/CupExperience.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQDefine.h"

#include <algorithm>
#include <vector>

using engine::Point;
using NQ::NQAmfCpp;

static constexpr int kHintZOrder = 2147483646;

static GroupSprite9x* addBubble(float width, float height) {
    return addSkin(BaseGameNode::instance(), Skin::Frame, width, height, at(0, 0).z(kHintZOrder));
}

// Turns a percentage into points for the player's level at the time of the press, so the same
// reward can read differently after he levels up. Without player data it gives 0.
static int expOf(int percent) {
    const PersonalData* const player = UserController::instance()->getSelfPersData();
    if (!player) return 0;
    const DataHolder& data = *DataHolder::instance();
    return cupExperience(percent, player->getLevel(), static_cast<int>(data.levels.size()),
                         [&data](int level) { return data.getExpForPrevLevel(level); });
}

// A reward gives up to two lines, experience first and then money. Amounts of zero or less are
// left out, so the list can be empty.
static std::vector<std::string> linesOf(const NQAmfCpp& reward) {
    std::vector<std::string> lines;
    if (const int percent = reward.at("exp").at("expPercent").intValue(); percent > 0)
        lines.push_back(std::to_string(expOf(percent)) + " " + inlinePicture("exp_star_order.png"));
    const Money money(reward.at("money"), "money");
    if (money.getCount() > 0) lines.push_back(priceText(money));
    return lines;
}

// Null for a place that wins nothing.
static GroupSprite9x* addWeeklyHint(const NQAmfCpp& reward, float width) {
    const std::vector<std::string> lines = linesOf(reward);
    if (lines.empty()) return nullptr;
    engine::Sprite* const content = engine::Sprite::create();
    const HtmlLabel* const title =
        addLabel(content, phrase("league_place_reward"), Font::Description, at(0, -0.1f * width));
    // The height serves both as the running offset for the next line and, at the end, as the size
    // of the bubble. With a width of 400 and a title 30 high the first line goes to -110; if that
    // line is 20 high, the bubble becomes 130 high.
    float height = 0.2f * width + title->getRealLabelHeight();
    for (const std::string& line : lines)
        height += addLabel(content, line, Font::Default, at(0, -height))->getRealLabelHeight();
    GroupSprite9x* const hint = addBubble(width, height);
    // The labels were laid out downwards from 0, so their parent goes to the top edge of the
    // bubble.
    addTo(hint, content, at(0, height / 2).z(1));
    return hint;
}

static GroupSprite9x* addEggHint(const NQAmfCpp& reward, float width) {
    const std::string count = std::to_string(reward.at("rewardEgg").at("count").intValue());
    HtmlLabel* const label =
        makeLabel(centered(phrase("league_place_rewardEgg", count)), Font::Description, width);
    GroupSprite9x* const hint = addBubble(width, label->getRealLabelHeight() + byDevice(32));
    addTo(hint, label, at(0, 0).z(1));
    return hint;
}

LeagueHintButton* LeagueHintButton::create(engine::Sprite* sprite, RatingType ratingType,
                                           const NQAmfCpp& reward) {
    auto* const button = engine::autoreleased(new LeagueHintButton);
    button->initWithSprite(sprite);
    button->reward_ = reward;
    button->ratingType_ = ratingType;
    return button;
}

void LeagueHintButton::pushButton() {
    removeHint();
    const float width = byDevice(400);
    hint_ = ratingType_ == RatingType::Week ? addWeeklyHint(reward_, width) : addEggHint(reward_, width);
    // A weekly place without a reward gives no bubble, and then there is nothing to place.
    if (hint_) placeHint(toWorld(middleOf(pictureSize())));
}

// Positions count from the centre of the screen. On a screen of 1000 x 600 a bubble of 400 x 200
// may stray at most 300 sideways and 200 up or down. For the point (100, 500) the wish is (-600,
// 300), which is held to (-300, 200). The order of min and max matters for a bubble larger than
// the screen: its right and lower edges stay in view.
void LeagueHintButton::placeHint(Point point) {
    GroupSprite9x* const hint = hint_.get();
    const engine::Size half = hint->getContentSize() / 2;
    const Point centre = NQDefine::getScreenCenter();
    const Point place = point - centre + Point{-half.width, half.height};
    const Point farthest = centre - Point{half.width, half.height};
    hint->setPosition({std::min(std::max(place.x, -farthest.x), farthest.x),
                       std::max(std::min(place.y, farthest.y), -farthest.y)});
}

void LeagueHintButton::removeHint() {
    // The reference is weak, so a bubble that has already gone with its parent reads as null here.
    if (GroupSprite9x* const hint = hint_.get()) hint->removeFromParent();
    hint_ = nullptr;
}
