#pragma once

#include "engine/geometry/Geometry.h"

struct WishReqData;

// Ends the player's wish that waits no more: he gets the goods of a granted one, or else his coins back. They
// fly from that point. Without room for the goods he is told so there, and the wish stays.
void takeWishResult(const WishReqData& wish, engine::Point point);
