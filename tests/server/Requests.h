#pragma once

#include "server/Value.h"

#include <vector>

// What the tests in the process and those of the real program share.

using server::Elements;
using server::Members;
using server::Value;

// The "auth" of a device, whose id is long enough whatever its name.
inline Value device(const std::string& name) {
    return Members{{"mob", Members{{"nqgsId", "secret-of-the-device-" + name}}}};
}

inline Value authRequest(const Value& credentials, const std::string& action = "", const Value& uid = {}) {
    return Members{{"auth", credentials}, {"action", action}, {"uid", uid}, {"version", "1.0.45"}};
}

// The farms that an authorisation offers.
inline std::vector<int> uidsIn(const Value& reply) {
    std::vector<int> uids;
    for (const Value& card : server::elementsOf(reply.at("users"))) uids.push_back(card.at("uid").intValue());
    return uids;
}

inline Value loginRequest(const Value& pass, const std::string& uniqid) {
    return Members{{"rc", "auth"},          {"sq", "authRequest"},   {"uniqid", uniqid},
                   {"cid", pass.at("cid")}, {"eid", pass.at("eid")}, {"key", pass.at("key")}};
}

// The first event with that code; undefined when the message has none.
inline Value eventIn(const Value& message, const std::string& code) {
    for (const Value& event : server::elementsOf(message.at("ev"))) {
        if (event.at("ec").toStr() == code) return event;
    }
    return {};
}
