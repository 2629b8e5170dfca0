/*
 * Touches become scrolling and zooming of a layer whose scale is held by its parent. One finger
 * goes to drag and more to pinch, and when a finger lifts, the last drag step decides between a
 * glide and a stop. Positions are in layer units, so screen distances are divided by the scale,
 * and withinBounds limits each new position under the scale then in force. The visible rectangle
 * is worked out again after each step and shared through BaseMapObject::screenRect; during a glide
 * the scheduled update does this.
 */
#include "Classes/MainMap/MainMapLayer.h"

#include "Classes/Benchmark/Benchmark.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"

#include <algorithm>

using namespace engine;

// A drag begins with a step so long, or when a slower finger has come further than that in all.
static constexpr float kDragThreshold = 5;
static constexpr float kSlowDragThreshold = 10;
// A finger that has rested so many seconds lets nothing glide.
static constexpr float kLongestFlick = 0.25f;
// Glides are meant for steps of this length. Two events of a touch may come in the same frame.
static constexpr float kFrame = 1 / 60.0f;

MainMapLayer::ZoomRange MainMapLayer::zoomRangeOfDevice() {
    const _DeviceType screen = NQDefine::getResolutionDeviceType();
    ZoomRange range = screen == BigDevice      ? ZoomRange{0.8f, 1.51f, 1.75f}
                      : screen == MediumDevice ? ZoomRange{0.4f, 1.11f, 1.5f}
                                               : ZoomRange{0.2f, 0.5f, 0.774279f};
    // Zooming out shows more of the map at once, so the limit is raised here: on a MediumDevice
    // from 0.4 to 0.8 * 1.11 = 0.888.
    if (Benchmark::instance()->isLowMemoryDevice())
        range.minimum = std::max(range.minimum, 0.8f * range.start);
    return range;
}

MainMapLayer::MainMapLayer() {
    setTouchEnabled(true);
    // The layer has no parent yet, so getMapScale would give 1 here; the delay lets the parent and
    // its zoom come first.
    runAction(
        Sequence::create({Delay::create(0.1f), Call::create([this](Node*) { updateViewportRectStat(); })}));
}

void MainMapLayer::initMap() { scaleMainMap(NQDefine::getScreenCenter(), zoom_.start); }

float MainMapLayer::getMapScale() const {
    // Callers divide by this, hence 1 when there is no parent or its scale is 0.
    const float scale = getParent() ? getParent()->getScale() : 1;
    return scale == 0 ? 1 : scale;
}

void MainMapLayer::scaleMainMap(Point point, float scale) {
    if (!getParent()) return;
    // A running move was cut to the bounds of the old scale, so it must end before the scale
    // changes.
    cancelMoving();
    const float oldScale = getMapScale();
    getParent()->setScale(scale);
    zoomChanged();
    const Point fromCenter = point - NQDefine::getScreenCenter();
    // withinBounds has to come after setScale, because half of the view depends on the new scale.
    // For a point in the middle of the screen fromCenter is zero, and only the bounds can shift
    // the layer.
    setPosition(withinBounds(getPosition() - fromCenter * ((scale - oldScale) / (scale * scale))));
    updateViewportRectStat();
}

void MainMapLayer::setGameFieldBounds(Point maximum, Point minimum) {
    maximum_ = maximum;
    minimum_ = minimum;
}

Point MainMapLayer::halfOfView() const { return NQDefine::getScreenCenter() / getMapScale(); }

// A view that is larger than the field keeps to its right and its lower edge.
Point MainMapLayer::withinBounds(Point position) const {
    // With a maximum of 100, a minimum of -100 and a half view of 150, highest is -50 and lowest
    // is 50. The outer call then wins: x becomes 50 and y becomes -50. std::clamp would not do, as
    // it needs its limits in order.
    const Point highest = maximum_ - halfOfView();
    const Point lowest = minimum_ + halfOfView();
    return {std::max(std::min(position.x, highest.x), lowest.x),
            std::min(std::max(position.y, lowest.y), highest.y)};
}

void MainMapLayer::updateViewportRectStat() {
    const Point half = halfOfView();
    // The parent stands in the middle of the screen, so the layer's point seen there is its
    // negated position.
    viewport_ = {-getPosition() - half, {2 * half.x, 2 * half.y}};
    BaseMapObject::screenRect = viewport_;
}

void MainMapLayer::moveMapToDistance(Point offset, float duration, const BoundCallPtr& callback, bool ease) {
    // The offset is cut before the move starts. One that the bounds cut to nothing still takes the
    // whole duration before the callback runs.
    TimedAction* const move = MoveBy::create(duration, withinBounds(getPosition() + offset) - getPosition());
    Call* const end = Call::create([this, callback](Node*) {
        // This comes before the callback, so that a new move begun there keeps the update it
        // schedules.
        didEndDecelerating();
        if (callback) callback->call();
    });
    stopAllActions();
    scheduleUpdate();
    runAction(Sequence::create({ease ? EaseSineOut::create(move) : move, end}));
}

void MainMapLayer::didEndDecelerating() {
    unscheduleUpdate();
    updateViewportRectStat();
}

void MainMapLayer::cancelMoving() {
    unscheduleUpdate();
    stopAllActions();
}

void MainMapLayer::setLockMapScrolling(const Node* node, bool lock) {
    if (lock) {
        // The set holds a node once, so locking twice needs one unlock, and the locks of other
        // nodes stay.
        scrollLocks_.insert(node);
    } else {
        scrollLocks_.erase(node);
    }
}

void MainMapLayer::clearLastTouch() {
    lastDragPoint_.reset();
    pinchCenter_.reset();
    touches_.clear();
    isDragging_ = false;
}

void MainMapLayer::touchesBegan(const TouchSet& touches) {
    if (isScrollLocked()) return;
    lastDragPoint_.reset();
    pinchCenter_.reset();
    isDragging_ = false;
    for (const Ref<Touch>& touch : touches) {
        // The first pinch step then measures from where the finger really is.
        touch->setPreviousLocationInView(touch->getLocationInView());
        // A finger whose end went unseen is still one finger.
        std::erase(touches_, touch);
        touches_.push_back(touch);
    }
    cancelMoving();
}

void MainMapLayer::touchesMoved(const TouchSet& touches) {
    if (isScrollLocked() || touches_.empty()) return;
    isMultitouch() ? pinch() : drag(touches);
}

void MainMapLayer::drag(const TouchSet& moved) {
    const auto movedEnough = [](const Ref<Touch>& touch) {
        return touch->getDelta().length() >= kDragThreshold;
    };
    const Point finger = touches_.front()->getLocation();
    if (!isDragging_) {
        // Until the drag begins, this keeps the place where the finger started. With steps of 4
        // from 100, nothing happens at 104 and 108; at 112 the finger is 12 away and the drag
        // begins.
        if (!lastDragPoint_) lastDragPoint_ = touches_.front()->getPreviousLocation();
        const bool hasStrayed = finger.distance(*lastDragPoint_) > kSlowDragThreshold;
        if (!hasStrayed && std::ranges::none_of(moved, movedEnough)) return;
        isDragging_ = true;
        // The first step is thus zero, and the map does not jump by the distance of the threshold.
        lastDragPoint_ = finger;
    }
    // glide divides by this, so it may not be zero.
    secondsOfDragStep_ = std::max(sinceDragStep_.stopTimer(), kFrame);
    lastDragStep_ = finger - *lastDragPoint_;
    lastDragPoint_ = finger;
    setPosition(withinBounds(getPosition() + lastDragStep_ / getMapScale()));
    pause();
    sinceDragStep_.startTimer();
    updateViewportRectStat();
}

void MainMapLayer::pinch() {
    Touch& first = *touches_[0];
    Touch& second = *touches_[1];
    const float before = first.getPreviousLocation().distance(second.getPreviousLocation());
    const float now = first.getLocation().distance(second.getLocation());
    // The step of a finger that then rests must not count again.
    first.setPreviousLocationInView(first.getLocationInView());
    second.setPreviousLocationInView(second.getLocationInView());
    // The centre stays as it was at the first step until the fingers change, so the zoom does not
    // wander with them.
    if (!pinchCenter_) pinchCenter_ = first.getLocation().midpoint(second.getLocation());
    if (before == 0) return;
    // At scale 0.5, fingers that go from 100 to 120 apart give 0.6, before the limits apply.
    scaleMainMap(*pinchCenter_, std::clamp(getMapScale() * now / before, zoom_.minimum, zoom_.maximum));
}

void MainMapLayer::touchesEnded(const TouchSet&) {
    if (!isScrollLocked()) {
        const float rested = sinceDragStep_.stopTimer();
        const bool isFlick = isDragging_ && rested < kLongestFlick && !isMultitouch();
        isFlick ? glide(rested) : cancelMoving();
    }
    // All fingers are forgotten, not just the lifted one. The finger left over from a pinch moves
    // nothing until another touch begins.
    clearLastTouch();
}

// The qualified name keeps an override of touchesEnded in a subclass from being called.
void MainMapLayer::touchesCancelled(const TouchSet& touches) { MainMapLayer::touchesEnded(touches); }

// As far as at 60 frames a second: a slow phone sees longer steps, and later that the finger has gone.
void MainMapLayer::glide(float secondsSinceStep) {
    // A step of 12 that took 1/30 second, with 1/30 second since, counts as a step of 6 and a rest
    // of 1/60. That gives an offset of 6 * 340 / 60 = 34 over 50 / 60, about 0.83 seconds.
    const float rested = std::max(secondsSinceStep - (secondsOfDragStep_ - kFrame), kFrame);
    const Point step = lastDragStep_ * (kFrame / secondsOfDragStep_);
    moveMapToDistance(step * (340 * rested), 50 * rested);
}
