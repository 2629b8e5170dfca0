#pragma once

#include "engine/action/Action.h"
#include "engine/geometry/Color.h"

// Actions on colour, opacity and progress; a node without them is left alone.
namespace engine {

// From the present opacity.
class FadeTo : public TimedAction {
public:
    static FadeTo* create(float duration, int opacity);
};
class FadeIn : public FadeTo {
public:
    static FadeIn* create(float duration);
};
class FadeOut : public FadeTo {
public:
    static FadeOut* create(float duration);
};

class TintTo : public TimedAction {
public:
    static TintTo* create(float duration, Color color);
};

// The percentage of a radial timer.
class ProgressFromTo : public TimedAction {
public:
    static ProgressFromTo* create(float duration, float from, float to);
};

}
