#pragma once

namespace NQ {
class NQAmfCpp;
}

// Game and server go through some things one by one, as many of them as a table says. This brings those
// numbers, at every depth, down to what is soon done. They are known by their keys; everything else stays as
// it is.
void limitLengths(NQ::NQAmfCpp& table);
