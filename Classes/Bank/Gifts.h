#pragma once

namespace NQ {
class NQAmfCpp;
}

// Lets what has come with a purchase wait until it can be shown. The event names a bonus set or a catalogue
// item; what isn't new is the player's already.
void awaitGift(const NQ::NQAmfCpp& event, bool isNew);
