#pragma once

namespace NQ {
class NQAmfCpp;
}

// The game counts in 32 bits, and adds and multiplies what the server tells it. This brings the times,
// amounts and counts of a message, at every depth, within limits that no farm reaches and that leave room for
// that. They are known by their keys; everything else stays as it is.
void limitNumbers(NQ::NQAmfCpp& message);
