#pragma once

// What must not be carried over, from a link to the next or into a new record of the farm. A new field has
// its line here if it waits for an answer of the server, or belongs to the farm and is set by no key of the
// record. Those of a window need none: it closes when the farm has loaded.

// Before a login: what was asked on the last link gets no answer on this one. The record tells what came of
// it.
void forgetOpenRequests();

// Before the farm is loaded anew: it comes with the rewards that were on their way, and lessons and visits go
// on from where the server is.
void forgetWhatIsUnderWay();

// Before the first record of another farm.
void forgetLastFarm();
