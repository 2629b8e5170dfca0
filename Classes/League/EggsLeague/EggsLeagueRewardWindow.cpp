/*
 * Announces the result of an egg season and hands out its prizes. The prizes are unlocked first,
 * then a window still open from before is closed and a new one is built from the same result.
 * Whether the list of prizes is empty decides the rest: the message, the caption and the look of
 * the strip at the bottom. The layout is worked out from the middle of the window, with the
 * message at the top right and the button below.
 */
#include "Classes/League/EggsLeague/EggsLeagueRewardWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/League/EggsLeague/PrizeStrip.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/UserController/UserController.h"

#include <cmath>
#include <vector>

using engine::Sprite;
using NQ::NQAmfCpp;

static std::vector<int> prizesIn(const NQAmfCpp& result) {
    std::vector<int> ids;
    // The ids are the values of the table; its keys aren't used.
    for (const auto& [key, id] : result.at("rewards").at("artikulsUnlock")) ids.push_back(id.intValue());
    return ids;
}

// It ends with a coin, which holds the egg's place.
static std::string congratulationFor(const NQAmfCpp& result) {
    const auto league = static_cast<LeagueType>(result.at("league").intValue());
    return phrase("egg_rating_prize", result.at("place").intValue(),
                  LeagueUtils::getLeagueLocalizeName(league), result.at("rating").intValue()) +
           " " + inlinePicture("gold_coin.png");
}

// The coin in the text merely reserves room within the line. Its parent and box are read before it
// is removed, and it goes even when no egg can be made, so no coin is left in the message.
static void exchangeCoinForEgg(HtmlLabel& label) {
    const std::vector<Sprite*> pictures = label.getInsertedSprites();
    if (pictures.empty()) return;
    Sprite* const coin = pictures.front();
    if (Sprite* const egg = LeagueUtils::getEggResourceSprite(&label))
        addTo(coin->getParent(), egg, at(middleOf(coin->getBoundingBox())))->setScale(0.5f);
    coin->removeFromParent();
}

void EggsLeagueRewardWindow::show(const NQAmfCpp& result) {
    // Unlocking doesn't depend on the window, so the prizes count even if showOrDiscard drops it.
    for (const int id : prizesIn(result)) UserController::instance()->unlockArtikul(id);
    // Closed before the instance is asked for, because build adds its parts without clearing
    // earlier ones.
    if (EggsLeagueRewardWindow* const earlier = existing()) earlier->clcClose(nullptr);
    EggsLeagueRewardWindow* const window = instance();
    window->build(result);
    showOrDiscard(window);
}

void EggsLeagueRewardWindow::build(const NQAmfCpp& result) {
    initWithSize(1680, 1200);
    setTitle(phrase("egg_rating_finish"));
    const auto [width, height] = innerSize;
    const float margin = std::trunc(width * 0.01f);
    const std::vector<int> prizes = prizesIn(result);
    const bool hasWon = !prizes.empty();

    Sprite* const farmer = addPicture(addBatch(this, "px_farmer.png"), "px_farmer.png", at(0, 0));
    // The picture's width is known only once it is made, hence the second placing: 400 wide in an
    // inner width of 1600, it goes to x = -660.
    farmer->setPosition({0.35f * farmer->getContentSize().width - width / 2, 0});

    const engine::Size panel{byDevice(1096), byDevice(224)};
    // Puts the panel one margin from the right edge. For an inner width of 1600, a panel of 1000
    // and a margin of 16, its centre is at 284 and its edge at 784 of 800.
    const float x = (width - panel.width) / 2 - margin;
    const float panelY = (height - panel.height) / 2 - margin;
    addSkin(this, "orange_frame", panel.width, panel.height, at(x, panelY));
    HtmlLabel* const text =
        addLabel(this, centered(hasWon ? congratulationFor(result) : phrase("egg_rating_fail")),
                 Font::Default, at(x, panelY + margin), panel.width);
    if (hasWon) exchangeCoinForEgg(*text);

    ButtonText* const ok = addButton(this, &EggsLeagueRewardWindow::clcClose, batch, "settings_btn.png",
                                     phrase("ok"), at(x, margin - height / 2).anchor(0.5f, 0));
    // One margin lies below the button and one above it. With a height of 1000, a margin of 16 and
    // a button 90 high, the button reaches from -484 to -394 and the strip starts at -378.
    const float stripBottom = 2 * margin - height / 2 + ok->getHeight();
    frameSkin->setContentSize({panel.width, prizeStripHeight()});
    // The frame is placed by its centre, hence half the strip's height on top of its bottom edge.
    frameSkin->setPosition({x, stripBottom + prizeStripHeight() / 2});
    addLabel(this, centered(phrase(hasWon ? "egg_rating_reward_allow" : "egg_rating_reward_disallow")),
             Font::Default, at(x, stripBottom + prizeStripHeight() + margin).anchor(0.5f, 0), panel.width);
    // Without a prize the strip shows all the egg prizes in grey, so it isn't empty for a player
    // who has won nothing.
    addPrizeStrip(*this, *frameSkin, frameMargin, hasWon ? prizes : allEggPrizes(),
                  hasWon ? PrizeLook::Coloured : PrizeLook::Grey);
}
