/*
 * Runs the thimble show as a chain of animation callbacks and delayed calls, where one step starts
 * the next. A paid try goes from onPlay through the shuffle to the player's pick, then to the
 * reward, the rest of the set and hideAllRewards. A paid change of rewards enters the same chain
 * at hideAllRewards, and both end with a set laid open. The server's answers reach the show
 * through FortuneData: the shuffle and change animations repeat until the draw or the set is
 * there.
 */
#include "Classes/Minigames/Fortune/FortuneWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/Minigames/Fortune/AnimationButton.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"

#include <algorithm>
#include <iterator>
#include <random>
#include <string>

using engine::Point;

// Seconds that the thimbles are given to close.
static constexpr float kCoveringTime = 0.5f;

static void request(const char* command) {
    ServerConnection::instance()->requestTemplate("sq", command, "rc", command);
}

// It stays hidden until a step of the show needs it. openThimble doesn't make a thimble visible,
// so closeThimble or showThimbleSelection must have done so before.
static SkeletAnimation* addHiddenSkeleton(engine::Node* parent, const char* name, Point place) {
    SkeletAnimation* const skeleton = addTo(parent, SkeletAnimation::create(name), at(place));
    skeleton->setScale(byDevice(1));
    skeleton->setVisible(false);
    return skeleton;
}

// -1 when it is not among them.
static int indexOf(const FortuneData::Reward& win, const std::vector<FortuneData::Reward>& rewards) {
    // Compares by content, not by pointer. Of several equal rewards the first is found, which is
    // as good as another for taking one out of the set. A null win ends the loop at once.
    for (int i = 0; win && i < std::ssize(rewards); ++i) {
        if (rewards[i] && rewards[i]->isEqual(win)) return i;
    }
    return -1;
}

void FortuneWindow::createBoard(Point center) {
    shuffleAnimation_ = addHiddenSkeleton(this, "naperstok_shuffle", {center.x - byDevice(8), center.y});
    const Point step{byDevice(270, 135, 67), byDevice(250, 125, 62)};
    for (int i = 0; i < kThimbles; ++i) {
        // Column and row come from i, with y growing upwards: thimble 5 is in column 2 of row 1,
        // so it stands one step right of the center and level with it.
        const Point place{center.x + (i % 3 - 1) * step.x, center.y + (1 - i / 3) * step.y};
        // The holder is added before its thimble, so that the thimble covers the reward pictures
        // put into it.
        auto* const holder = addTo(this, engine::autoreleased(new engine::ColorNode), at(place));
        holder->setCascadeOpacityEnabled(true);
        rewardHolders_.push_back(holder);

        SkeletAnimation* const thimble = addHiddenSkeleton(this, "naperstok", place);
        thimble->playAnimation("closed", false);
        thimbles_.push_back(thimble);
        const engine::Size area = thimble->frame().size * byDevice(0.8f);
        addTo(buttonsController, AnimationButton::create(this, &FortuneWindow::onThimbleClick, area, i + 1),
              at(place));
    }
}

// --- A try ---

void FortuneWindow::onPlay(Node* button) {
    FortuneData& game = *FortuneData::instance();
    // Without the payment nothing has changed yet, and the set stays open on the board.
    if (!tryTakeMoney(game.getGamePrice(), button)) return;
    game.playGame();
    closeAllThimbles();
    // The shuffle hides the nine thimbles, so it has to wait until they have been seen closing.
    callLater(kCoveringTime, this, &FortuneWindow::startShuffle);
    cleanRewardSprites();
    request("tryFortuneGame");
    lockAllButtons(true);
    updateButtonLabels();
}

void FortuneWindow::startShuffle() {
    for (SkeletAnimation* const thimble : thimbles_) thimble->setVisible(false);
    shuffleAnimation_->setVisible(true);
    shuffleAnimation_->playAnimation("shuffle", true,
                                     BoundCallCreator::create(this, &FortuneWindow::shuffleProcess));
}

// It goes on until the server has drawn.
void FortuneWindow::shuffleProcess() {
    // Looked at once per round, so at least one full round is played even when the draw is already
    // there, and a draw that comes in the middle of a round waits for its end.
    if (FortuneData::instance()->getWinReward()) return stopShuffle();
    shuffleAnimation_->restartCache();
    startShuffle();
}

void FortuneWindow::stopShuffle() {
    shuffleAnimation_->playAnimation("stop", true,
                                     BoundCallCreator::create(this, &FortuneWindow::onShuffleStopped));
}

void FortuneWindow::onShuffleStopped() {
    shuffleAnimation_->setVisible(false);
    showThimbleSelection();
}

void FortuneWindow::showThimbleSelection() {
    for (SkeletAnimation* const thimble : thimbles_) {
        thimble->setVisible(true);
        thimble->playAnimation("wait", false);
    }
    // The general lock comes first, then the two exceptions, or it would take them back.
    lockAllButtons(true);
    infoButton_->setIsEnabled(true);
    closeButton->setIsEnabled(true);
    // From here isIdleState is true and the player may close the window, although the try itself
    // isn't over.
    busy_ = false;
    lockAllThimbles(false);
}

// --- The pick ---

void FortuneWindow::onThimbleClick(Node* button) {
    for (SkeletAnimation* const thimble : thimbles_) thimble->playAnimation("closed", false);
    const int picked = button->getTag() - 1;
    openThimble(picked);
    lockAllButtons(true);
    played_ = true;

    const FortuneData& game = *FortuneData::instance();
    // A copy, because a new set may reach FortuneData before showRestRewards runs.
    shownRewards_ = game.getRewards();
    callLater(0.1f, this, &FortuneWindow::displayDropReward, picked);
    // The winner's place is looked up now and passed on: displayDropReward runs first and resets
    // the win, so it couldn't be found 1.5 seconds later.
    callLater(1.5f, this, &FortuneWindow::showRestRewards, picked,
              indexOf(game.getWinReward(), shownRewards_));
}

void FortuneWindow::displayDropReward(int index) {
    FortuneData& game = *FortuneData::instance();
    // This shared pointer keeps the reward alive after resetWinReward below.
    const Reward win = game.getWinReward();
    if (!win || index < 0 || index >= kThimbles) return;
    game.endSuperGame();

    const std::string kind = win->getType();
    // Read before the win is applied, the number of stars is also the index of the next one: with
    // 2 stars it is stars_[2], the third. If there is no such place, the target stays a default
    // point.
    const int freeSlot = game.getStarsCount();
    Point target;
    if (kind == BonusCreator::BONUS_FORTUNE && freeSlot >= 0 && freeSlot < std::ssize(stars_))
        target = DropController::coordFromWindowNode(stars_[freeSlot].get());
    // Money and experience are credited when they land.
    if (kind != BonusCreator::BONUS_MONEY && kind != BonusCreator::BONUS_EXP) win->applyToUser();
    win->showDrop(DropController::coordFromWindowNode(rewardHolders_[index]), target);

    callLater(1.7f, this, &FortuneWindow::updateWindow);
    // Otherwise shuffleProcess would take this old win for the draw of the next try and stop after
    // one round.
    game.resetWinReward();
    request("claimFortuneReward");
}

// Opens the other thimbles and deals what was not won among them. Two seconds later, 3.5 after the
// pick, the board is covered again, whether or not the rest could be shown.
void FortuneWindow::showRestRewards(int picked, int winIndex) {
    for (int i = 0; i < kThimbles; ++i) {
        if (i != picked) openThimble(i);
    }
    callLater(2, this, &FortuneWindow::hideAllRewards);
    // The set was replaced after the draw: nobody knows what else lay there.
    if (winIndex < 0 || winIndex >= std::ssize(shownRewards_)) return;

    static std::default_random_engine dice;
    // With the win taken out, the rest skip the picked place: for picked 4, rewards 0 to 3 go to
    // places 0 to 3, and 4 to 7 go to places 5 to 8.
    shownRewards_.erase(shownRewards_.begin() + winIndex);
    std::ranges::shuffle(shownRewards_, dice);
    for (int i = 0; i < std::ssize(shownRewards_); ++i)
        showRewardAtIndex(shownRewards_[i], i < picked ? i : i + 1);
}

// --- The next set ---

void FortuneWindow::onChange(Node* button) {
    if (!tryTakeMoney(FortuneData::instance()->getChangePrice(), button)) return;
    // Or a slow answer would let the old set be laid out again, for the price of a new one.
    FortuneData::instance()->setRewards({}, false);
    // The set must be empty before this, as changeProcess ends the wait as soon as it sees one.
    hideAllRewards();
    request("buyNewFortuneRewards");
    lockAllButtons(true);
}

void FortuneWindow::hideAllRewards() {
    closeAllThimbles();
    cleanRewardSprites();
    callLater(kCoveringTime, this, &FortuneWindow::changeRewards);
}

void FortuneWindow::changeRewards() {
    for (int i = 0; i < kThimbles; ++i)
        thimbles_[i]->playAnimation("change", true,
                                    BoundCallCreator::create(this, &FortuneWindow::changeProcess, i));
}

// It goes on until there is a set.
void FortuneWindow::changeProcess(int index) {
    SkeletAnimation* const thimble = thimbles_[index];
    if (!FortuneData::instance()->haveRewards()) {
        thimble->restartCache();
        return thimble->playAnimation("change", true,
                                      BoundCallCreator::create(this, &FortuneWindow::changeProcess, index));
    }
    thimble->playAnimation("closed", false);
    // The nine thimbles wait separately, but only the first moves the show on, so the set is laid
    // out once and not nine times.
    if (index == 0) onChangeComplete();
}

void FortuneWindow::onChangeComplete() {
    showAllRewards();
    for (int i = 0; i < kThimbles; ++i) openThimble(i);
}

// Adds pictures to the holders without emptying them, so cleanRewardSprites has to come before it.
// The player can then pay again, but can't pick a thimble until the next shuffle ends.
void FortuneWindow::showAllRewards() {
    const std::vector<Reward> rewards = FortuneData::instance()->getRewards();
    for (int i = 0; i < std::ssize(rewards); ++i) showRewardAtIndex(rewards[i], i);
    lockAllButtons(false);
    lockAllThimbles(true);
}

// --- Thimbles, and what lies under them ---

void FortuneWindow::closeAllThimbles() {
    for (int i = 0; i < kThimbles; ++i) closeThimble(i);
}

void FortuneWindow::closeThimble(int index) {
    thimbles_[index]->setVisible(true);
    thimbles_[index]->playAnimation("close", true,
                                    BoundCallCreator::create(this, &FortuneWindow::onThimbleClosed, index));
}

void FortuneWindow::onThimbleClosed(int index) { thimbles_[index]->playAnimation("closed", false); }

void FortuneWindow::openThimble(int index) {
    if (index < 0 || index >= kThimbles) return;
    thimbles_[index]->playAnimation("open", true,
                                    BoundCallCreator::create(this, &FortuneWindow::onThimbleOpened, index));
}

void FortuneWindow::onThimbleOpened(int index) { thimbles_[index]->playAnimation("opened", false); }

void FortuneWindow::showRewardAtIndex(const Reward& reward, int index) {
    // A missing reward or picture leaves the place empty, and rewards beyond the ninth are not
    // shown.
    if (!reward || index < 0 || index >= kThimbles) return;
    engine::Sprite* const picture = reward->getDropSprite(true);
    if (!picture) return;
    if (reward->getType() == BonusCreator::BONUS_ARTIKUL) picture->setScale(0.7f);
    rewardHolders_[index]->addChild(picture);
}

void FortuneWindow::cleanRewardSprites() {
    // Only the pictures go. The holders stay on the board, so the pointers to them remain good for
    // the next set.
    for (Node* const holder : rewardHolders_) holder->removeAllChildren();
}
