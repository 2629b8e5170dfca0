#pragma once

#include "EngineExtensions/CallerManager/BoundCall.h"
#include "NQ/Profiler.h"
#include "engine/node/Layer.h"

#include <optional>
#include <set>
#include <vector>

// The layer that carries the farm: a finger drags it, a flick lets it glide, two fingers zoom. The zoom is
// the scale of its parent, which stands in the middle of the screen.
class MainMapLayer : public engine::Layer {
public:
    MainMapLayer();

    // Takes the zoom to start with, once it has its parent.
    void initMap();
    float getMapScale() const;
    // The point of the screen stays where it is.
    void scaleMainMap(engine::Point point, float scale);
    void setScale(float) override {}

    // Limits of the layer's position, were the screen a mere point.
    void setGameFieldBounds(engine::Point maximum, engine::Point minimum);
    // Scrolls as far as the bounds allow. A touch or another move ends it, and the callback never runs then.
    void moveMapToDistance(engine::Point offset, float duration, const BoundCallPtr& callback = {},
                           bool ease = true);
    // Stops every action of the layer.
    virtual void cancelMoving();

    // Fingers neither scroll nor zoom while any node locks.
    void setLockMapScrolling(const Node* node, bool lock);
    const std::set<const Node*>& getLockMapScrollingTargets() const { return scrollLocks_; }

    // The part of the layer that is on the screen.
    virtual engine::Rect getViewportRectStat() const { return viewport_; }
    virtual void updateViewportRectStat();
    void update(float) override { updateViewportRectStat(); }

    virtual bool getIsDragging() const { return isDragging_; }
    bool isMultitouch() const { return touches_.size() > 1; }
    // Forgets the fingers that are down.
    void clearLastTouch();

    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override;

protected:
    float getStartZoom() const { return zoom_.start; }
    virtual void zoomChanged() {}

private:
    struct ZoomRange {
        float minimum;
        float start;
        float maximum;
    };
    static ZoomRange zoomRangeOfDevice();

    bool isScrollLocked() const { return !scrollLocks_.empty(); }
    engine::Point halfOfView() const;
    engine::Point withinBounds(engine::Point position) const;
    void drag(const engine::TouchSet& moved);
    void pinch();
    void glide(float secondsSinceStep);
    void didEndDecelerating();

    ZoomRange zoom_ = zoomRangeOfDevice();
    engine::Point maximum_;
    engine::Point minimum_;
    engine::Rect viewport_;
    std::set<const Node*> scrollLocks_;

    std::vector<engine::Ref<engine::Touch>> touches_; // that began since a finger last lifted
    std::optional<engine::Point> lastDragPoint_;
    std::optional<engine::Point> pinchCenter_;
    engine::Point lastDragStep_;
    float secondsOfDragStep_ = 0;
    Profiler sinceDragStep_;
    bool isDragging_ = false;
};
