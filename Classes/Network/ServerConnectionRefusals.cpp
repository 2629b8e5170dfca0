// The game acts first and tells the server afterwards. Where the two have parted, the record puts it right.
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/Network/ServerConnection.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <set>
#include <string>

using NQ::NQAmfCpp;

// A command that loading the farm sends by itself would be refused after each record.
static constexpr int kSecondsBetweenSameRefusals = 10;

// For these the game does nothing before it has the answer.
static bool waitsForAnswer(const std::string& command) {
    static const std::set<std::string> commands{"buyMarketItem", "completeTrainFriendBoxOrder",
                                                "helpFriendWithTree", "inviteFriendToFabric",
                                                "sendCollectionItems"};
    return commands.contains(command);
}

bool ServerConnection::isOpenRequest(const SendingBuffer::Request& request) {
    static const std::set<std::string> questions{"getMyInfo", "getUserInfo", "minigameStart",
                                                 "tryFortuneGame"};
    const std::string command = request->at("rc").toStr();
    return waitsForAnswer(command) || questions.contains(command);
}

void ServerConnection::checkForRefusal(const NQAmfCpp& message) {
    if (!message.isSet("refused")) return;
    const std::string command = message.at("refused").toStr();
    if (waitsForAnswer(command)) return;
    reportError("Server refused " + command);
    if (command == lastRefusal_.command && lastServerTime_ < lastRefusal_.time + kSecondsBetweenSameRefusals)
        return;
    lastRefusal_ = {command, lastServerTime_};
    askForRecord();
}

bool ServerConnection::isOvertaken(const NQAmfCpp& reply) const {
    const auto& unconfirmed = sendingBuffer_.getSendedBuffer();
    if (!reply.isSet("uniqid") || unconfirmed.empty()) return false;
    // Whatever waits beside a login leaves after it.
    if (reply.at("sq").toStr() == kLoginTag) {
        return std::ranges::any_of(
            unconfirmed, [](const auto& request) { return request->at("sq").toStr() != kLoginTag; });
    }
    return unconfirmed.back()->at("uniqid").toStr() != reply.at("uniqid").toStr();
}

void ServerConnection::askForRecord() {
    const auto asksForIt = [](const auto& request) { return request->at("rc").toStr() == "getMyInfo"; };
    if (std::ranges::any_of(sendingBuffer_.getSendedBuffer(), asksForIt)) return;
    LoadingCircle::show();
    getMyInfo();
}
