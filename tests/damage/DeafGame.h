#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "tests/damage/Story.h"
#include "tests/support/FakeClock.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GlScreen.h"
#include "tests/support/TestFolders.h"

#include <string>

// The real game with its pictures and tables, waiting for its login. It has no network, and hears only what
// it is told. One in a process; it has no busy thread, so the process can fork.
class DeafGame {
public:
    DeafGame();

    // As a start does with the farm of the last run, before the server answers.
    void showCachedFarm(const NQ::NQAmfCpp& record);
    // As from the server. A farm in it is built.
    void tell(const NQ::NQAmfCpp& message);
    // Taps what shows that key or event ("userInfo.orders.*.money"), and the buttons of the windows that
    // open.
    void use(const std::string& damageName, const Downloads& downloads);

private:
    const TestFolders folders_;
    const FakeJava java_;
    const GlScreen screen_;
    FakeClock clock_;
};
