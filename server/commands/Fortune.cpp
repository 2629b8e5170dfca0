/*
 * Runs the thimblerigger's game: a try draws one of the rewards on offer, and claiming it pays it
 * out and deals new ones. The state is in the farm's "fortune" record, whose "session" the
 * handlers reach through sessionOf, which also prolongs the visit. The session's "reward" sets the
 * order: it must be empty for a try or for new rewards, and filled for a claim.
 */
#include "server/commands/Handlers.h"

#include "server/commands/Command.h"
#include "server/rules/Fortune.h"

#include <algorithm>
#include <cstdint>

namespace server {

// He doesn't walk out on one who is playing.
static constexpr int kSecondsAfterLastMove = 300;

static Value& sessionOf(Command& command) {
    require(command.farm.record.isSet("fortune"), "the thimblerigger is not here");
    Value& visit = command.farm.record["fortune"];
    // Never shortens the visit: with an end at 1000, a move at 600 changes nothing, and one at 800
    // moves it to 1100.
    visit["till"] = std::max(visit.at("till").intValue(), command.transaction.now + kSecondsAfterLastMove);
    return visit["session"];
}

// Uses a bonus try first, then the free one, and takes money last. With a price of 10 and a step
// of 5, the third paid try costs 20.
static void bookTry(Command& command, Value& session) {
    const Value& settings = command.tables["fortuneSettings"];
    if (session.at("bonusTry").intValue() > 0) {
        session["bonusTry"] = 0;
    } else if (command.time >= session.at("freeTryCD").intValue()) {
        session["freeTryCD"] = command.time + settings.at("freeTryCD").intValue();
    } else {
        Money price = moneyOf(settings, "tryPrice");
        price.amount +=
            std::int64_t{settings.at("tryPriceStep").intValue()} * session.at("paidTry").intValue();
        command.farm.pay(price);
        increase(session["paidTry"], 1);
    }
}

void tryFortuneGame(Command& command) {
    Value& session = sessionOf(command);
    require(!session.isSet("reward"), "a reward waits to be taken");
    bookTry(command, session);
    const Value& rewards = command.farm.record.at("fortune").at("rewards");
    // The rewards are named from "1" up to their number, so the number drawn is a name.
    session["reward"] = rewards.at(keyOf(command.transaction.chance.between(1, rewards.size())));
    command.reply["data"] = Members{{"reward", session.at("reward")}};
}

void claimFortuneReward(Command& command) {
    require(sessionOf(command).isSet("reward"), "nothing was won");
    payFortuneReward(command.farm);
    const bool isSuperGame = sessionOf(command).at("isSuperGame").intValue() > 0;
    command.farm.tell(isSuperGame ? "newFortuneSuperGame" : "newFortuneRewards",
                      Members{{"rewards", dealFortuneRewards(command.transaction, command.farm)}});
}

void buyNewFortuneRewards(Command& command) {
    require(!sessionOf(command).isSet("reward"), "a reward waits to be taken");
    command.farm.pay(moneyOf(command.tables["fortuneSettings"], "newRewardsPrice"));
    command.farm.tell("newFortuneRewards",
                      Members{{"rewards", dealFortuneRewards(command.transaction, command.farm)}});
}

}
