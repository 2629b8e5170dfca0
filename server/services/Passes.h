#pragma once

#include "server/Value.h"

#include <set>
#include <vector>

namespace server {

class Database;

// What an authorisation gives: the right to log in to one farm. The client numbers its requests anew with
// each start, so it is by pass that they are told apart.
struct Pass {
    int id = 0;
    int uid = 0;
    std::string deviceHash;

    // Returns "cid", "eid" and "key". The farm's oldest passes lapse. Those of the portal's accounts whose
    // ids are among `means` can take it back.
    static Value issue(Database& database, int uid, const std::string& deviceHash,
                       const std::set<std::string>& means);
    // Ends those, and returns their ids. What was confirmed by them stays known.
    static std::set<int> takeBack(Database& database, const std::string& portalId);
    // The one whose "cid", "eid" and "key" the request has.
    static std::optional<Pass> shownIn(Database& database, const Value& request);
    // The one with that "cid", which is all that the device's services know of the player.
    static std::optional<Pass> ofClient(Database& database, const std::string& cid);

    // What was confirmed by those keys, which may have ended, now counts as confirmed by this pass, too.
    // False when they are not known.
    bool takeOver(Database& database, const Value& formerKeys) const;
    // False when that request was confirmed before.
    bool noteConfirmed(Database& database, const std::string& uniqid) const;
    // The confirmed requests after the last one that the client knows of, and the recent ones before it: a
    // lost reply to a poll takes confirmations out of the middle. In their order.
    std::vector<std::string> mayHaveMissed(Database& database, const std::string& lastKnown, int now) const;
};

}
