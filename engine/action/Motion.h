/*
 * Holds the goal or the change of each motion from creation on, while the from fields are filled
 * by start. clone passes on only duration and goal, so a copy sets out from wherever its own start
 * finds the node. The relative motions can be reversed by turning their change round. The absolute
 * ones don't override reverse, as their starting point is unknown until they run.
 */
#pragma once

#include "engine/action/Action.h"

// Actions that move, turn, scale and bend their node through its virtual setters.
namespace engine {

class MoveBy : public TimedAction {
public:
    static MoveBy* create(float duration, Point distance);

    void start(Node* target) override;
    void progress(float fraction) override;
    TimedAction* clone() const override { return create(getDuration(), distance_); }
    // Leads back by the same distance from where the node then stands, which is the old place only
    // if nothing else moved it.
    TimedAction* reverse() const override { return create(getDuration(), -distance_); }

protected:
    MoveBy(float duration, Point distance) : TimedAction(duration), distance_(distance) {}

private:
    Point distance_;
    // Overwritten at each start, so one action can run again from a new place.
    Point from_;
};

// Ends at the given position wherever the node began.
class MoveTo : public TimedAction {
public:
    static MoveTo* create(float duration, Point position);

    void start(Node* target) override;
    void progress(float fraction) override;
    TimedAction* clone() const override { return create(getDuration(), to_); }

protected:
    MoveTo(float duration, Point position) : TimedAction(duration), to_(position) {}

private:
    Point from_;
    Point to_;
};

// Along the curve from the present position over two control points to the end.
class BezierTo : public TimedAction {
public:
    // The control points are positions like the end, not offsets from the start.
    static BezierTo* create(float duration, Point control1, Point control2, Point end);

    void start(Node* target) override;
    void progress(float fraction) override;
    TimedAction* clone() const override { return create(getDuration(), control1_, control2_, to_); }

protected:
    BezierTo(float duration, Point control1, Point control2, Point end)
        : TimedAction(duration), control1_(control1), control2_(control2), to_(end) {}

private:
    Point from_;
    Point control1_;
    Point control2_;
    Point to_;
};

// Scales each axis on its own from its present value to a fixed one.
class ScaleTo : public TimedAction {
public:
    static ScaleTo* create(float duration, float scale) { return create(duration, scale, scale); }
    static ScaleTo* create(float duration, float scaleX, float scaleY);

    void start(Node* target) override;
    void progress(float fraction) override;
    TimedAction* clone() const override { return create(getDuration(), to_.x, to_.y); }

protected:
    ScaleTo(float duration, Point scale) : TimedAction(duration), to_(scale) {}

private:
    Point from_;
    Point to_;
};

// Multiplies the scale found at start, so both axes keep their proportion.
class ScaleBy : public TimedAction {
public:
    static ScaleBy* create(float duration, float factor);

    void start(Node* target) override;
    void progress(float fraction) override;
    TimedAction* clone() const override { return create(getDuration(), factor_); }
    // Factor 4 is undone by 0.25. The factor must not be 0, which has no inverse.
    TimedAction* reverse() const override { return create(getDuration(), 1 / factor_); }

protected:
    ScaleBy(float duration, float factor) : TimedAction(duration), factor_(factor) {}

private:
    // Applies to both axes; 1 changes nothing.
    float factor_;
    Point from_;
};

// Notes one angle for the node, where RotateBy notes one for each axis.
class RotateTo : public TimedAction {
public:
    static RotateTo* create(float duration, float degrees);

    void start(Node* target) override;
    void progress(float fraction) override;
    TimedAction* clone() const override { return create(getDuration(), to_); }

protected:
    RotateTo(float duration, float degrees) : TimedAction(duration), to_(degrees) {}

private:
    float from_ = 0;
    float to_;
};

// Turns on from the present angles. An angle above 360 gives more than one full turn, as nothing
// here wraps it.
class RotateBy : public TimedAction {
public:
    static RotateBy* create(float duration, float degrees);

    void start(Node* target) override;
    void progress(float fraction) override;
    TimedAction* clone() const override { return create(getDuration(), angle_); }
    // The opposite angle, counted from the rotation at the time the reverse starts.
    TimedAction* reverse() const override { return create(getDuration(), -angle_); }

protected:
    RotateBy(float duration, float degrees) : TimedAction(duration), angle_(degrees) {}

private:
    float angle_;
    float fromX_ = 0;
    float fromY_ = 0;
};

}
