#include "engine/node/Node.h"

#include "engine/base/Living.h"
#include "engine/graphics/ShaderProgram.h"
#include "engine/input/Touch.h"
#include "engine/node/NodeRunner.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

static float radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

// The children of this moment, for walks during which the tree may change.
static std::vector<Ref<Node>> snapshot(const Array<Node>& children) {
    return {children.begin(), children.end()};
}

Node* Node::create() { return autoreleased(new Node); }

Node::Node() { living::add(this); }

Node::~Node() {
    living::remove(this);
    runner_.reset();
    for (const Ref<Node>& child : children_) child->setParent(nullptr);
}

bool Node::init() { return true; }

// --- Tree ---

void Node::addChild(Node* child) {
    if (child) addChild(child, child->zOrder_);
}

void Node::addChild(Node* child, int zOrder) {
    if (child) addChild(child, zOrder, child->tag_);
}

void Node::addChild(Node* child, int zOrder, int tag) {
    if (!child || child == this) return;
    const Ref<Node> hold(this);
    const Ref<Node> holdChild(child);
    child->removeFromParent(false);
    // Its old parent keeps it, or its way out led to yet another one.
    if (child->parent_) return;
    child->zOrder_ = zOrder;
    child->tag_ = tag;
    insertSorted(child);
    child->setParent(this);
    if (inScene_) child->onEnterScene();
}

void Node::setParent(Node* parent) {
    parent_ = parent;
    worldTransformChanged();
    parentChanged();
}

// Behind all that have the same z order or a smaller one.
void Node::insertSorted(Node* child) {
    const auto place = std::upper_bound(children_.begin(), children_.end(), child->zOrder_,
                                        [](int z, const Ref<Node>& other) { return z < other->zOrder_; });
    children_.insert(child, static_cast<int>(place - children_.begin()));
    ++childrenVersion_;
    childrenChanged();
}

void Node::detach(Node* child, bool cleanup) {
    const Ref<Node> hold(child);
    if (child->inScene_) child->onExitScene();
    if (cleanup) child->cleanup();
    if (child->parent_ != this) return;
    children_.removeAt(children_.last() == child ? children_.count() - 1 : children_.indexOf(child));
    ++childrenVersion_;
    childrenChanged();
    child->setParent(nullptr);
}

void Node::removeChild(Node* child, bool cleanup) {
    if (child && child->parent_ == this) detach(child, cleanup);
}

void Node::removeChildByTag(int tag, bool cleanup) { removeChild(getChildByTag(tag), cleanup); }

void Node::removeAllChildrenWithCleanup(bool cleanup) {
    const Ref<Node> hold(this);
    while (Node* const child = children_.last()) detach(child, cleanup);
}

void Node::removeFromParent(bool cleanup) {
    if (parent_) parent_->removeChild(this, cleanup);
}

Node* Node::getChildByTag(int tag) {
    for (const Ref<Node>& child : children_)
        if (child->tag_ == tag) return child.get();
    return nullptr;
}

void Node::setZOrder(int zOrder) {
    if (zOrder == zOrder_) return;
    zOrder_ = zOrder;
    if (parent_) parent_->sortAgain(this);
}

void Node::reorderChild(Node* child, int zOrder) {
    if (!child || child->parent_ != this) return;
    child->setZOrder(zOrder);
    sortAgain(child);
}

void Node::sortAgain(Node* child) {
    const Ref<Node> hold(child);
    children_.remove(child);
    insertSorted(child);
}

// --- Place, size and shape ---

void Node::placeChanged() {
    worldTransformChanged();
    transformChanged();
}

void Node::worldTransformChanged() {
    if (worldDirty_) return;
    worldDirty_ = true;
    for (const Ref<Node>& child : children_) child->worldTransformChanged();
}

void Node::setPosition(Point position) {
    position_ = position;
    placeChanged();
}

void Node::setContentSize(Size size) {
    contentSize_ = size;
    anchorInPoints_ = {anchor_.x * size.width, anchor_.y * size.height};
    placeChanged();
}

void Node::setAnchorPoint(Point anchor) {
    anchor_ = anchor;
    anchorInPoints_ = {anchor.x * contentSize_.width, anchor.y * contentSize_.height};
    placeChanged();
}

void Node::setAnchorPointInPoints(Point anchor) {
    anchorInPoints_ = anchor;
    placeChanged();
}

void Node::setPlacedByOrigin(bool on) {
    placedByOrigin_ = on;
    placeChanged();
}

void Node::setScale(float scale) {
    scaleX_ = scaleY_ = scale;
    placeChanged();
}

void Node::setScaleX(float scale) {
    scaleX_ = scale;
    placeChanged();
}

void Node::setScaleY(float scale) {
    scaleY_ = scale;
    placeChanged();
}

void Node::setRotation(float degrees) {
    rotationX_ = rotationY_ = degrees;
    placeChanged();
}

void Node::setRotationX(float degrees) {
    rotationX_ = degrees;
    placeChanged();
}

void Node::setRotationY(float degrees) {
    rotationY_ = degrees;
    placeChanged();
}

void Node::setSkewX(float degrees) {
    skewX_ = degrees;
    placeChanged();
}

void Node::setSkewY(float degrees) {
    skewY_ = degrees;
    placeChanged();
}

void Node::setVisible(bool visible) { visible_ = visible; }

const Affine& Node::getLocalTransform() const {
    if (!localDirty_) return local_;
    localDirty_ = false;
    local_ = {scaleX_, 0, 0, scaleY_, position_.x, position_.y};
    if (rotationX_ != 0 || rotationY_ != 0) {
        const float x = radians(rotationX_);
        const float y = radians(rotationY_);
        local_.a = scaleX_ * std::cos(y);
        local_.b = -scaleX_ * std::sin(y);
        local_.c = scaleY_ * std::sin(x);
        local_.d = scaleY_ * std::cos(x);
    }
    if (skewX_ != 0 || skewY_ != 0)
        local_ = local_ * Affine{1, std::tan(radians(skewY_)), std::tan(radians(skewX_)), 1, 0, 0};
    // The anchor point stays where it is, whatever the shape.
    const Point anchor = anchorInPoints_;
    local_.tx -= local_.a * anchor.x + local_.c * anchor.y;
    local_.ty -= local_.b * anchor.x + local_.d * anchor.y;
    if (placedByOrigin_) {
        local_.tx += anchor.x;
        local_.ty += anchor.y;
    }
    return local_;
}

const Affine& Node::getWorldTransform() const {
    if (!worldDirty_) return world_;
    world_ = parent_ ? parent_->getWorldTransform() * getLocalTransform() : getLocalTransform();
    worldDirty_ = false;
    return world_;
}

Rect Node::getBoundingBox() const { return getLocalTransform().apply(Rect({}, contentSize_)); }

Point Node::anchoredToWorld(Point fromAnchor) const { return toWorld(fromAnchor + anchorInPoints_); }

Point Node::toLocalFromAnchor(Point world) const { return toLocal(world) - anchorInPoints_; }

Point Node::touchToLocal(const Touch* touch) const { return toLocal(touch->getLocation()); }

// --- Scene and drawing ---

void Node::onEnterScene() {
    inScene_ = true;
    if (runner_) runner_->wake();
    if (children_.empty()) return;
    for (const Ref<Node>& child : snapshot(children_))
        if (inScene_ && child->parent_ == this && !child->inScene_) child->onEnterScene();
}

void Node::onExitScene() {
    inScene_ = false;
    if (children_.empty()) return;
    for (const Ref<Node>& child : snapshot(children_))
        if (!inScene_ && child->parent_ == this && child->inScene_) child->onExitScene();
}

void Node::drawBranch() {
    if (children_.empty()) return draw();
    static unsigned passes = 0;
    const unsigned pass = ++passes;
    bool drawn = false;
    for (int i = 0; i < children_.count();) {
        Node* const child = children_.at(i);
        if (!child->visible_ || child->drawnIn_ == pass) {
            ++i;
            continue;
        }
        const unsigned version = childrenVersion_;
        if (!drawn && child->zOrder_ >= 0) {
            drawn = true;
            draw();
        } else {
            const Ref<Node> hold(child);
            child->drawnIn_ = pass;
            child->drawBranch();
        }
        // With the list changed, look again for all that are still to come.
        if (childrenVersion_ != version) i = 0;
    }
    if (!drawn) draw();
}

void Node::setShaderProgram(ShaderProgram* program) { program_ = program; }

// --- Actions and callbacks ---

NodeRunner& Node::runner() {
    if (!runner_) runner_ = std::make_unique<NodeRunner>(*this);
    return *runner_;
}

Action* Node::runAction(Action* action) {
    if (!action) return nullptr;
    const Ref<Action> hold(action);
    if (Node* const runsOn = action->getTarget()) runsOn->stopAction(action);
    runner().run(action);
    return action;
}

// Whatever is stopped may have held the last reference to this node.

void Node::stopAction(Action* action) {
    const Ref<Node> hold(this);
    if (runner_) runner_->stop(action);
}

void Node::stopActionByTag(int tag) { stopAction(getActionByTag(tag)); }

void Node::stopAllActions() {
    const Ref<Node> hold(this);
    resume();
    if (runner_) runner_->stopActions();
}

Action* Node::getActionByTag(int tag) const { return runner_ ? runner_->findByTag(tag) : nullptr; }

int Node::getRunningActionCount() const { return runner_ ? runner_->actionCount() : 0; }

void Node::scheduleUpdate() { runner().setUpdating(true); }

void Node::unscheduleUpdate() {
    if (runner_) runner_->setUpdating(false);
}

void Node::scheduleTimer(TimerFunction function, float interval) { runner().schedule(function, interval); }

void Node::unscheduleTimer(TimerFunction function) {
    if (runner_) runner_->unschedule(function);
}

void Node::unscheduleAll() {
    if (runner_) runner_->unscheduleAll();
}

void Node::pause() { paused_ = true; }

void Node::resume() {
    paused_ = false;
    if (runner_) runner_->wake();
}

void Node::stopEverything() {
    unscheduleAll();
    stopAllActions();
}

void Node::cleanup() {
    const Ref<Node> hold(this);
    stopEverything();
    if (children_.empty()) return;
    for (const Ref<Node>& child : snapshot(children_)) child->cleanup();
}

}
