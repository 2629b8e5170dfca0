#pragma once

#include "engine/action/Action.h"

// Actions that move, turn, scale and bend their node through its virtual setters.
namespace engine {

class MoveBy : public TimedAction {
public:
    static MoveBy* create(float duration, Point distance);
};

class MoveTo : public TimedAction {
public:
    static MoveTo* create(float duration, Point position);
};

// Along the curve from the present position over two control points to the end.
class BezierTo : public TimedAction {
public:
    static BezierTo* create(float duration, Point control1, Point control2, Point end);
};

class ScaleTo : public TimedAction {
public:
    static ScaleTo* create(float duration, float scale);
    static ScaleTo* create(float duration, float scaleX, float scaleY);
};

class ScaleBy : public TimedAction {
public:
    static ScaleBy* create(float duration, float factor);
};

class RotateTo : public TimedAction {
public:
    static RotateTo* create(float duration, float degrees);
};

class RotateBy : public TimedAction {
public:
    static RotateBy* create(float duration, float degrees);
};

}
