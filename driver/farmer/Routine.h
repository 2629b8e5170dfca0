#pragma once

// When the farmer plays: two hours at first, and then ten minutes five times a day. Times are seconds since
// he has got his farm.
namespace driver::farmer::routine {

int now();
// That time, if he plays then; else the beginning of his next sitting.
int firstLookFrom(int time);
// How long he has played by then.
int playedUntil(int time);

}
