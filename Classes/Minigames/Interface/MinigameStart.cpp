/*
 * Builds the window in which a mine game is started: an info button, a countdown to the free
 * attempt and a row of difficulty buttons. init() works from top to bottom, each part taking its
 * height from the one above. A timer then refreshes the countdown every second. Choosing a
 * difficulty either sends the start request or, when no attempt is left, opens the payment window.
 * The window closes when startMinigame() is called.
 */
#include "Classes/Minigames/Interface/MinigameStart.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/HintButton/PhraseHint.h"
#include "Classes/Minigames/Interface/MinigamePlay.h"
#include "Classes/Minigames/Interface/MinigameWidgets.h"
#include "Classes/Minigames/Mine/MinigameMineDescription.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

using engine::Point;
using engine::Size;

static constexpr const char* kPath = "Classes/Minigames/Interface/MinigameStart";
static constexpr std::array kDifficultyNames{"easy", "medium", "hard"};

bool MinigameStart::show(const std::string& type) {
    MinigameStart* const window = instance();
    return showOrDiscard(window, window->init(type));
}

bool MinigameStart::init(const std::string& type) {
    minigameType_ = type;
    initWithSize(1840, 1100);
    setTitle(phrase("minigame_" + type + "_title"));
    const MinigameDescription* const description = MinigameManager::instance()->getMinigameDescription(type);
    if (type != MinigameMineDescription::getMinigameType() || !description) return false;
    Batch* const pictures = addBatch(this, "MinigameMine");
    if (!pictures) return false;

    addInfoButton();
    // The heading hangs below the dividing line, whose height addCountdown() returns. The call
    // also creates timerLabel_, so it must come before updateTimer().
    const float headingTop = addCountdown() - 2 * frameMargin;
    addLabel(this, phrase("minigame_select_difficulty"), Font::Description,
             at(0, headingTop).anchor(0.5f, 1));
    freeAttemptTime_ = description->getFreeAttemptTime();
    updateTimer();
    for (int level = 1; level <= std::ssize(kDifficultyNames); ++level) {
        const MinigameDifficulty* const difficulty = description->getDifficultyByLevel(level);
        // A level without a description leaves its place in the row empty, while a missing picture
        // makes the whole window fail.
        if (difficulty && !addDifficulty(*pictures, level, difficulty->levelMin, headingTop)) return false;
    }
    callEvery(1, this, &MinigameStart::updateTimer);
    return true;
}

// The plank makes room for it.
void MinigameStart::addInfoButton() {
    const float left = -innerSize.width / 2;
    ScaleButton* const button = addButton(this, &MinigameStart::onInfo, batch, "league_info_btn.png",
                                          at(left, innerSize.height / 2 + frameMargin / 2).anchor(0, 0));
    // The space taken from the plank. With a button 80 wide and a margin of 20 it is 90: the plank
    // gets 90 shorter, starts 90 further right, and the title moves by 45 to stay in its middle.
    const int room = button->getWidth() + frameMargin / 2;
    header->setLength(header->getLength() - room);
    placePlank(*header, at(left + room, titleLabel->getPosition().y).anchor(0, 0.5f));
    titleLabel->setPosition(titleLabel->getPosition() + Point{static_cast<float>(room / 2), 0});
}

float MinigameStart::addCountdown() {
    const float length = byDevice(330, 165, 95);
    HtmlLabel* const label = makeLabel(phrase("minigame_free_attempt") + " ", Font::Default);
    const float y = innerSize.height / 2 - label->getRealLabelHeight() - 2 * frameMargin;
    addTo(this, label, at(-length / 2, y));

    // Label and strip are centred as a pair. With a label 400 wide and a strip of 330, their
    // middles lie at -165 and 200, so together they reach from -365 to 365.
    const float x = label->getRealLabelWidth() / 2;
    GroupSprite3x* const bubble = makeTimeBubble(length);
    // Raised by half its height because the strip is drawn around its lower edge.
    addTo(this, bubble, at(x, y + bubble->getContentSize().height / 2));
    engine::Sprite* const clock = makePicture(batch, "timer_icon.png");
    const float clockWidth = clock->getContentSize().width;
    addTo(this, clock, at(x - length / 2 + 0.75f * clockWidth, y));
    timerLabel_ = addLabel(this, "", Font::Default, at(x + clockWidth / 2, y));

    const float lineY = std::trunc(y - label->getRealLabelHeight() - frameMargin);
    addTo(this, GroupSprite3x::create("split_line", byDevice(952)), at(0, lineY));
    return lineY;
}

bool MinigameStart::addDifficulty(Batch& pictures, int level, int levelMin, float top) {
    engine::Sprite* const picture = pictures.getSprite("difficulty_" + std::to_string(level) + ".png");
    // Checked first, since both the button and the hint for a locked level are made from this
    // picture.
    if (!picture) {
        reportErrorAt(kPath, 106, "init", "Minigame Mine button graphics missing");
        return false;
    }
    ScaleButton* const button = ScaleButton::create(picture, this, &MinigameStart::onSelectDifficulty);
    // Level 2 is in the middle. With an inner width of 1500 the three levels lie at about -480, 0
    // and 480.
    const Point centre{std::trunc((level - 2) * 0.32f * innerSize.width), top - 0.8f * button->getHeight()};
    // The tag carries the level, from 1, to onSelectDifficulty().
    addTo(buttonsController, button, at(centre))->setTag(level);
    engine::Sprite* const selector = addPicture(&pictures, "difficulty_selector.png", at(centre));
    selector->setColor({255, 198, 45});
    const std::string difficulty = phrase(std::string("minigame_difficulty_") + kDifficultyNames[level - 1]);
    addLabel(this, difficulty, Font::Caption, at(centre.x, centre.y - 0.7f * button->getHeight()))
        ->setScale(0.75f);

    // From here on the level is locked: the button is disabled, and a hint button in the same
    // place names the level that is needed.
    if (UserController::instance()->getSelfLevel() >= levelMin) return true;
    button->setIsEnabled(false);
    addTo(buttonsController,
          HintButton::createAsPhrase(picture, phrase("available_by_level", difficulty, levelMin), true, 100),
          at(centre));
    const Size size = selector->getContentSize();
    // The veil is placed by its lower left corner, so half its size is taken off the centre. The
    // high z keeps it above the window's other children.
    addTo(this, makeVeil(size), at(centre - middleOf(size)).z(1000));
    return true;
}

void MinigameStart::updateTimer() {
    const int seconds = std::max(secondsUntil(freeAttemptTime_), 0);
    // The label is written only when the number changes. shownSeconds_ starts at -1, which the
    // clamped time can't be, so the first call fills the label. Once the time has run out, the
    // value stays 0 and the text is left alone.
    if (std::exchange(shownSeconds_, seconds) != seconds) timerLabel_->setString(timeUntilFreeGame(seconds));
}

void MinigameStart::onInfo(Node*) { MinigameManager::instance()->showRules(minigameType_); }

void MinigameStart::onSelectDifficulty(Node* button) {
    const int level = button->getTag();
    // Tags count from 1 while kDifficultyNames counts from 0, so 1 to 3 are valid here.
    if (level < 1 || level > std::ssize(kDifficultyNames))
        return reportErrorAt(kPath, 163, "onSelectDifficulty", "Invalid tag value for difficulty button");
    MinigameManager& manager = *MinigameManager::instance();
    // With an attempt left the game is requested at once. Otherwise the chosen level is handed to
    // the payment window, which sends the request later.
    if (manager.getMinigameDescription(minigameType_)->getCurrentAttemptsCount() < 1)
        MinigamePlay::show(minigameType_, level);
    else
        manager.sendStart(minigameType_, level, "");
}
