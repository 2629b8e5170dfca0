/*
 * Scrolls content behind a fixed window, by finger and with a glide afterwards. The view holds a
 * clip node at its upper edge, in that a layer that moves, and in that the content proxy, the
 * parent of the items and the button controller. Touches drag the layer and record points, from
 * which touchesEnded starts a glide or a move back into the resting range. update reports changed
 * offsets to the delegate. initWithViewSize has to run before content is added, as it makes the
 * controller.
 */
#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/ColoredChildren.h"
#include "EngineExtensions/Layout/Placement.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/graphics/GlState.h"

#include <algorithm>
#include <cmath>

using engine::Node;
using engine::Point;
using engine::Rect;
using engine::Size;

static constexpr int kClipNodeZOrder = 5;
static constexpr int kButtonsZOrder = 10;

// In points and seconds.
static constexpr float kDeceleration = 1000;
static constexpr float kSlowestGlide = 0.05f;
static constexpr float kOvershoot = 40;
static constexpr float kSettlingTime = 0.3f;
// A finger that stays longer than this before it lifts lets the content lie.
static constexpr float kLongestStop = 0.3f;

ScrollView2* ScrollView2::create(Size viewSize, _ScrollDirection direction) {
    auto* const view = engine::autoreleased(new ScrollView2);
    view->initWithViewSize(viewSize, direction);
    return view;
}

ScrollView2::ScrollView2()
    : clipNode_(Node::create()), container_(engine::Layer::create()), contentProxy_(Node::create()),
      items_(Items::create()) {
    container_->addChild(contentProxy_.get());
    clipNode_->addChild(container_.get());
    ButtonsProtocol::addChild(clipNode_.get(), kClipNodeZOrder, kNoTag);
    scheduleUpdate();
}

// Others may hold the container longer.
ScrollView2::~ScrollView2() { cancelMoving(); }

void ScrollView2::initWithViewSize(Size viewSize, _ScrollDirection direction) {
    direction_ = direction;
    setContentSize({});
    setViewSize(viewSize);
    buttons_ = ButtonsController::create(this, true, 0);
    contentProxy_->addChild(buttons_.get(), kButtonsZOrder);
    setPosition({});
    setContentOffset({});
}

// --- Content ---

void ScrollView2::addChildAtPos(Node* node, Point position) {
    if (!node) return;
    if (auto* const button = dynamic_cast<AButton*>(node)) {
        buttons_->addButton(button);
    } else {
        // The tag given here is 0, so one for getItemByTag has to be set afterwards.
        contentProxy_->addChild(node, 0, 0);
        // A batch isn't listed, so showItemsInReach doesn't hide it and getItemByTag doesn't find
        // it.
        if (!dynamic_cast<Batch*>(node)) items_->add(node);
    }
    node->setPosition(truncated(pos(position)));
}

void ScrollView2::addChild(Node* child, int zOrder, int tag) {
    // Only the view's own parts become its direct children; other nodes go to the upper left
    // corner of the content.
    if (child && (child == clipNode_.get() || child == buttons_.get()))
        ButtonsProtocol::addChild(child, zOrder, tag);
    else
        addChildAtPos(child, {});
}

void ScrollView2::removeAllChildrenWithCleanup(bool cleanup) {
    items_->clear();
    buttons_->removeAllChildrenWithCleanup(cleanup);
    // Backwards, as a removal shifts the children behind it. The controller stays, emptied, for
    // later buttons.
    for (int i = contentProxy_->getChildren().count(); i-- > 0;) {
        Node* const child = contentProxy_->getChildren().at(i);
        if (child != buttons_.get()) contentProxy_->removeChild(child, cleanup);
    }
}

Node* ScrollView2::getItemByTag(int tag) const {
    const auto found = std::find_if(items_->begin(), items_->end(),
                                    [tag](const auto& item) { return item->getTag() == tag; });
    return found == items_->end() ? nullptr : found->get();
}

void ScrollView2::setOpacity(std::uint8_t opacity) {
    storeOpacity(opacity);
    setChildrenOpacity(this, opacity);
    setChildrenOpacity(contentProxy_.get(), opacity);
}

void ScrollView2::disableButtons() {
    buttons_->setIsActive(false);
    setIsEnabled(false);
}

void ScrollView2::enableButtons() {
    buttons_->setIsActive(true);
    setIsEnabled(true);
}

// --- Place and size ---

void ScrollView2::setPosition(Point position) {
    // The given position is the centre, while the node's own is the lower left corner: centre 100
    // and width 201 give half 100 and corner 0.
    centre_ = truncated(position);
    const Point half = truncated(middleOf(viewSize_));
    ButtonsProtocol::setPosition(truncated(position - half));
}

void ScrollView2::setViewSize(Size size) {
    if (size == viewSize_) return;
    viewSize_ = size;
    clipNode_->setPosition({0, size.height});
    // The corner depends on the size, so it is set again to keep the centre in place.
    setPosition(centre_);
}

Size ScrollView2::getContentSize() const { return container_->getContentSize(); }

void ScrollView2::setContentSize(Size size) {
    container_->setContentSize(size);
    // With offset 0 and height 500 the layer lies at -500 and the proxy 500 above that, so the
    // content's top meets the view's. Children hang from the proxy and keep their distance from
    // the top when the height changes.
    container_->setPosition(contentOffset_ - Point{0, size.height});
    contentProxy_->setPosition({0, size.height});
}

void ScrollView2::setContentOffset(Point offset) {
    contentOffset_ = offset;
    // This is the layer's bare position: -500 shows the top of content that is 500 high.
    container_->setPosition(offset);
}

Point ScrollView2::getContentOffsetMax() const {
    const Size content = getContentSize();
    // Negative where the content is smaller than the view.
    return {content.width - viewSize_.width, content.height - viewSize_.height};
}

Point ScrollView2::getWorldCoord(const Node* node) const {
    return node->getParent() ? toWorld({}) : Point{-1, -1};
}

Rect ScrollView2::getVisibleArea() const { return getWorldTransform().apply(Rect({}, viewSize_)); }

// --- Drawing ---

void ScrollView2::drawBranch() {
    if (scrollOptimizeEnabled_) showItemsInReach();
    const auto [origin, size] = getVisibleArea();
    engine::gl::enableScissor(static_cast<int>(origin.x), static_cast<int>(origin.y),
                              static_cast<int>(size.width), static_cast<int>(size.height));
    ButtonsProtocol::drawBranch();
    engine::gl::disableScissor();
}

void ScrollView2::showItemsInReach() {
    const float height = viewSize_.height;
    // How far the content's top lies above the view's: a layer at -900 with content 1000 high
    // gives 100.
    const float scrolled = container_->getPosition().y + getContentSize().height;
    for (int i = items_->count(); i-- > 0;) {
        Node* const item = items_->at(i);
        // Items that were taken out of the content elsewhere leave the list here; going backwards
        // keeps the remaining indexes valid.
        if (item->getParent() != contentProxy_.get()) {
            items_->removeAt(i);
            continue;
        }
        // The distance below the view's top. In a view 400 high with 100 scrolled, a small item at
        // -350 has depth 250 and shows; one at -750 has 650, more than 400 + 200, and is hidden.
        const float depth = -item->getPosition().y - scrolled;
        // A tall one may reach into the view from farther away.
        const float reach = std::max(height / 2, item->getBoundingBox().size.height);
        item->setVisible(depth >= -reach && depth <= height + reach);
    }
}

// --- Scrolling ---

void ScrollView2::scrollViewDidScroll(ScrollView2* view, Point position) {
    if (delegate_) delegate_->scrollViewDidScroll(view, position);
}

void ScrollView2::scrollViewDidEndDecelerating() {
    if (delegate_) delegate_->scrollViewDidEndDecelerating();
}

void ScrollView2::update(float) {
    // Whoever opened a window or hid this view meanwhile keeps the end of the touch from it.
    if (dragging_ && !canScroll()) {
        // Forgotten first, so that glide sees no drag step and can't throw the content on.
        forgetTouch();
        glide();
    }
    const Point offset = getContentOffset();
    if (offset == lastReportedOffset_) return;
    // The first place is none that the content was scrolled to.
    const bool isFirst = lastReportedOffset_ == Point();
    lastReportedOffset_ = offset;
    if (!isFirst) scrollViewDidScroll(this, offset);
}

void ScrollView2::forgetTouch() {
    dragging_ = false;
    pressPoint_.reset();
    latestPoint_.reset();
    previousPoint_.reset();
}

void ScrollView2::touchesBegan(const engine::TouchSet& touches) {
    if (!canScroll()) return;
    // Comes before the check of the place, so a touch outside the view stops a glide too.
    cancelMoving();
    forgetTouch();
    const Point point = touches.first()->getLocation();
    if (!getVisibleArea().contains(point)) return;
    pressPoint_ = point;
    sinceTouch_.startTimer();
}

// A finger that comes so far in one step begins to drag.
static float dragThreshold() { return NQDefine::choose(20.0f, 10.0f, 5.0f); }

void ScrollView2::touchesMoved(const engine::TouchSet& touches) {
    if (!canScroll()) return;
    const engine::Touch* const touch = touches.first();
    const Point step = touch->getDelta();
    const Point point = touch->getLocation();
    // A slow one has to come farther: a tap may shake.
    const float way = std::abs(alongDirection(point - pressPoint_.value_or(point)));
    // With a threshold of 10, a single step of 10 in any direction is enough, or a way of 20 from
    // the press along the scrolling direction. Without a press inside the view the way is 0, and
    // only the step counts.
    if (step.length() >= dragThreshold() || way >= 2 * dragThreshold()) dragging_ = true;
    if (!dragging_ || touches.count() != 1) return;

    const float scale = NQDefine::getWorldScale(this);
    if (getVisibleArea().contains(point) && scale > 0) {
        const Point offset = getContentOffset();
        // A step of 30 at a world scale of 1.5 moves the content by 20. The edges don't stop it
        // here; glide deals with that.
        const Point moved = offset + step / scale;
        container_->setPosition(direction_ == ScrollVertical ? Point{offset.x, moved.y}
                                                             : Point{moved.x, offset.y});
        container_->pause();
        ButtonsController::setAlreadyReacted(true);
        // Latest minus previous is thus the last step. In the first step of a drag both are equal,
        // which gives glide no speed. Whenever this is set, latestPoint_ is too, and glide relies
        // on that.
        previousPoint_ = latestPoint_.value_or(point);
        sinceDragStep_.startTimer();
    }
    latestPoint_ = point;
}

void ScrollView2::touchesEnded(const engine::TouchSet&) {
    if (!canScroll()) return;
    // Comes before glide, whose actions run on the layer that touchesMoved paused. The points are
    // forgotten only after glide has read them.
    container_->resume();
    glide();
    forgetTouch();
}

void ScrollView2::cancelMoving() { container_->stopAllActions(); }

float ScrollView2::alongDirection(Point point) const {
    return direction_ == ScrollVertical ? point.y : point.x;
}

// Content that is smaller than the view rests at the top or at the left.
ScrollView2::Range ScrollView2::getRestRange() const {
    // Upper bound 500 and lower bound 0 give -500 to 0; with 100 and 220 both ends are -100.
    if (direction_ == ScrollVertical) {
        const float top = -getUpperScrollBound();
        return {top, std::max(top, -getLowerScrollBound())};
    }
    // A right bound of 200 gives -200 to 0; a negative one gives 0 to 0.
    return {std::min(-getRightScrollBound(), 0.0f), 0};
}

engine::TimedAction* ScrollView2::moveContent(float seconds, float place) const {
    const Point offset = getContentOffset();
    return engine::MoveTo::create(seconds, direction_ == ScrollVertical ? Point{offset.x, place}
                                                                        : Point{place, offset.y});
}

void ScrollView2::run(engine::TimedAction* movement) {
    cancelMoving();
    // The callback holds a bare pointer to this view, so the actions must not outlive it. A
    // movement that is cancelled reports no end.
    container_->runAction(
        engine::Sequence::create({engine::EaseSineOut::create(movement),
                                  engine::Call::create([this](Node*) { scrollViewDidEndDecelerating(); })}));
}

void ScrollView2::glide() {
    const float place = alongDirection(getContentOffset());
    const auto [lowest, highest] = getRestRange();
    const float rest = std::clamp(place, lowest, highest);
    // A tap may have stopped the content beyond an edge.
    if (!previousPoint_ && place == rest) return;

    const float seconds = sinceTouch_.stopTimer();
    const bool letsGlide =
        previousPoint_ && place == rest && seconds > 0 && sinceDragStep_.stopTimer() <= kLongestStop;
    // After a finger that stopped, or beyond an edge, the content goes to the nearest resting
    // place. That may be where it lies already; the move then still leads to the report of the
    // end.
    if (!letsGlide || lowest == highest) return run(moveContent(kSettlingTime, rest));

    const float step = alongDirection(*latestPoint_ - *previousPoint_) * Window::getWindowScale();
    // The last step over the time of the whole touch: a scaled step of 30 after 0.2 seconds gives
    // 150.
    const float speed = std::abs(step) / seconds;
    if (speed < kSlowestGlide) return;
    // Steady braking: a speed of 150 lasts 0.15 seconds and covers 150 * 0.15 / 2 = 11.25 points.
    const float duration = speed / kDeceleration;
    // A whole number of points from the beginning: in between, texts would be blurred.
    const float beginning = direction_ == ScrollVertical ? lowest : highest;
    // From -250.5, with the beginning at -300.5, 50 + 11.25 is rounded to 61, which makes the
    // target -239.5.
    const float target =
        beginning + std::round(place - beginning + std::copysign(speed * duration / 2, step));
    const float edge = std::clamp(target, lowest, highest);
    if (edge == target) return run(moveContent(duration, target));
    // How far the target lay beyond the edge doesn't matter: with the highest place 0 and a target
    // of 25, the content goes to 40 and then back to 0.
    run(engine::Sequence::create({moveContent(duration / 3, edge + std::copysign(kOvershoot, step)),
                                  moveContent(kSettlingTime, edge)}));
}
