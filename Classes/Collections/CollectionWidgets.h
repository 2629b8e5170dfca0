#pragma once

#include "Classes/UserController/CollectionRecords.h"
#include "EngineExtensions/Layout/Widgets.h"

#include <source_location>
#include <string>

class FriendIcon;
class GameBonus;
class Money;

// What the windows of the collections share.

// That slot of the farm on screen; a free one when a new login has left fewer slots.
CollectionRequestSlot requestSlotAt(int index);
int heldCountOf(int itemId);

// Whether its flying picture credits it on arrival.
bool isCreditedByDrop(const GameBonus& reward);
// Gives it to the player, and lets it fly from that point of the screen.
void handOut(const GameBonus& reward, engine::Point from);

// From the group "Collections". It shows nothing for an unknown item.
engine::Sprite* makeItemPicture(Borrowed<Batch> batch, int itemId, float scale);
// A price and what it is for. The picture is a brilliant, whatever the currency.
std::string pricedCaption(const Money& price, const std::string& caption);
// Framed, over his name. Null, and reported for the caller, when nobody has that uid.
FriendIcon* makeNamedAvatar(int uid, Borrowed<Batch> batch, float scale, float nameWidth,
                            const std::source_location& caller = std::source_location::current());
