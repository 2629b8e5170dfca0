#pragma once

#include "server/Value.h"

namespace server {

class World;

// The profiles of the farms that are asked for by uid, or by their owners' ids in the networks.
Value friendsInfo(World& world, const Value& request);

// A wall post or a private message. There is no network to take it to: only the time of a post is kept.
Value publish(World& world, const Value& request);

// From the made-up network "fb": the sender's access token and the ids of those he invites, between blanks.
void deliverInvitation(World& world, const std::string& invitation);

}
