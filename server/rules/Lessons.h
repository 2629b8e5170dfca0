#pragma once

#include "server/Value.h"

// What the tutorial needs. The client reaches a level after the server, when its stars have landed, and a
// lesson would miss whatever came before that.
namespace server {

class Farm;
class Tables;
class Transaction;

// Gives and tells the experience that is missing.
void reachNextLevel(Transaction& transaction, Farm& farm);

// At once, unless the level has a lesson: then when the client has come to its first step.
void tellLevelUp(const Tables& tables, Farm& farm, Value event);
void answerTutorialStep(Transaction& transaction, Farm& farm);
// A chore: what was held back goes out all the same.
void stopWaitingForLesson(Transaction& transaction, Farm& farm);
// At a login. The client finds his new level in the record, and so must find its lesson there.
void enterMissedLesson(Transaction& transaction, Farm& farm);

}
