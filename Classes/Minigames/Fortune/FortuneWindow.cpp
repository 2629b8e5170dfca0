/*
 * Shows the thimble game: a board, buttons to play and to change the rewards, a plate of stars and
 * a countdown to the free try. The constructor lays everything out and then picks the view that
 * fits FortuneData, which holds the game's state. updateWindow and a timer running each second
 * copy that state into stars, labels and countdown. The lock methods hold back input, and
 * tryTakeMoney charges for an action.
 */
#include "Classes/Minigames/Fortune/FortuneWindow.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/ThimbleriggerMapObject.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Minigames/Fortune/FortuneInfoWindow.h"
#include "Classes/Minigames/Fortune/SuperGameStars.h"
#include "Classes/Minigames/Interface/MinigameWidgets.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

#include <iterator>
#include <utility>

using engine::Point;
using engine::Size;

static constexpr const char* kActionPicture = "btn_create_new_sale.png";

static float gap() { return byDevice(20); }

FortuneWindow::FortuneWindow() {
    // Comes first: it sets the batch, the margin, the close button and the content size that the
    // rest of the layout reads.
    addHeader();
    const float right = getContentSize().width / 2;
    const float margin = frameMargin;
    const Size board{byDevice(900), byDevice(790, 395, 197)};
    const float top = closeButton->getPosition().y - closeButton->getHeight() / 2 - 2 * margin;
    // Has to be known before addBoardFrame, which places the walls and the frame around it.
    boardCenter_ = {board.width / 2 - right + 2 * margin, top - board.height / 2};
    addBoardFrame(board);

    // Middle of the space between the board and the right edge. With a width of 1680, a board of
    // 900 and a margin of 10, the board's centre is at -370, its right edge at 80 and the column
    // at 460.
    const float column = (boardCenter_.x + board.width / 2 + right) / 2;
    // This picture is made only to be measured.
    const float buttonHeight = makePicture(batch, kActionPicture)->getContentSize().height;
    const float buttonsY = top - board.height - 3 * margin - buttonHeight / 2;
    playButton_ =
        addButton(this, &FortuneWindow::onPlay, batch, kActionPicture, "", at(boardCenter_.x, buttonsY));
    changeButton_ =
        addButton(this, &FortuneWindow::onChange, batch, kActionPicture, "", at(column, buttonsY));

    const Size plate{byDevice(720), byDevice(342)};
    addStarsPlate(plate, {column, top - plate.height / 2});
    addCountdown(column, plate.width);
    // Called once by hand so that the countdown has its text without waiting for the timer.
    updateTimer();
    callEvery(1, this, &FortuneWindow::updateTimer);

    createBoard(boardCenter_);
    updateWindow();
    // A reward drawn but not yet revealed means a try was left unfinished, so the window goes back
    // to choosing a thimble instead of showing the offer.
    FortuneData::instance()->getWinReward() ? showThimbleSelection() : showAllRewards();
}

void FortuneWindow::addHeader() {
    const Size size{byDevice(1680), byDevice(1200)};
    batch = addBatch(this, "Interface");
    frameMargin = marginOfFrame(batch);
    const float right = size.width / 2 - frameMargin;
    const float top = size.height / 2 - frameMargin;

    closeButton = addCloseButton(this, batch, at(right, top).anchor(1, 0.5f));
    closeButton->setSelector(&FortuneWindow::closeFortune);
    infoButton_ = silent(addButton(this, &FortuneWindow::onInfo, batch, "league_info_btn.png",
                                   at(-right, top).anchor(0, 0.5f)));
    const int infoWidth = infoButton_->getWidth();
    // The plank fills what the two buttons leave. Four margins go: one at each outer edge and one
    // between the plank and each button.
    header = FarmHeaderBase::createAtBatch(batch.get(), size.width - closeButton->getWidth() - infoWidth -
                                                            4 * frameMargin);
    placePlank(*header, at(-right + infoWidth + frameMargin, top).anchor(0, 0.5f));
    titleLabel = addLabel(this, phrase("fortune_title"), Font::Caption, at(0, top));

    const float overhang = header->getContentSize().height / 2;
    baseSkin = addSkin(this, Skin::Base, size.width, size.height, at(0, overhang).z(Skin::kBaseZOrder));
    // The window moves down by as much as the base skin was moved up, so the skin stays in the
    // middle while the header rises above it.
    setPosition(truncated({0, -overhang}));
    setAnchorPoint({0, 0});
    setContentSize(size);
    // The node's origin is the middle of the window, so its rectangle starts half a size to the
    // left and below.
    setWindowRect({-middleOf(size), size});
}

// Its floor is a piece of the market's wall.
void FortuneWindow::addBoardFrame(Size size) {
    constexpr float scale = 1.25f;
    Batch* const market = addBatch(this, "roadshop_back");
    const auto addWall = [&](Point corner, Size shown, float y) {
        engine::Sprite* const wall = addPicture(market, "roadshop_back.png", at(boardCenter_.x, y));
        // The piece is cut smaller by the scale and then enlarged: a wall 900 wide takes 720 of
        // the texture, and 720 times 1.25 is 900 again.
        wall->setTextureRect({wall->getTextureRect().origin + corner, shown / scale});
        wall->setScale(scale);
    };
    const float left = byDevice(538, 269, 134);
    addWall({left, byDevice(348)}, size, boardCenter_.y);
    // The market has no shelf where the middle row stands: its upper one serves twice.
    addWall({left, byDevice(536)}, {size.width, byDevice(70)}, boardCenter_.y - byDevice(122));
    addSkin(this, "nap_frame", size.width, size.height, at(boardCenter_));
}

void FortuneWindow::addStarsPlate(Size size, Point center) {
    addSkin(this, "orange_frame", size.width, size.height, at(center).z(Skin::kFrameZOrder));
    HtmlLabel* const caption = addLabel(this, phrase("fortune_super"), Font::Caption,
                                        at(center.x, center.y + size.height / 2 - gap()).anchor(0.5f, 1));
    shrinkToFit(caption, size.width - 2 * gap());

    const Size arrow = makePicture(batch, "arrows.png")->getContentSize();
    const float spacing = byDevice(260);
    // The first slot lies one spacing left of the centre, so three slots sit evenly around it.
    const Point first{center.x - spacing, center.y - arrow.height / 2};
    // The first arrow begins half a gap right of the first slot's middle, the second one gap after
    // the first ends.
    for (const float x : {gap() / 2, gap() / 2 + arrow.width + gap()})
        addPicture(batch, "arrows.png", at(first.x + x, first.y).anchor(0, 0.5f));
    for (int i = 0; i < kStarsForSuperGame; ++i) {
        const Point slot{first.x + i * spacing, first.y};
        addPicture(batch, "star_empty.png", at(slot));
        // Only the blue stars are kept in stars_. The empty ones stay beneath and show through
        // wherever a blue star is hidden.
        stars_.push_back(addPicture(batch, "star_blue.png", at(slot.x + byDevice(4), slot.y + byDevice(2))));
    }
}

void FortuneWindow::addCountdown(float x, float width) {
    addTo(this, GroupSprite3x::create("split_line", byDevice(520)), at(x, 0));
    HtmlLabel* const caption = addLabel(this, centered(phrase("fortune_attempt")), Font::Default,
                                        at(x, -gap()).anchor(0.5f, 1), width);
    GroupSprite3x* const bubble = makeTimeBubble(byDevice(330, 165, 95));
    const Size strip = bubble->getContentSize();
    // The caption may wrap to several lines, so the strip is placed by the height the text really
    // takes.
    const float y = -2 * gap() - caption->getRealLabelHeight() - strip.height / 2;
    addTo(this, bubble, at(x, y + strip.height / 2).z(-1));

    engine::Sprite* const icon = addPicture(batch, "timer_icon.png", at(0, 0));
    const float iconWidth = icon->getContentSize().width;
    const float left = x - strip.width / 2;
    icon->setPosition({left + iconWidth * 0.75f, y});
    timerLabel_ = addLabel(this, "", Font::Default, at(left + iconWidth * 1.4f, y).anchor(0, 0.5f));
}

void FortuneWindow::updateTimer() {
    const int seconds = FortuneData::instance()->getTimeForFreeAttempt();
    // Stops here unless the number of seconds has changed, which spares the label a redraw when
    // the countdown rests at 0.
    if (std::exchange(shownTime_, seconds) == seconds) return;
    timerLabel_->setString(timeUntilFreeGame(seconds));
    // At 0 the next try becomes free, so the price on the play button has to change too.
    if (seconds == 0) updateButtonLabels();
}

void FortuneWindow::updateWindow() {
    updateStarsPlate();
    updateButtonLabels();
}

void FortuneWindow::updateStarsPlate() {
    const FortuneData& game = *FortuneData::instance();
    for (int i = 0; i < std::ssize(stars_); ++i) {
        engine::Sprite* const star = stars_[i].get();
        // A super game shows all the stars, because the count went back to 0 when it was won.
        star->setVisible(game.getIsSuperGame() || i < game.getStarsCount());
        // Stopped and reset before any new pulse; otherwise repeated updates would stack
        // animations, and a star could stay enlarged after the super game.
        star->stopAllActions();
        star->setScale(1);
        if (!game.getIsSuperGame()) continue;
        star->runAction(engine::RepeatForever::create(engine::Sequence::create(
            {engine::ScaleTo::create(0.2f, 1.5f), engine::ScaleTo::create(0.2f, 1.2f)})));
    }
}

void FortuneWindow::updateButtonLabels() {
    const FortuneData& game = *FortuneData::instance();
    playButton_->setString(game.getGamePrice().getLabel() + phrase("fortune_play"));
    changeButton_->setString(game.getChangePrice().getLabel() + phrase("fortune_change"));
}

void FortuneWindow::lockAllButtons(bool lock) {
    // Tag 0 lies outside the thimbles' tags, which start at 1, so this lock and lockAllThimbles
    // work independently.
    buttonsController->setButtonEnabled(0, !lock);
    busy_ = isTryUnderWay_ = lock;
    const engine::Color tint = lock ? engine::Color{150, 150, 150} : engine::Color{255, 255, 255};
    playButton_->setColor(tint);
    changeButton_->setColor(tint);
}

void FortuneWindow::lockAllThimbles(bool lock) {
    for (int tag = 1; tag <= kThimbles; ++tag) buttonsController->setButtonEnabled(tag, !lock);
}

bool FortuneWindow::tryTakeMoney(const Money& price, Node* button) {
    // When the player can't pay, this returns false and nothing is taken, so the caller must not
    // go on with the action.
    if (!ConfirmGoToBank::canPayElseOffer(price)) return false;
    // A free try succeeds without a charge or an animation.
    if (price.getCount() <= 0) return true;
    UserController::instance()->takeMoney(price);
    DropController::instance()->displayCostAnimationMoney(price, DropController::coordFromWindowNode(button),
                                                          nullptr);
    return true;
}

void FortuneWindow::onInfo(Node*) {
    auto* const rules = new FortuneInfoWindow;
    rules->initWindow();
    WindowManager::instance()->addWindow(rules);
}

void FortuneWindow::closeFortune(Node* sender) {
    ThimbleriggerMapObject* const host = MapController::instance()->getThimblerigger();
    // The map object may be absent, and it reacts only if played_ is set.
    if (host && played_) host->showReaction(true);
    for (SkeletAnimation* const thimble : thimbles_) thimble->setVisible(false);
    clcClose(sender);
}

void FortuneWindow::clickOutsideWindow() {
    // While the buttons are locked a tap outside is ignored, so it can't close the window in the
    // middle of a try.
    if (!busy_) closeFortune(this);
}
