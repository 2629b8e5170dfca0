/*
 * Plays the tutorial as a player would, by reading the state of the game and answering with
 * commands in words. nextMoves looks at the top window first, then at the lesson's phrase on the
 * screen, and last at the phase an arrow stands for. followLessons repeats this until the wanted
 * step is reached. No moves at all is a valid answer and means to look again in the next round.
 */
#include "driver/Pupil.h"

#include "Classes/Friends/FriendIcon.h"
#include "Classes/Friends/Friends.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/Tutorial/Lessons.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "NQ/Localization/Phrase.h"
#include "driver/Commands.h"
#include "driver/Failure.h"
#include "driver/Game.h"
#include "driver/Screen.h"
#include "engine/director/Director.h"

#include <string>
#include <utility>
#include <vector>

namespace driver {

// Counts rounds without progress, not commands.
static constexpr int kMostTries = 25; // at one step; a guest takes his time to walk up
static constexpr int kHouseArtikul = 318;

static int presentStep() { return UserController::instance()->getTutorialStep(); }

// The first object of that kind for which the condition holds.
template <class Condition>
static std::string cellOf(int artikulId, Condition holds) {
    for (const auto& [id, record] : *UserController::instance()->getMapObjects()) {
        if (record->getArtikulId() == artikulId && holds(*record)) return wordsFor(record->getPosition());
    }
    // Without a match the moves still get a cell to name.
    return "32 14";
}

static std::string cellOf(int artikulId) {
    return cellOf(artikulId, [](const MapObjectDataBase&) { return true; });
}

static Moves workOnBeds(const std::string& tool, bool empty) {
    // Ripe or growing beds have their first slot taken, bare ones have it empty; the caller says
    // which kind the tool is for.
    const std::string bed =
        cellOf(TutorialManager::getFieldArtikulId(),
               [empty](const MapObjectDataBase& record) { return record.isSlotEmpty(1) == empty; });
    return {"tap-cell " + bed, "stroke " + tool + " 32 16 36 16 36 14 32 14"};
}

// The lesson keeps its bed from ripening for a day.
static std::string cellOfBedToWater() {
    engine::Point cell;
    int latest = 0;
    for (const auto& [id, record] : *UserController::instance()->getMapObjects()) {
        if (record->getArtikulId() != TutorialManager::getFieldArtikulId()) continue;
        for (const productInfo& crop : record->getProducts()) {
            // Keeps the crop with the greatest hTime of all beds. Without any above 0 the cell
            // stays at its initial value.
            if (crop.hTime <= latest) continue;
            latest = crop.hTime;
            cell = record->getPosition();
        }
    }
    return wordsFor(cell);
}

static Moves chooseSuperFriend() {
    // None while it slides away.
    const Friends* const panel = Friends::existing();
    if (!panel) return {};
    const FriendIcon* const icon =
        panel->getFriendWithUid(UserController::getSuperFriendId(), PersonalTypeFriend);
    // The icon may be missing from the panel or have no place on the screen; either way there are
    // no moves yet.
    const auto place = icon ? screen::placeOf(*icon) : std::nullopt;
    return place ? Moves{"tap " + wordsFor(*place)} : Moves();
}

// What the lessons buy heads its list, which may have been scrolled.
static Moves buy(const std::string& picture, const std::string& cell) {
    const float height = engine::Director::instance().getWindowSizeInPixels().height;
    const auto item = screen::findButton(picture);
    // The picture must be found, and above the lowest fifth, before it can be dragged to the cell.
    // At a height of 1000 its centre must lie above 200; otherwise the list is dragged from 250,
    // 250 to 250, 750 and the next round looks again.
    if (item && item->centre.y > height / 5) return {"stroke " + picture + " " + cell};
    const engine::Point inList{height / 4, height / 4};
    return {"drag " + wordsFor(inList) + " " + wordsFor(inList + engine::Point{0, height / 2}) + " 0.3"};
}

// Where only an arrow says what is wanted.
static Moves followArrow() {
    // Goes by the phase of the present step, since no phrase on the screen tells these lessons
    // apart.
    switch (TutorialManager::instance()->getPhase(presentStep())) {
    case lesson::Visit:
        return {"press btn_friends"};
    case lesson::FriendsMarket:
        return {"tap-object 158"};
    case lesson::BackHome:
        return {"press btn_back_to_home"};
    case lesson::Station:
        return {"tap-cell 12 44"};
    default:
        return {};
    }
}

static Moves nextMoves() {
    const std::string top = screen::topWindow();
    if (top == "Friends") return chooseSuperFriend();
    if (top == "FarmNameDialog") return {"type Mill Brook", "press btn_ok"};
    // After the sixth level's, the map moves on to the land that can be bought.
    if (top == "TutorialBubble" && presentStep() == lesson::SixthLevel + 1) return {"tap 5 5", "wait 4"};
    if (top == "TutorialBubble") return {"tap 5 5"};
    if (top == "TutorialDemoWindow") return {"press btn_ok"};
    if (top == "LevelUp") return {"press btn_close_window"};
    if (top == "Shop")
        return presentStep() < lesson::Mill ? buy("hen.png", "48 31") : buy("mill.png", "42 38");
    // Any other window is in the way and is closed with the back key, so the tasks below are
    // reached only on the map or with the lesson's speaker on top.
    if (top != "TutorialMan" && top != "MainMapInterface") return {"key back"};

    // The numbers are those of the tutorial's phrases, not steps, and the first phrase that is on
    // the screen decides. The table is built anew on each call, because the cells in it depend on
    // the objects now on the map.
    const std::pair<int, Moves> tasks[] = {
        {6, workOnBeds("sickle", false)},
        {7, workOnBeds("wheat", true)},
        {9, {"press btn_shop"}},
        {10, {"press btn_shop"}},
        {12, {"tap-cell 48 31", "stroke feed 48 31"}},
        {13, {"skip 60"}},
        {15, {"tap-cell 48 31", "stroke basket 48 31"}},
        {17, {"press btn_shop"}},
        {22, {"skip 60"}},
        {18, {"tap-object 51"}},
        {20, {"tap-object 51", "stroke feed " + cellOf(lesson::kMillArtikul)}},
        {38, {"hold-cell " + cellOf(kHouseArtikul) + " 1", "tap-cell 20 14"}},
        {36, {"tap-cell 44 17", "stroke axe 44 17"}},
        {40, {"carry-cloud " + cellOfBedToWater() + " 7"}},
    };
    for (const auto& [words, moves] : tasks) {
        if (screen::showsText(phrase("tutorial_phrase_" + std::to_string(words)))) return moves;
    }
    return followArrow();
}

bool isLessonRunning() { return TutorialManager::isRunning(); }

Moves movesForLesson() {
    Moves moves = nextMoves();
    // Each command gets the word in front: "press btn_ok" becomes "try press btn_ok".
    for (std::string& move : moves) move.insert(0, "try ");
    return moves;
}

void followLessons(Game& game, int step) {
    for (int tries = 0; presentStep() < step; ++tries) {
        const int before = presentStep();
        // Checked before the round starts, so 25 rounds in a row without a new step end in a
        // failure.
        if (tries == kMostTries) throw Failure("the lessons stand still at step " + std::to_string(before));
        game.wait(0.7);
        // The step is read again after the wait, as it may have been reached meanwhile; then
        // nothing more is done. Once chosen, the moves of a round are all performed, even if the
        // first of them completes the step.
        for (const std::string& move : presentStep() < step ? movesForLesson() : Moves()) perform(game, move);
        if (presentStep() > before) tries = 0;
    }
}

}
