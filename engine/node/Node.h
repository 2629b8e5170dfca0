#pragma once

#include "engine/base/Array.h"
#include "engine/geometry/Affine.h"

#include <limits>
#include <memory>

namespace engine {

class Action;
class ShaderProgram;
class Touch;
class NodeRunner;

// A place in the scene tree: it carries children, is moved by actions and called back over time.
//
// The operations marked virtual are there to be overridden; actions and the tree go through them.
// The node's own geometry uses the stored values, whatever an overridden getter answers.
class Node : public Object {
public:
    // The tag of a node that was given none.
    static constexpr int kNoTag = std::numeric_limits<int>::min();

    static Node* create();
    Node();
    ~Node() override;
    // For factories; false means that the object can't be used.
    virtual bool init();

    // --- Tree ---

    // The short forms take what is missing from the child. A child of another node moves over, and
    // keeps its actions.
    virtual void addChild(Node* child);
    virtual void addChild(Node* child, int zOrder);
    virtual void addChild(Node* child, int zOrder, int tag);
    // Without clean-up the branch keeps its actions and callbacks: they go on when it is added again.
    virtual void removeChild(Node* child, bool cleanup = true);
    virtual void removeChildByTag(int tag, bool cleanup = true);
    virtual void removeAllChildrenWithCleanup(bool cleanup);
    void removeAllChildren() { removeAllChildrenWithCleanup(true); }
    // Nothing happens without a parent.
    void removeFromParent(bool cleanup = true);
    // The first one with that tag, or null.
    virtual Node* getChildByTag(int tag);

    // Sorted by z order, equal ones in the order in which they came.
    const Array<Node>& getChildren() const { return children_; }
    Node* getParent() const { return parent_; }

    int getZOrder() const { return zOrder_; }
    virtual void setZOrder(int zOrder);
    // Sets the child's z order through its own setter, then sorts it by the value that it stored, behind
    // all others of that value.
    virtual void reorderChild(Node* child, int zOrder);

    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }

    // --- Place, size and shape ---

    virtual Point getPosition() const { return position_; }
    virtual void setPosition(Point position);
    virtual Size getContentSize() const { return contentSize_; }
    virtual void setContentSize(Size size);

    // In parts of the size; (0, 0) is the lower left corner.
    Point getAnchorPoint() const { return anchor_; }
    virtual void setAnchorPoint(Point anchor);
    // In points it holds until the anchor or the size is set again.
    Point getAnchorPointInPoints() const { return anchorInPoints_; }
    void setAnchorPointInPoints(Point anchor);

    virtual float getScale() const { return scaleX_; }
    virtual void setScale(float scale);
    float getScaleX() const { return scaleX_; }
    virtual void setScaleX(float scale);
    float getScaleY() const { return scaleY_; }
    virtual void setScaleY(float scale);

    float getRotation() const { return rotationX_; }
    virtual void setRotation(float degrees);
    // The x axis becomes scaleX (cos ry, -sin ry), the y axis scaleY (sin rx, cos rx).
    float getRotationX() const { return rotationX_; }
    virtual void setRotationX(float degrees);
    float getRotationY() const { return rotationY_; }
    virtual void setRotationY(float degrees);
    void setSkewX(float degrees);
    void setSkewY(float degrees);

    bool isVisible() const { return visible_; }
    virtual void setVisible(bool visible);

    // The box around the node in its parent's coordinates.
    Rect getBoundingBox() const;

    // From this node's coordinates to those of its parent and of the scene. Both are kept until the
    // node or, for the second, an ancestor changes.
    const Affine& getLocalTransform() const;
    const Affine& getWorldTransform() const;
    Point toWorld(Point local) const { return getWorldTransform().apply(local); }
    Point toLocal(Point world) const { return getWorldTransform().inverted().apply(world); }
    // The same, counted from the anchor point.
    Point anchoredToWorld(Point fromAnchor) const;
    Point toLocalFromAnchor(Point world) const;
    Point touchToLocal(const Touch* touch) const;

    // --- Scene and drawing ---

    // Called when the node enters or leaves the running scene; overriders call the base form.
    virtual void onEnterScene();
    virtual void onExitScene();
    bool isInScene() const { return inScene_; }

    // Draws the node and its children, those with a z order below 0 first. Runs once a frame for
    // every visible node; overriders may skip it or wrap it. The tree may change meanwhile: each child
    // is drawn once, if it is visible when its turn comes.
    virtual void drawBranch();
    // What the node itself shows.
    virtual void draw() {}

    virtual ShaderProgram* getShaderProgram() const { return program_.get(); }
    virtual void setShaderProgram(ShaderProgram* program);

    // --- Actions ---

    // It starts from the node's present state and takes its first step in the next frame in which the
    // node is in the scene and not paused. An action that runs already begins again.
    Action* runAction(Action* action);
    void stopAction(Action* action);
    // The first one with that tag.
    void stopActionByTag(int tag);
    // Also ends a pause: what is run later runs.
    void stopAllActions();
    Action* getActionByTag(int tag) const;
    int getRunningActionCount() const;

    // --- Callbacks over time; a node outside the scene gets none ---

    // Every frame, with the frame time in seconds.
    virtual void update(float) {}
    void scheduleUpdate();
    void unscheduleUpdate();

    // Calls a member function of this node with the interval, every interval seconds. A frame has time
    // for one call: what a slow one missed is dropped. Scheduling it again replaces it.
    template <class T>
    void schedule(void (T::*function)(float), float interval) {
        scheduleTimer(static_cast<TimerFunction>(function), interval);
    }
    template <class T>
    void unschedule(void (T::*function)(float)) {
        unscheduleTimer(static_cast<TimerFunction>(function));
    }
    void unscheduleAll();

    // Pauses actions and callbacks of this node alone, whether it is in the scene or not.
    void pause();
    void resume();
    bool isPaused() const { return paused_; }

    // Stops all actions and callbacks, and ends a pause.
    void stopEverything();
    // The same for the whole branch.
    virtual void cleanup();

protected:
    // The node's own size, whatever an overridden getContentSize answers.
    Size storedContentSize() const { return contentSize_; }
    // For overriders of setZOrder that decide for themselves.
    void storeZOrder(int zOrder) { zOrder_ = zOrder; }
    // Layers are placed by their origin; the anchor only turns and scales them.
    void setPlacedByOrigin(bool on);
    // Called after a change of place, size or shape; overriders call the base form.
    virtual void transformChanged() { localDirty_ = true; }
    // Called after the node got another parent or lost its own, also by the parent's destruction.
    virtual void parentChanged() {}
    // Called after children came, went or changed their order.
    virtual void childrenChanged() {}

private:
    friend class NodeRunner;
    void setParent(Node* parent);
    void insertSorted(Node* child);
    void sortAgain(Node* child);
    void detach(Node* child, bool cleanup);
    void placeChanged();
    void worldTransformChanged();
    NodeRunner& runner();
    using TimerFunction = void (Node::*)(float);
    void scheduleTimer(TimerFunction function, float interval);
    void unscheduleTimer(TimerFunction function);

    Node* parent_ = nullptr;
    Array<Node> children_;
    // Counts the changes of the list of children, for the drawing pass.
    unsigned childrenVersion_ = 0;
    // The last drawing pass of the parent that this node took part in.
    unsigned drawnIn_ = 0;
    int zOrder_ = 0;
    int tag_ = kNoTag;

    Point position_;
    Size contentSize_;
    Point anchor_;
    Point anchorInPoints_;
    float scaleX_ = 1;
    float scaleY_ = 1;
    float rotationX_ = 0;
    float rotationY_ = 0;
    float skewX_ = 0;
    float skewY_ = 0;
    mutable Affine local_;
    mutable Affine world_;
    mutable bool localDirty_ = true;
    // Whoever is dirty has only dirty nodes below it.
    mutable bool worldDirty_ = true;
    bool placedByOrigin_ = false;

    bool visible_ = true;
    bool inScene_ = false;
    bool paused_ = false;
    Ref<ShaderProgram> program_;
    // Running actions and callbacks; most nodes have none.
    std::unique_ptr<NodeRunner> runner_;
};

}
