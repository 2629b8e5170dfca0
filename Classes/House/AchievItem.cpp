/*
 * Draws one achievement with its medals, its texts and either the progress or a button for the
 * reward, and carries out the claim. A row is reused: setAchievementAndPosition points it to
 * another achievement, and updateAchiev clears the old graphics and builds new ones. onGetReward
 * flies the reward, tells the server, calls levelUp and lets the House window refresh its rows,
 * which leads back to updateAchiev.
 */
#include "Classes/House/AchievItem.h"

#include "Classes/AchievementController/TAch.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/FarmWindow/WindowBar.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/House/House.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include <vector>

using engine::Point;
using engine::Sprite;

static constexpr const char* kExpPicture = "exp_star_order.png";

static float insetFor(engine::Size medal) { return 0.175f * medal.height; }

static bool givesMoney(const TAchLevel& level) {
    return level.rewardMoney.isGold() || level.rewardMoney.isBrilliant();
}

static std::string rewardText(const TAchLevel& level) {
    // flyReward counts on this order of the pictures: the star first, then the price.
    const std::string exp = std::to_string(level.rewardExp) + inlinePicture(kExpPicture);
    return givesMoney(level) ? exp + "  " + priceText(level.rewardMoney) : exp;
}

// Both are credited when they land.
static void flyReward(const TAchLevel& level, const HtmlLabel& line) {
    const std::vector<Sprite*> pictures = line.getInsertedSprites();
    // Money starts from the label's second picture, experience from its first. A label with fewer
    // pictures gives no node.
    const auto start = [&](std::size_t picture) {
        return DropController::coordFromWindowNode(picture < pictures.size() ? pictures[picture] : nullptr);
    };
    DropController& drops = *DropController::instance();
    if (givesMoney(level)) drops.displayDropMoney(level.rewardMoney, start(1), 0);
    drops.displayDropAnimation(DropExp, start(0), kExpPicture, level.rewardExp, 0, 1, {});
}

// The House window also works out the list's length and the rows' places from it.
float AchievItem::height() { return byDevice(300); }

AchievItem* AchievItem::create(Batch* medals, Batch* interface, ScrollView2* list) {
    auto* const row = engine::autoreleased(new AchievItem);
    row->medals_ = medals;
    row->interface_ = interface;
    row->list_ = list;
    return row;
}

void AchievItem::setAchievementAndPosition(TAch* achievement, Point position) {
    setAchievInfo(achievement);
    // Has to come before updateAchiev, as addClaim places its button by the row's position.
    setPosition(ScrollView2::pos(position));
    updateAchiev();
}

void AchievItem::clearOldGraphic() {
    removeAllChildren();
    rewardLine_ = nullptr;
    // It stands among the list's buttons, so removeAllChildren doesn't reach it.
    if (ButtonText* const button = claimButton_.get()) button->removeFromParent();
}

void AchievItem::updateAchiev() {
    clearOldGraphic();
    const std::vector<TAchLevel>& levels = achievement_->levels;
    const int reached = achievement_->getLevel();
    const int taken = achievement_->getTaken();
    // The number of levels taken is also the index of the next one. Of three levels with one taken
    // and two reached, levels[1] can be claimed; with two taken and two reached, the progress
    // towards levels[2] is shown; with three taken nothing follows.
    const TAchLevel* const next = taken < std::ssize(levels) ? &levels[taken] : nullptr;
    ratingIncrement_ = reached < std::ssize(levels) ? levels[reached].rewardExp : 0;

    const Sprite* const separator = addPicture(this, medals_, "long_horiz_line.png", at(0, height() / -2));
    const float width = separator->getContentSize().width;
    setContentSize({width, height()});
    const engine::Size medal = addMedals(width / -2);
    const float inset = insetFor(medal);
    // Right of the medal. In the sum with the text's width the inset cancels out, so the progress
    // bar begins medal.width to the right of the row's middle.
    const float textX = inset + medal.width - width / 2;
    const float textWidth = width / 2 - inset;
    addTexts(next ? next->getDecription() : "", textX, textWidth, inset);
    // All rewards are taken: medals and title stay, without reward, bar or button.
    if (!next) return;

    rewardLine_ =
        addLabel(this, rewardText(*next), Font::Default, at(byDevice(282), byDevice(78)).anchor(0, 0.5f));
    if (taken < reached)
        addClaim(inset);
    else
        addProgress(*next, textX + textWidth);
}

// Each picture has its medal in another place.
engine::Size AchievItem::addMedals(float left) {
    engine::Size size;
    for (int level = 1; level <= 3; ++level) {
        const char* const ending = level <= achievement_->getTaken() ? ".png" : "_inactive.png";
        Sprite* const medal = makePicture(medals_, "achiv_" + std::to_string(level) + ending);
        size = medal->getContentSize();
        addTo(this, medal, at(left + insetFor(size) + size.width / 2, 0).whole());
    }
    return size;
}

void AchievItem::addTexts(const std::string& description, float x, float width, float inset) {
    HtmlLabel* const title = makeLabel(achievement_->title, Font::Default, width);
    HtmlLabel* const task = makeLabel(description, Font::Description, width);
    const float free = height() - title->getContentSize().height - task->getContentSize().height;
    // Both labels stand equally far from the row's middle. With a height of 300, labels of 40 and
    // 60 and an inset of 20, 200 is free and y is about 63.
    const float y = height() / 2 - free / 3 - inset;
    addTo(this, title, at(x, y).anchor(0, 0.5f));
    addTo(this, task, at(x, -y).anchor(0, 0.5f));
}

void AchievItem::addProgress(const TAchLevel& level, float left) {
    const int counter =
        StatisticsManager::instance()->getStatistics(achievement_->statisticsKey, achievement_->subKey);
    ProgressBar* const bar = addBar(this, interface_, {});
    bar->setValue(shareOf(counter, level.value));
    // Placed only now, since its own width is needed to put its left edge at the given place.
    bar->setPosition(truncated({left + bar->getContentSize().width / 2, -0.2f * height()}));
    addLabel(this, std::to_string(counter) + " / " + std::to_string(level.value), Font::Default,
             at(bar->getPosition()));
}

void AchievItem::addClaim(float inset) {
    const engine::Size highlight{byDevice(1818) - inset, height() - inset / 4};
    addTo(this, engine::ColorLayer::create({254, 193, 73, 255}, highlight),
          at(byDevice(-902), byDevice(-138)).z(-1));

    ButtonText* const button =
        ButtonText::create(makePicture(interface_, "btn_claim_achiv.png"), this, &AchievItem::onGetReward,
                           phrase("PickUpAward"), Font::Default);
    // The id travels with the button: onGetReward sends it to the server.
    button->setTag(achievement_->id);
    if (HtmlLabel* const caption = button->getLabel()) caption->setPosition({byDevice(298), byDevice(80)});
    list_->addChildAtPos(button, ScrollView2::pos(getPosition()) + Point{byDevice(580), byDevice(44)});
    claimButton_ = button;
}

void AchievItem::onGetReward(Node* button) {
    if (!achievement_->canBeClaimed()) return;
    // Looked up before levelUp, so it is the level that is being claimed.
    const TAchLevel& level = achievement_->levels[achievement_->getTaken()];
    flyReward(level, *rewardLine_);
    if (!level.achievementId.empty())
        SocialNetworkPlatform::instance()->produceAchievement(kssocial::SocialNetwork::GameCenter,
                                                              level.achievementId);
    ServerConnection::instance()->getAchievementReward(button->getTag());
    achievement_->levelUp();

    // The window's refresh has to stay last: it removes the tapped button and the reward line,
    // which the steps above read.
    UserController& user = *UserController::instance();
    user.setAchievementRating(user.getAchievementRating() + ratingIncrement_);
    // It builds all rows anew.
    if (House* const window = House::existing()) window->updateRaiting();
}
