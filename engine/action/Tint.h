/*
 * Keeps the goals of changes whose targets are looked up at start, so the same action can be made
 * for any node. Copies take over duration and goals but not the pointer found at start. Fades and
 * the timer's action can be reversed; FadeTo itself and TintTo don't override reverse, since their
 * starting value is known only once they run.
 */
#pragma once

#include "engine/action/Action.h"
#include "engine/geometry/Color.h"

// Actions on colour, opacity and progress; a node without them is left alone.
namespace engine {

// Pointers need no more than these names; the casts in the source need the full classes.
class Colored;
class RadialTimer;

// From the present opacity.
class FadeTo : public TimedAction {
public:
    static FadeTo* create(float duration, int opacity);

    void start(Node* target) override;
    void progress(float fraction) override;
    TimedAction* clone() const override { return create(getDuration(), to_); }

protected:
    FadeTo(float duration, int opacity) : TimedAction(duration), to_(opacity) {}

private:
    // Found anew at each start and held without a reference.
    Colored* colored_ = nullptr;
    int from_ = 0;
    int to_;
};
// Doesn't begin at 0 by itself: a node at opacity 100 goes from 100 to 255.
class FadeIn : public FadeTo {
public:
    static FadeIn* create(float duration);
    // Without this override a copy would be a plain FadeTo and lose the reverse.
    TimedAction* clone() const override { return create(getDuration()); }
    TimedAction* reverse() const override;

protected:
    explicit FadeIn(float duration) : FadeTo(duration, 255) {}
};
class FadeOut : public FadeTo {
public:
    static FadeOut* create(float duration);
    TimedAction* clone() const override { return create(getDuration()); }
    // Also starts from the opacity it finds, even when the fade out was cut short.
    TimedAction* reverse() const override { return FadeIn::create(getDuration()); }

protected:
    explicit FadeOut(float duration) : FadeTo(duration, 0) {}
};

class TintTo : public TimedAction {
public:
    static TintTo* create(float duration, Color color);

    void start(Node* target) override;
    void progress(float fraction) override;
    TimedAction* clone() const override { return create(getDuration(), to_); }

protected:
    TintTo(float duration, Color color) : TimedAction(duration), to_(color) {}

private:
    Colored* colored_ = nullptr;
    Color from_;
    Color to_;
};

// The percentage of a radial timer.
class ProgressFromTo : public TimedAction {
public:
    static ProgressFromTo* create(float duration, float from, float to);

    void start(Node* target) override;
    void progress(float fraction) override;
    TimedAction* clone() const override { return create(getDuration(), from_, to_); }
    // Possible because both ends are given: 0 to 100 becomes 100 to 0.
    TimedAction* reverse() const override { return create(getDuration(), to_, from_); }

protected:
    ProgressFromTo(float duration, float from, float to) : TimedAction(duration), from_(from), to_(to) {}

private:
    RadialTimer* timer_ = nullptr;
    // Unlike the from_ of the other actions here, never overwritten by start.
    float from_;
    float to_;
};

}
