/*
 * Plays the mine and the thimbles. A round in the mine goes from choosing a difficulty through
 * filling the tram to opening the chests, and can be taken up at the chests if rewards are still
 * waiting. Finds that end up before the mine are collected by a chore of their own, and no new
 * round starts until they are gone. The state lies in the game's own objects, which are asked
 * afresh at each step.
 */
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/ThimbleriggerMapObject.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Minigames/Fortune/FortuneWindow.h"
#include "Classes/Minigames/Mine/MineMapObject.h"
#include "Classes/Minigames/Mine/MinigameMine.h"
#include "Classes/Minigames/Mine/MinigameMineDescription.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "driver/Failure.h"
#include "driver/Screen.h"
#include "driver/Words.h"
#include "driver/farmer/Chores.h"
#include "driver/farmer/Hands.h"
#include "driver/farmer/Materials.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>

using engine::Point;

namespace driver::farmer {

// For all that a game can bring.
static constexpr int kRoomForFinds = 8;
// A tram is full after a minute or two.
static constexpr int kMostMoves = 1500;

// There has to be a current mine, so callers check that it is open first.
static MinigameMineDescription& mine() { return *MinigameMineDescription::current(); }

static MinigameStatus mineStatus() {
    return MinigameManager::instance()->getMinigameStatus(MinigameMineDescription::getMinigameType());
}

static bool isMineOpen() {
    return mineStatus() == MinigameStatus::Ready || mineStatus() == MinigameStatus::Cooldown;
}

static const MapObjectDataBase& mineEntrance() { return *MineMapObject::existing()->getObjectData(); }

// The one whose chests hold most of what he needs.
static int chooseDifficulty() {
    const Goods lacking = materialsLacking();
    int best = 1;
    // Below any real sum, so that the first difficulty is taken even if none of its rewards is of
    // use.
    double mostUseful = -1;
    for (int level = 1; const MinigameDifficulty* const game = mine().getDifficultyByLevel(level); ++level) {
        // Stopping here relies on difficulties being sorted by the level they need.
        if (game->levelMin > user().getLevel()) break;
        double useful = 0;
        // Weight times the sum of both counts is twice the average yield, which ranks the same as
        // the average. Weight 3 for one or two pieces gives 9 and loses to weight 5 for exactly
        // one, which gives 10.
        for (const RewardDescr& reward : game->rewards)
            if (lacking.contains(reward.resourceId))
                useful += reward.weight * (reward.minCount + reward.maxCount);
        // On a tie the easier one stays.
        if (useful <= mostUseful) continue;
        mostUseful = useful;
        best = level;
    }
    return best;
}

// A rock with score 5 and mass 5 is left alone; the score must be greater.
static bool isWorthItsWeight(const MineDrop& rock) { return rock.score > rock.mass; }

// Where he taps next: on dynamite that would hit the tram, or else below the next good rock.
static std::optional<Point> nextMove(const MinigameMine& game) {
    const engine::Rect& tram = game.getTramRect();
    const Drop* next = nullptr;
    for (const auto& drop : game.getActiveDrops()) {
        const Point place = drop->getPosition();
        // Places are measured from the middle of the screen, so half the height is its upper edge:
        // what is still above it can't be tapped yet.
        if (drop->getIsPassed() || place.y > NQDefine::height() / 2) continue;
        const bool isAboveTram = std::abs(place.x - tram.origin.x) < tram.size.width;
        // Danger goes before gain, so the search ends here even if a good rock has been found.
        // Above the tram means less than its width away to either side.
        if (drop->getData()->freezes() && isAboveTram) return place;
        // The lowest one is the next to arrive.
        if (isWorthItsWeight(*drop->getData()) && (!next || place.y < next->getPosition().y))
            next = drop.get();
    }
    if (!next) return {};
    // The rock's column, but at the tram's own height.
    return Point{next->getPosition().x, tram.origin.y};
}

static void fillTram(Hands& hands) {
    // The round is over when no minigame is open any longer. The limit keeps a round that never
    // ends from holding him forever.
    for (int moves = 0; MinigameBase::isAnyOpen(); ++moves) {
        if (moves == kMostMoves) throw Failure("he can't fill the tram");
        // Null while some other window is on top; then he waits a moment and looks again.
        const auto* const game = dynamic_cast<MinigameMine*>(WindowManager::instance()->lastStackWindow());
        if (const auto place = game ? nextMove(*game) : std::nullopt)
            hands.perform("tap " + wordsFor(screen::toPixels(*place + NQDefine::getScreenCenter())));
        else
            hands.perform("wait 0.1");
    }
}

static void openFinds(Hands& hands) {
    hands.perform("until window MinigameChests 2");
    // The number is read once, before the first press, and each chest gets one press.
    for (int chests = mine().getRewardCount(); chests > 0; --chests) hands.perform("press plate.png");
    hands.perform("press Continue");
    hands.expect([] { return mine().getRewardCount() == 0; }, "take his finds");
}

bool playInMine(Hands& hands) {
    // Open comes first, as the other questions need a current mine. Finds still lying outside must
    // be collected before he plays again.
    if (!isMineOpen() || roomIn("barn") < kRoomForFinds || mine().getDropsCount() > 0) return false;
    // Rewards left from an earlier round are opened without spending another attempt.
    if (mine().getRewardCount() == 0) {
        if (mine().getCurrentAttemptsCount() < 1) return false;
        const int difficulty = chooseDifficulty();
        hands.open(mineEntrance(), "MinigameStart");
        hands.perform("press difficulty_" + std::to_string(difficulty));
        hands.perform("until window MinigameMine 3");
        fillTram(hands);
        // An empty tram brings no chests, but the attempt has been made, so the chore counts as
        // done.
        if (mine().getRewardCount() == 0) return true;
    } else {
        hands.open(mineEntrance(), "MinigameChests");
    }
    openFinds(hands);
    return true;
}

bool collectFinds(Hands& hands) {
    const int finds = isMineOpen() ? mine().getDropsCount() : 0;
    // The first find has to fit into the barn whole.
    if (finds == 0 || mine().getDropByIndex(0).count > roomIn("barn")) return false;
    hands.tap(mineEntrance());
    // Fewer than before is enough, since a tap may collect more than one.
    hands.expect([&] { return mine().getDropsCount() < finds; }, "collect what lies before the mine");
    return true;
}

bool playThimbles(Hands& hands) {
    const ThimbleriggerMapObject* const host = MapController::instance()->getThimblerigger();
    const FortuneData& game = *FortuneData::instance();
    if (!host || host->getCurrentState() != NPCMapObject::Waiting || !game.haveSession()) return false;
    // He plays when it is free, or when a round already begun still has its prize waiting.
    if (!game.isFreeGame() && !game.getWinReward()) return false;
    hands.open(*host->getObjectData(), "FortuneWindow");
    // With a prize waiting, the round has been started and he goes straight to picking.
    if (!game.getWinReward()) hands.perform("press Play");
    hands.perform("wait 5"); // while the thimbles are shuffled
    hands.perform("tap " + wordsFor(screen::pixelsAt({0.3f, 0.2f})));
    // The prize is cleared once a thimble has been picked.
    hands.expect([&] { return !game.getWinReward(); }, "pick a thimble");
    hands.perform("wait 4");
    return true;
}

}
