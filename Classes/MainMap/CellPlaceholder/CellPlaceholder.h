#pragma once

#include "engine/node/Node.h"

#include <optional>
#include <vector>

class BaseMapObject;

// A cell of the map: the parent of the objects that stand on it. It also knows those that only cover it.
// It is visible while it has children.
class CellPlaceholder : public engine::Node {
public:
    using Objects = std::vector<engine::Ref<BaseMapObject>>;
    // The z order of cells that float above the map.
    static constexpr int kAboveAll = std::numeric_limits<int>::max();

    CellPlaceholder();
    ~CellPlaceholder() override;

    // In the grid; for the cells of a lifted object, within its footprint.
    virtual int getX() const { return x_; }
    virtual void setX(int x) { x_ = x; }
    virtual int getY() const { return y_; }
    virtual void setY(int y) { y_ = y; }
    // The mark that objects leave: the id of its owner, -100 for a road, 1 inside an expansion area.
    virtual int getLayerId() const { return layerId_; }
    virtual void setLayerId(int id) { layerId_ = id; }

    // Becomes the object's cell and parent. An object that still has a parent loses its actions.
    void addMapObject(BaseMapObject* object);
    // For the further cells of a footprint: the object stays where it is.
    void setLinkedMapObject(BaseMapObject* object);
    // Whether it was there. The object keeps its actions.
    bool removeMapObject(BaseMapObject* object);
    // With the layer id, but not the land to which the cell belongs.
    void moveAllMapObjectsToPlaceholder(CellPlaceholder* other);
    // Moves a lifted cell, and tells what stands on it.
    void carryTo(engine::Point position);

    bool isCellEmpty() const { return objects_.empty(); }
    // The object that holds the cell, which a walker does not. Null when it is free.
    BaseMapObject* getPlaceholderOwner() const;
    // In the order in which they came; for walks during which the cell may change.
    Objects getCopyOfAllPlaceholderObjects() const;
    void destroyEmtyContainers();

    // Whether anything on it may be seen in that part of the map.
    bool showsAnythingIn(const engine::Rect& area) const;
    // One of its objects has come to be shown in another rectangle.
    void shownRectChanged() { reach_.reset(); }
    void drawBranch() override;
    // In place of drawing, for a cell far from the screen: its objects learn once that they are unseen.
    void leaveUndrawn();
    bool isLeftUndrawn() const { return isLeftUndrawn_; }

protected:
    void childrenChanged() override;

private:
    bool enlist(BaseMapObject* object);
    engine::Rect findReach() const;

    Objects objects_;
    int x_ = 0;
    int y_ = 0;
    int layerId_ = 0;
    mutable std::optional<engine::Rect> reach_; // around all that it shows; found when it is asked for
    bool isLeftUndrawn_ = false;
};

// A cell that keeps its place in the order of drawing, whatever is put on it.
class CellPlaceholderWithCustomZOrder : public CellPlaceholder {
public:
    void setZOrder(int) override {}
    virtual void setCustomZOrder(int zOrder);
};
