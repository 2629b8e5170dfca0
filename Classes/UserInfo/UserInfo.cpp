/*
 * Builds a window with the farm's title, the level on a star and four statistics in two columns
 * and two rows. The constructor does all the layout and calls showInfoBlock for each statistic;
 * the values are read once and don't follow later changes.
 */
#include "Classes/UserInfo/UserInfo.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/UserController/FarmTitle.h"
#include "Classes/UserController/UserController.h"

#include <string>

static float gap() { return byDevice(40); }

UserInfo::UserInfo() {
    UserController& user = *UserController::instance();
    initWithSize(1640, 963);
    setTitle(farmTitle());

    const auto [width, height] = getContentSize();
    engine::Sprite* const star = makePicture(batch, "exp_star.png");
    const engine::Size starSize = star->getContentSize();
    // Counted from the window's middle: the star's left edge meets the window's, and its centre
    // lies an eighth of its height below the top edge, so most of its upper half sticks out.
    const Placement corner = at((starSize.width - width) / 2, height / 2 - starSize.height / 8).whole();
    addTo(this, star, corner);
    addLabel(this, std::to_string(user.getLevel()), Font::Default, corner);

    const auto show = [this](int x, int y, const char* key, const char* picture) {
        const StatisticsManager& statistics = *StatisticsManager::instance();
        showInfoBlock(x, y, statistics.getStatisticsSum(key, {}), picture,
                      statistics.getStatisticsCaption(key).c_str());
    };
    // With an inner size of 1500 by 900 and a gap of 40, left is -710, right -35, upper 200 and
    // lower -250.
    const int left = static_cast<int>(gap() - innerSize.width / 2);
    const int right = static_cast<int>(left + 0.45f * innerSize.width);
    const int upper = static_cast<int>(innerSize.height / 4.5f);
    const int lower = upper - static_cast<int>(innerSize.height / 2);
    show(left, upper, "ORDER_DONE_DAILY", "stats_pic1.png");
    show(right, upper, "MARKET_SELL_INCOME_DAILY", "stats_pic2.png");
    show(left, lower, "FOLLOWER_COUNT", "stats_pic3.png");
    show(right, lower, "PLAYER_VISITS_DAILY", "stats_pic4.png");
}

void UserInfo::showInfoBlock(int x, int y, int value, const char* picture, const char* caption) {
    // Added without a place first, since its width is needed to turn the left edge x into a
    // middle.
    engine::Sprite* const scene = addPicture(batch, picture, {});
    const engine::Point middle(x + scene->getContentSize().width / 2, y);
    scene->setPosition(middle);
    scene->setScale(0.95f);
    // The mask's size, not the picture's, places both texts: the caption starts a gap behind it,
    // the value stands near its upper edge.
    const engine::Size mask = addPicture(batch, "stats_pic_mask.png", at(middle))->getContentSize();
    addLabel(this, caption, Font::Description, at(x + mask.width + gap(), y).anchor(0, 0.5f),
             innerSize.width / 5);
    addLabel(this, std::to_string(value), Font::Caption,
             at(x + mask.width / 2, y + mask.height / 2.2f).whole());
}
