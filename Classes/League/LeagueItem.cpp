/*
 * Builds one row of the board and runs its buttons. A row with a caption gets its line and text
 * and stops there; a player's row goes on to background, cup, change of place, name and points,
 * each set by columnAt as a fraction of the row's width. The cup and the name sit in a
 * ButtonsController, which is active while the row is both visible and enabled. A tap on the name
 * leads to that player's farm and closes the board.
 */
#include "Classes/League/LeagueItem.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/League/LeagueHintButton.h"
#include "Classes/League/LeagueWindow.h"
#include "Classes/UserController/FarmTitle.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "engine/graphics/ShaderCache.h"

#include <cstdint>
#include <cstdlib>

using engine::Sprite;
using NQ::NQAmfCpp;

static constexpr int kTouchPriority = 8000;

static void redden(HtmlLabel* label) {
    label->setShaderProgram(engine::ShaderCache::instance().get("redFontShader"));
}

static std::string getCupNameByType(LeagueType league) {
    if (league == LeagueType::None) return "league_cup.png";
    if (league == LeagueType::Gold) return "league_cup_gold.png";
    if (league == LeagueType::Silver) return "league_cup_silver.png";
    // The empty name stands for a league without a cup, and addCup then creates no button.
    return league == LeagueType::Bronze ? "league_cup_bronze.png" : "";
}

LeagueItem* LeagueItem::createWithParams(const LeagueUserData& data, engine::Size size,
                                         RatingType ratingType) {
    auto* const item = engine::autoreleased(new LeagueItem);
    item->initWithParams(data, size, ratingType);
    return item;
}

void LeagueItem::initWithParams(const LeagueUserData& data, engine::Size size, RatingType ratingType) {
    setContentSize(size);
    setCascadeOpacityEnabled(true);
    ratingType_ = ratingType;
    batch_ = addBatch(this, "Interface");
    addPicture(this, batch_, "league_user_line.png", at(0, -size.height / 2));
    if (!data.caption.empty()) {
        addLabel(this, data.caption, Font::Default, at(0, baseline()));
        // Leaves userData_, buttonsController_ and hintButton_ at their defaults, which is why
        // updateButtons tests both pointers.
        return;
    }

    // These two come before the calls below, which read the league, the place and the player's id
    // from them.
    userData_ = data;
    place_ = data.position;
    if (Sprite* const background = getUserBg()) addChild(background);
    buttonsController_ = ButtonsController::create(this, true, kTouchPriority);
    buttonsController_->setCascadeOpacityEnabled(true);
    addChild(buttonsController_);
    addCup();
    if (getPlace() >= 1) addText(std::to_string(getPlace()), Font::Default, 0.1f);
    addChange();
    addName();
    addRating();
}

// Gold and bronze are tints of the silver picture. The opacity falls with the place: the second
// takes opacities[1], which is 180. The range check also keeps the index inside the array.
Sprite* LeagueItem::getUserBg() const {
    constexpr std::uint8_t opacities[] = {255, 180, 100};
    if (getPlace() < 1 || getPlace() > 3) return nullptr;
    Sprite* const background = makePicture(batch_, "league_user_bg_silver_1.png");
    if (userData_.league == LeagueType::Gold) background->setColor({255, 250, 140});
    if (userData_.league == LeagueType::Bronze) background->setColor({253, 181, 99});
    background->setOpacity(opacities[getPlace() - 1]);
    return background;
}

void LeagueItem::addCup() {
    const std::string cup = getCupNameByType(userData_.league);
    if (cup.empty()) return;
    // The button gets its reward here, once. A place below 1 gets an empty one, as there is no
    // place to look up.
    hintButton_ = LeagueHintButton::create(makePicture(batch_, cup), ratingType_,
                                           getPlace() >= 1 ? getReward() : NQAmfCpp());
    hintButton_->setCascadeOpacityEnabled(true);
    addTo(buttonsController_, hintButton_, at(columnAt(0.01f, hintButton_->getWidth()), 0));
}

// Text that does not start with a number parses as 0 and shows as a dash without an arrow. A fall
// keeps its minus sign beside the arrow, while "+3" is shown as 3.
void LeagueItem::addChange() {
    const long change = std::strtol(userData_.change.c_str(), nullptr, 10);
    HtmlLabel* const label = addText(change == 0 ? "-" : std::to_string(change), Font::Description, 0.27f);
    if (isOwn()) redden(label);
    if (change == 0) return;
    Sprite* const arrow = makePicture(batch_, change < 0 ? "league_arrow_down.png" : "league_arrow_up.png");
    addTo(this, arrow, at(columnAt(0.36f, arrow->getContentSize().width), 0));
}

void LeagueItem::addName() {
    // Only the area to tap. A clear picture would come into sight when the window fades in.
    Sprite* const area = addPicture(batch_, "xp_bar_back.png", at(0, 0));
    ButtonText* const button =
        ButtonText::create(area, this, &LeagueItem::onGoToUserFarm, farmTitle(userData_.name), Font::Default);
    button->setCascadeOpacityEnabled(true);
    addTo(buttonsController_, button, at(columnAt(0.41f, button->getWidth()), baseline()));
    area->setVisible(false);
    if (isOwn()) button->setColor({255, 110, 110});
}

void LeagueItem::addRating() {
    // The player's own points come from his live standing and not from the board's data, so points
    // added to that standing before the row is built are counted.
    const int points = isOwn() ? user().getLeagueData(ratingType_).value : userData_.rating;
    HtmlLabel* const label = addLabel(this, centered(std::to_string(points)), Font::Description,
                                      at(columnAt(0.9f, 0), baseline()));
    if (isOwn()) redden(label);
    Sprite* const egg = ratingType_ == RatingType::Eggs ? LeagueUtils::getEggResourceSprite(this) : nullptr;
    if (egg) addTo(this, egg, at(columnAt(0.955f, 0), baseline()))->setScale(0.5f);
}

HtmlLabel* LeagueItem::addText(const std::string& text, const char* font, float indent) {
    HtmlLabel* const label = makeLabel(text, font);
    return addTo(this, label, at(columnAt(indent, label->getRealLabelWidth()), baseline()));
}

// Rows are centred on 0, hence the half taken off. In a row 1000 wide, an indent of 0.1 puts the
// left edge at -400, and a label 60 wide gets its middle at -370. A width of 0 centres the thing
// on the indent itself.
float LeagueItem::columnAt(float indent, float width) const {
    return (indent - 0.5f) * getContentSize().width + width / 2;
}

bool LeagueItem::isOwn() const { return userData_.id == user().getSelfUid(); }

// For eggs the reward is just the number of items locked to this place. For the week it is looked
// up in the rating's settings.
NQAmfCpp LeagueItem::getReward() const {
    NQAmfCpp reward;
    if (ratingType_ == RatingType::Eggs) {
        reward["rewardEgg"]["count"] =
            LeagueUtils::getLockedArtikulsForPlace(getPlace(), userData_.league, ratingType_).size();
        return reward;
    }
    const NQAmfCpp rewards = LeagueUtils::getRatingSettings(ratingType_).at("rewards");
    // Searching from the end finds the last entry of the league whose place is not beyond this
    // one, so one entry also covers the places up to the next. With entries for 1, 2 and 4, place
    // 3 gets that of 2. This relies on the entries of a league being sorted by rising place.
    for (int i = rewards.size(); i-- > 0;) {
        if (rewards[i].at("league").intValue() == static_cast<int>(userData_.league) &&
            rewards[i].at("place").intValue() <= getPlace())
            return rewards[i].at("reward");
    }
    return reward;
}

// --- Its buttons ---

void LeagueItem::setVisible(bool visible) {
    ButtonsProtocol::setVisible(visible);
    // Has to follow the base call, because updateButtons asks isVisible().
    updateButtons();
}

void LeagueItem::enableButtons() {
    isEnabled_ = true;
    updateButtons();
}

void LeagueItem::disableButtons() {
    // The flag is kept apart from visibility, so showing a disabled row does not wake its buttons.
    isEnabled_ = false;
    updateButtons();
}

void LeagueItem::updateButtons() {
    const bool isActive = isEnabled_ && isVisible();
    if (buttonsController_) buttonsController_->setIsActive(isActive);
    // The hint lies in the root node and would stay on the screen after its row was hidden or
    // disabled.
    if (hintButton_ && !isActive) hintButton_->releaseButton();
}

// The nearest scroll view among the ancestors decides. A row outside such a view counts as shown
// everywhere.
bool LeagueItem::showsButtonsAt(engine::Point point) const {
    for (const Node* node = getParent(); node; node = node->getParent()) {
        if (const auto* const view = dynamic_cast<const ScrollView2*>(node))
            return view->showsButtonsAt(point);
    }
    return true;
}

void LeagueItem::onGoToUserFarm(Node*) {
    if (userData_.id == user().getUid()) return;
    // Keeps the row, and with it the id passed to visitFriend, alive until the end, even if the
    // calls below take the board down.
    const engine::Ref<LeagueItem> hold(this);
    if (!isOwn()) {
        GameLogic::instance()->visitFriend(userData_.id);
    } else if (!user().getIsUserFarm()) {
        GameLogic::instance()->reloadUserFarm();
    }
    // Looked up only now, since the window may have gone during the visit or the reload. For the
    // player's own row with his farm already open, closing is all that happens.
    if (LeagueWindow* const window = LeagueWindow::existing()) window->clcClose(window);
}
