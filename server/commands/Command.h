#pragma once

#include "server/rules/Refusal.h"
#include "server/storage/Transaction.h"

namespace server {

// A player's request, and all that its handler works with.
class Command {
public:
    Command(Transaction& openTransaction, int uid, const Value& playersRequest);

    Transaction& transaction;
    const Tables& tables;
    Farm& farm;
    const Value& request;
    // When the player acted by his own clock, as far as that can be believed. Counting from here, both sides
    // come to the same times.
    const int time;
    // What goes back with the confirmation.
    Value reply = Members();

    int number(const char* key) const { return request.at(key).intValue(); }
    int count(const char* key) const;       // refuses one below 1
    Farm& otherFarm(const char* key) const; // refuses the player's own
    // Whether the player's clock can have reached that time when he acted, by his own word.
    bool hasCome(int moment) const;
    // Whether he can still have been waiting for that time: the client takes the price of a speed-up even
    // when the wait has just ended by itself.
    bool awaits(int moment) const;

    // For "objects", into which the client merges actions of one kind: each stands or falls by itself, so
    // the handler must not change anything before its last check.
    void forEachObject(void (*handler)(Command&, FarmObject, int slot));

    // In the log, and in the reply: the client has acted already, and asks for its record again.
    void noteRefusal(const Refusal& refusal);
};

// Runs the request's handler and returns the reply. A refusal undoes what the transaction did to farms.
Value perform(Transaction& transaction, int uid, const Value& request);

}
