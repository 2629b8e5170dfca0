/*
 * Plays the farm in a loop: clear the view, then report a level that has been gained, or do the
 * first chore that is due, or let time pass. Chores say whether they found something to do and
 * throw when the screen doesn't obey; such mishaps are counted for each chore and forgiven up to a
 * limit. Between chores the change in coins is booked to an account, and the ledger is handed to
 * the diary with every new level. The loop ends at the level asked for, or with an exception.
 */
#include "driver/farmer/Farmer.h"

#include "Classes/UserController/User.h"
#include "driver/Commands.h"
#include "driver/Failure.h"
#include "driver/Farm.h"
#include "driver/Game.h"
#include "driver/WayHome.h"
#include "driver/farmer/Chores.h"
#include "driver/farmer/Diary.h"
#include "driver/farmer/Hands.h"
#include "driver/farmer/Ledger.h"
#include "driver/farmer/Routine.h"

#include <chrono>
#include <map>
#include <string>
#include <utility>

namespace driver::farmer {

using Chore = bool (*)(Hands&);

namespace {
// A chore and the account to which the coins go that it brings or costs. Duties that name no
// account are booked as other income.
struct Duty {
    Chore chore;
    Account account = Account::OtherIncome;
};
}

// The first that is due is done. Seed goes into the ground before anybody else can have it.
static constexpr Duty kDuties[]{{enlargeStorage, Account::Upgrades},
                                {sowBeds},
                                {harvestBeds},
                                {takePay, Account::Orders},
                                {fillOrder},
                                {dismissOrder},
                                {answerGuest, Account::Guests},
                                {loadTrain, Account::Trains},
                                {collectFromYard},
                                {collectFromFactory},
                                {tendTree},
                                {feedAnimals},
                                {produce},
                                {takeWish, Account::Goods},
                                {grantWish},
                                {emptyTill, Account::Stall},
                                {sellSurplus, Account::Stall},
                                {buyBuilding, Account::Buildings},
                                {buyAnimal, Account::Animals},
                                {buyPlant, Account::Plants},
                                {lengthenQueue, Account::Upgrades},
                                {buyLand, Account::Land},
                                {clearGround},
                                {makeRoom},
                                {upgradeHouse, Account::Upgrades},
                                {addStar, Account::Upgrades},
                                {repairStation, Account::Buildings},
                                {openMine, Account::Buildings},
                                {takeDailyBonus},
                                {openChest},
                                {takeAwards},
                                {playThimbles},
                                {collectFinds},
                                {playInMine},
                                {makeFriend},
                                {makeWish, Account::Goods}};

// A window, the night or a cloud may come between his fingers and the farm, but not so often in a row.
static constexpr int kMishapsBeforePause = 2;
// With the tenth failure in a row the play ends.
static constexpr int kMostMishaps = 10;
// To the server, a player whose time leaps further has been away, and has missed his luck.
static constexpr std::chrono::seconds kLongestLeap(9);
// Three leaps of nine seconds make 27 seconds of game time for a pause by day.
static constexpr int kLeapsAPause = 3;
// A wait that runs out isn't an error here: play goes on with whatever has landed.
static constexpr double kLongestFlightSeconds = 20;
// Without any experience.
static constexpr int kStuckSeconds = 24 * 3600;

namespace {

// One run of the game. Its level and coins are those last dealt with, and lag behind the user's
// until the loop has caught up.
class Farmer {
public:
    explicit Farmer(Game& game) : game_(game), hands_(game) {}

    void playUntil(int level);

private:
    bool doChore();
    void book(Account account);
    void noteProgress();
    void agree();
    void pause();

    Game& game_;
    Hands hands_;
    // Failures since the chore last succeeded. A chore that merely isn't due keeps its count.
    std::map<Chore, int> mishaps_;
    int level_ = user().getLevel();
    int exp_ = user().getExp();
    int coins_ = user().getMoneyGold();
    Ledger ledger_;
    int lastGain_ = routine::now();
};

}

void Farmer::playUntil(int level) {
    diary::printHeading();
    while (level_ < level) {
        clearView(game_);
        // Levels gained together are reported one by one: from 5 to 7 he prints a row for 6 and,
        // after another turn of the loop, one for 7. The first takes the ledger with it and leaves
        // an empty one behind.
        if (user().getLevel() > level_) {
            agree();
            diary::printLevel(++level_, std::exchange(ledger_, {}));
        } else if (!doChore()) {
            noteProgress();
            pause();
        }
    }
}

// False when none is due.
bool Farmer::doChore() {
    // Whatever arrived since the last booking is cleared away first, so that the chore's account
    // gets no more than the chore's own change.
    book(Account::OtherIncome);
    for (const auto& [chore, account] : kDuties) {
        try {
            if (!chore(hands_)) continue;
            mishaps_.erase(chore);
            book(account);
        } catch (const Fault&) {
            // A Fault ends the play at once and is never counted as a mishap.
            throw;
        } catch (const Failure&) {
            // The first two failures cost a second's wait, the third to the ninth a pause as well,
            // and the tenth is passed on to the caller.
            const int mishaps = ++mishaps_[chore];
            if (mishaps == kMostMishaps) throw;
            // A chore may fail in the middle of a drag, and the next one must start with the
            // finger up.
            if (game_.isFingerDown()) game_.lift();
            game_.wait(1);
            if (mishaps > kMishapsBeforePause) pause();
        }
        // A failed attempt counts as something done, so the loop clears the view before it tries
        // again, beginning once more with the first duty.
        return true;
    }
    return false;
}

// What has come and gone since he last did so. Pay is in the air for a moment.
void Farmer::book(Account account) {
    // This relies on the order of Account: those declared before OtherIncome wait for flying
    // rewards, the rest are booked at once.
    if (account < Account::OtherIncome) {
        game_.waitUntil([] { return !farm::areRewardsFlying(); }, kLongestFlightSeconds);
        game_.wait(0.1);
    }
    // With 500 coins at the last booking and 380 now, -120 is booked. The new sum is then
    // remembered, so that nothing is booked twice.
    ledger_.book(account, user().getMoneyGold() - coins_);
    coins_ = user().getMoneyGold();
}

void Farmer::noteProgress() {
    if (std::exchange(exp_, user().getExp()) != exp_) lastGain_ = routine::now();
    if (routine::now() - lastGain_ > kStuckSeconds)
        throw Failure("he has been stuck for a day at level " + std::to_string(level_) + ": " +
                      diary::hardships());
}

// Stars that are in the air may bring a level, whose gifts he has only when he has closed its window.
void Farmer::agree() {
    // Starting from 0 makes the body run at least once for any real level. If the rewards lift him
    // from 6 to 7 meanwhile, it runs again and ends when a round brings no further level.
    for (int level = 0; level != user().getLevel();) {
        level = user().getLevel();
        game_.waitUntil([] { return !farm::areRewardsFlying(); }, kLongestFlightSeconds);
        game_.wait(1);
        clearView(game_);
    }
    perform(game_, "agree");
}

void Farmer::pause() {
    // Zero means that he is looking at the farm now; anything else is the time in seconds until he
    // next does.
    const int absence = routine::firstLookFrom(routine::now()) - routine::now();
    if (absence == 0) {
        for (int leap = 0; leap < kLeapsAPause; ++leap) game_.skip(kLongestLeap);
        return game_.wait(0.5);
    }
    // Everything is settled before he leaves. The long absence is then skipped in one leap,
    // between going to the background and coming back, unlike the short leaps of a player who
    // stays.
    agree();
    game_.toBackground();
    game_.skip(std::chrono::seconds(absence));
    game_.toForeground();
    game_.wait(1);
}

}

void driver::farmUntil(Game& game, int level) {
    // The view is cleared before the farmer is made, because he notes his starting level and coins
    // as he is created.
    clearView(game);
    farmer::Farmer(game).playUntil(level);
}
