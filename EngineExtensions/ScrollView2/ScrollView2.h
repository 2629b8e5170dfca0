#pragma once

#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/GameButtons/ButtonsProtocol.h"
#include "EngineExtensions/ScrollView2/ScrollView2Protocol.h"
#include "NQ/Profiler.h"
#include "engine/base/Array.h"

#include <optional>

namespace engine {
class TimedAction;
}

enum _ScrollDirection : int { ScrollHorizontal = 0, ScrollVertical = 1 };

// Shows a rectangle of a larger content, which a finger drags and flicks in one direction. Places in the
// content count from its upper left corner, y down.
class ScrollView2 : public ButtonsProtocol {
public:
    using Items = engine::Array<engine::Node>;

    static ScrollView2* create(engine::Size viewSize, _ScrollDirection direction);
    ScrollView2();
    ~ScrollView2() override;
    void initWithViewSize(engine::Size viewSize, _ScrollDirection direction);

    // --- Content ---

    // Buttons go to the view's own controller.
    void addChildAtPos(Node* node, engine::Point position);
    // Adds it at the upper left corner. The z order and the tag become 0.
    using ButtonsProtocol::addChild;
    void addChild(Node* child, int zOrder, int tag) override;
    void removeAllChildrenWithCleanup(bool cleanup) override;

    // All nodes that were added, without buttons and atlas groups.
    virtual Items* getItems() const { return items_.get(); }
    // The first one with that tag, or null.
    Node* getItemByTag(int tag) const;
    virtual ButtonsController* getButtons() const { return buttons_.get(); }
    // Only stores it.
    virtual void setButtons(ButtonsController* buttons) { buttons_ = buttons; }
    // The node of the content's upper left corner, y up.
    virtual Node* getContainerContentProxy() const { return contentProxy_.get(); }
    // The node that moves when the list is scrolled.
    virtual Node* getContainer() const { return container_.get(); }

    // Items more than half a view above or below the view are not drawn. Decides on the visibility of all.
    virtual bool getIsScrollOptimizeEnabled() const { return scrollOptimizeEnabled_; }
    virtual void setIsScrollOptimizeEnabled(bool on) { scrollOptimizeEnabled_ = on; }

    // --- Place and size ---

    // The centre of the view, in whole points.
    engine::Point getPosition() const override { return centre_; }
    void setPosition(engine::Point position) override;
    virtual engine::Size getViewSize() const { return viewSize_; }
    void setViewSize(engine::Size size);

    // The size of the content. Setting it scrolls to the stored offset, counted from the content's
    // top.
    engine::Size getContentSize() const override;
    void setContentSize(engine::Size size) override;

    // The place of the content's lower left corner, counted from the view's upper left one: from
    // -getUpperScrollBound() with the top shown to -getLowerScrollBound() with the bottom, or from
    // -getLeftScrollBound() to -getRightScrollBound().
    engine::Point getContentOffset() const { return container_->getPosition(); }
    virtual void setContentOffset(engine::Point offset);
    // By how much the content is larger than the view.
    virtual engine::Point getContentOffsetMax() const;
    float getUpperScrollBound() const { return getContentSize().height; }
    float getLowerScrollBound() const { return viewSize_.height; }
    float getLeftScrollBound() const { return 0; }
    float getRightScrollBound() const { return getContentSize().width - viewSize_.width; }

    // A place in the content as its nodes have it, y up.
    static engine::Point pos(engine::Point position) { return {position.x, -position.y}; }
    // The view's lower left corner in the scene; (-1, -1) for a node without a parent.
    engine::Point getWorldCoord(const Node* node) const;
    virtual engine::Point convertToWorldSpaceAR(engine::Point) const { return getWorldCoord(this); }
    bool showsButtonsAt(engine::Point point) const override { return getVisibleArea().contains(point); }

    // --- Scrolling ---

    virtual _ScrollDirection getScrollDirection() const { return direction_; }
    virtual bool getIsDragging() const { return dragging_; }
    virtual void setIsDragging(bool dragging) { dragging_ = dragging; }
    void cancelMoving();

    // Not kept alive.
    virtual ScrollView2Protocol* getDelegate() const { return delegate_; }
    virtual void setDelegate(ScrollView2Protocol* delegate) { delegate_ = delegate; }
    void scrollViewDidScroll(ScrollView2* view, engine::Point position);
    void scrollViewDidEndDecelerating();

    // Either one keeps the content where it is.
    virtual bool getIsEnabled() const { return enabled_; }
    virtual void setIsEnabled(bool enabled) { enabled_ = enabled; }
    virtual bool getIsScrollEnabled() const { return scrollEnabled_; }
    virtual void setIsScrollEnabled(bool enabled) { scrollEnabled_ = enabled; }
    // The buttons and the scrolling.
    void disableButtons() override;
    void enableButtons() override;

    void showViewportDetector() {}

    // Reaches the content.
    void setOpacity(std::uint8_t opacity) override;
    void update(float seconds) override;
    void drawBranch() override;
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override { touchesEnded(touches); }

private:
    // Where the content may rest, along the direction of scrolling.
    struct Range {
        float lowest;
        float highest;
    };
    Range getRestRange() const;
    float alongDirection(engine::Point point) const;
    // The view in the scene.
    engine::Rect getVisibleArea() const;
    bool canScroll() const { return isVisible() && enabled_ && scrollEnabled_; }
    void showItemsInReach();
    void forgetTouch();
    engine::TimedAction* moveContent(float seconds, float place) const;
    void run(engine::TimedAction* movement);
    void glide();

    const engine::Ref<Node> clipNode_;
    const engine::Ref<engine::Layer> container_;
    const engine::Ref<Node> contentProxy_;
    engine::Ref<ButtonsController> buttons_;
    const engine::Ref<Items> items_;

    _ScrollDirection direction_ = ScrollVertical;
    engine::Size viewSize_;
    engine::Point centre_;
    engine::Point contentOffset_;
    ScrollView2Protocol* delegate_ = nullptr;
    bool enabled_ = true;
    bool scrollEnabled_ = true;
    bool scrollOptimizeEnabled_ = true;

    bool dragging_ = false;
    std::optional<engine::Point> pressPoint_; // none for a finger that came down beside the view
    // The finger's last two places in the scene; none until it drags.
    std::optional<engine::Point> latestPoint_;
    std::optional<engine::Point> previousPoint_;
    Profiler sinceTouch_;
    Profiler sinceDragStep_;
    engine::Point lastReportedOffset_;
};
