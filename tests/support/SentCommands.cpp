/*
 * Empties the connection's sending buffer and writes each request as its "rc" value followed by
 * its parameters, in the order in which the request holds them.
 */
#include "tests/support/SentCommands.h"

#include "Classes/Network/ServerConnection.h"

#include <set>

static bool isParameter(const std::string& key) {
    // Keys that go with the request and are not parameters, so they stay out of the text.
    static const std::set<std::string> envelope{"rc", "sq", "uniqid", "sendServerTime"};
    return !envelope.contains(key);
}

std::vector<std::string> takeSentCommands() {
    std::vector<std::string> commands;
    while (const SendingBuffer::Request request =
               ServerConnection::instance()->getSendingBuffer().takeForSend()) {
        std::string& command = commands.emplace_back(request->at("rc").toStr());
        for (const auto& [key, value] : *request) {
            if (isParameter(key)) command += " " + key + "=" + std::to_string(value.intValue());
        }
    }
    return commands;
}
