#include "server/commands/Command.h"

#include "server/Log.h"

#include <algorithm>

namespace server {

// Seconds by which the client's clock may be ahead.
static constexpr int kClockAllowance = 2;
// Seconds for which it may go on showing a wait that is over.
static constexpr int kLateSpeedUp = 5;

// A request may have been on its way for as long as the client tries to reconnect. But nobody can win time by
// that: he has not acted before he did what came first.
static int timeOf(const Value& request, const Farm& farm, const Tables& tables, int now) {
    if (!request.isSet("sendServerTime")) return now;
    const int earliest = std::max(now - tables.setting("unconfirmedMessageRestartTime"),
                                  farm.notes().at("lastActionAt").intValue());
    return std::clamp(request.at("sendServerTime").intValue(), std::min(earliest, now),
                      now + kClockAllowance);
}

Command::Command(Transaction& openTransaction, int uid, const Value& playersRequest)
    : transaction(openTransaction), tables(transaction.tables), farm(transaction.farm(uid)),
      request(playersRequest), time(timeOf(request, farm, tables, transaction.now)) {}

int Command::count(const char* key) const {
    require(number(key) >= 1, "a count below 1");
    return number(key);
}

Farm& Command::otherFarm(const char* key) const {
    require(number(key) != farm.uid(), "his own farm");
    return transaction.farm(number(key));
}

bool Command::hasCome(int moment) const {
    return moment <= std::min(time, transaction.now) + kClockAllowance;
}

bool Command::awaits(int moment) const { return moment > time - kLateSpeedUp; }

void Command::forEachObject(void (*handler)(Command&, FarmObject, int slot)) {
    constexpr std::size_t mostInOneStroke = 1000;
    const auto entries = elementsOf(request.at("objects"));
    require(entries.size() <= mostInOneStroke, "too many objects");
    for (const Value& entry : entries) {
        try {
            handler(*this, farm.object(entry.at("id").intValue()), entry.at("slot").intValue());
        } catch (const Refusal& refusal) {
            noteRefusal(refusal);
        }
    }
}

void Command::noteRefusal(const Refusal& refusal) {
    const std::string name = request.at("rc").toStr();
    log("farm " + keyOf(farm.uid()) + ": " + forLog(name) + " refused: " + refusal.what());
    reply["refused"] = name;
}

}
