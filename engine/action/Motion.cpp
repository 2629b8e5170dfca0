/*
 * Each start notes the node's present state, and each progress works out the new state from that
 * note and the fraction, never from the last step. Rounding errors therefore don't add up, and a
 * fraction may come twice or go backwards. start must run before progress. Fractions outside 0 to
 * 1, as a swinging ease gives, carry on along the same path.
 */
#include "engine/action/Motion.h"

namespace engine {

// Exactly the end at 1.
static float between(float from, float to, float fraction) { return from * (1 - fraction) + to * fraction; }

// Not limited to the stretch between the points: from 0 to 100, a fraction of 1.1 gives 110.
static Point between(Point from, Point to, float fraction) {
    return {between(from.x, to.x, fraction), between(from.y, to.y, fraction)};
}

static void setScale(Node* node, Point scale) {
    node->setScaleX(scale.x);
    node->setScaleY(scale.y);
}

MoveBy* MoveBy::create(float duration, Point distance) {
    return autoreleased(new MoveBy(duration, distance));
}

void MoveBy::start(Node* target) {
    TimedAction::start(target);
    from_ = target->getPosition();
}

// From x = 10 with a distance of 20, half the time gives 20. Setting the position outright
// overrides what others did to it since start.
void MoveBy::progress(float fraction) { target_->setPosition(from_ + distance_ * fraction); }

MoveTo* MoveTo::create(float duration, Point position) {
    return autoreleased(new MoveTo(duration, position));
}

void MoveTo::start(Node* target) {
    TimedAction::start(target);
    from_ = target->getPosition();
}

void MoveTo::progress(float fraction) { target_->setPosition(between(from_, to_, fraction)); }

BezierTo* BezierTo::create(float duration, Point control1, Point control2, Point end) {
    return autoreleased(new BezierTo(duration, control1, control2, end));
}

void BezierTo::start(Node* target) {
    TimedAction::start(target);
    from_ = target->getPosition();
}

// Repeated halving of the way, in general at the fraction: three points on the legs, two between
// those, then one. For x values 0, 10, 10, 0 at 0.5, a, b and c are 5, 10 and 5, the next two are
// 7.5, and so is the result.
void BezierTo::progress(float fraction) {
    const Point a = between(from_, control1_, fraction);
    const Point b = between(control1_, control2_, fraction);
    const Point c = between(control2_, to_, fraction);
    target_->setPosition(between(between(a, b, fraction), between(b, c, fraction), fraction));
}

ScaleTo* ScaleTo::create(float duration, float scaleX, float scaleY) {
    return autoreleased(new ScaleTo(duration, {scaleX, scaleY}));
}

void ScaleTo::start(Node* target) {
    TimedAction::start(target);
    from_ = {target->getScaleX(), target->getScaleY()};
}

void ScaleTo::progress(float fraction) { setScale(target_, between(from_, to_, fraction)); }

ScaleBy* ScaleBy::create(float duration, float factor) { return autoreleased(new ScaleBy(duration, factor)); }

void ScaleBy::start(Node* target) {
    TimedAction::start(target);
    from_ = {target->getScaleX(), target->getScaleY()};
}

// The goal depends on the scale found at start: from 2 with factor 1.5 it is 3, and halfway 2.5.
void ScaleBy::progress(float fraction) { setScale(target_, between(from_, from_ * factor_, fraction)); }

RotateTo* RotateTo::create(float duration, float degrees) {
    return autoreleased(new RotateTo(duration, degrees));
}

void RotateTo::start(Node* target) {
    TimedAction::start(target);
    from_ = target->getRotation();
}

// Goes straight from number to number and doesn't look for the shorter turn: from 350 to 10 it
// passes 180 halfway.
void RotateTo::progress(float fraction) { target_->setRotation(between(from_, to_, fraction)); }

RotateBy* RotateBy::create(float duration, float degrees) {
    return autoreleased(new RotateBy(duration, degrees));
}

void RotateBy::start(Node* target) {
    TimedAction::start(target);
    // The axes are noted apart, since they may differ on a skewed node.
    fromX_ = target->getRotationX();
    fromY_ = target->getRotationY();
}

// Both axes gain the same angle, which keeps their difference: 10 and 30 with an angle of 90
// become 55 and 75 halfway.
void RotateBy::progress(float fraction) {
    target_->setRotationX(fromX_ + angle_ * fraction);
    target_->setRotationY(fromY_ + angle_ * fraction);
}

}
