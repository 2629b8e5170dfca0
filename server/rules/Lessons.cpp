/*
 * Holds back the message of a new level when that level has a lesson. The message waits in the
 * farm's notes with the step it belongs to and a deadline. It goes out when the tutorial reaches
 * that step, when the deadline passes or at a login, whichever comes first, and also when another
 * level follows.
 */
#include "server/rules/Lessons.h"

#include "Classes/Tutorial/Lessons.h"
#include "server/rules/Guests.h"
#include "server/storage/Transaction.h"

#include <utility>

namespace server {

static constexpr int kLongestWait = 30; // seconds
// {"event", "step", "until"}
static constexpr const char* kHeld = "heldLevelUp";

static int stepOf(const Farm& farm) { return farm.record.at("tutorialStep").intValue(); }

static bool holdsLevelUp(const Farm& farm) { return farm.notes().isSet(kHeld); }

static int awaitedStep(const Farm& farm) { return farm.notes().at(kHeld).at("step").intValue(); }

static void tellHeldLevelUp(Farm& farm) {
    farm.tell("levelUp", farm.notes().at(kHeld).at("event"));
    farm.notes().unset(kHeld);
}

static void beginLesson(Transaction& transaction, Farm& farm) {
    // Must be read first, as telling the message removes the note that holds the step.
    const bool needsGuest = awaitedStep(farm) == lesson::Guest;
    tellHeldLevelUp(farm);
    if (needsGuest) sendGuest(transaction, farm, lesson::kGuestId);
}

void reachNextLevel(Transaction& transaction, Farm& farm) {
    if (farm.level() == transaction.tables.highestLevel()) return;
    // The gap to the next level's threshold: with 100 needed and 80 gained, 20 are given.
    const int missing = transaction.tables.expForLevel(farm.level() + 1) - farm.exp();
    farm.tell("expChange", Members{{"val", missing}});
    farm.gainExp(missing);
}

void tellLevelUp(const Tables& tables, Farm& farm, Value event) {
    // There is room for one held message only, so an earlier one goes out now, which also keeps
    // the levels in order.
    if (holdsLevelUp(farm)) tellHeldLevelUp(farm);
    const int step =
        lesson::firstStepAtLevel(farm.level(), tables["courierSettings"].at("levelMin").intValue(),
                                 tables["trainSettings"].at("levelMin").intValue());
    // Step 0 means that the level has no lesson. With a negative tutorial step nothing is held
    // back either.
    if (step == 0 || stepOf(farm) < 0) return farm.tell("levelUp", std::move(event));
    const int until = farm.now() + kLongestWait;
    farm.notes()[kHeld] = Members{{"event", std::move(event)}, {"step", step}, {"until", until}};
    farm.wakeAt(until);
}

void answerTutorialStep(Transaction& transaction, Farm& farm) {
    if (stepOf(farm) == lesson::kSecondLevelStep && farm.level() == 1) reachNextLevel(transaction, farm);
    if (holdsLevelUp(farm) && stepOf(farm) == awaitedStep(farm)) beginLesson(transaction, farm);
}

void stopWaitingForLesson(Transaction& transaction, Farm& farm) {
    if (!holdsLevelUp(farm)) return;
    const int until = farm.notes().at(kHeld).at("until").intValue();
    until <= transaction.now ? beginLesson(transaction, farm) : farm.wakeAt(until);
}

void enterMissedLesson(Transaction& transaction, Farm& farm) {
    if (!holdsLevelUp(farm)) return;
    // The record is moved to the lesson's first step, whatever step he had reached before.
    farm.record["tutorialStep"] = awaitedStep(farm);
    beginLesson(transaction, farm);
}

}
