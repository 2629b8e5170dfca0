/*
 * Keeps the list of objects on a map cell in step with the node tree. An object may be listed by
 * several cells, but its back pointer names just one, the cell where it stands and whose child it
 * becomes. Comparing that pointer with this cell is how the code tells standing objects from
 * linked ones. The cell also caches the rectangle that its children cover, so that whoever draws
 * the map can ask cheaply whether the cell matters.
 */
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using engine::Rect;
using engine::Ref;

static const Rect kEverywhere{-1e6f, -1e6f, 2e6f, 2e6f};

static bool checkObject(const BaseMapObject* object) {
    if (!object) reportError("mo must be not nil!");
    return object != nullptr;
}

CellPlaceholder::CellPlaceholder() { Node::setVisible(false); }

CellPlaceholder::~CellPlaceholder() {
    for (const Ref<BaseMapObject>& object : objects_) {
        // Linked objects point to another cell, which must stay set. Those that stand here would
        // keep a pointer to a destroyed cell.
        if (object->getCellPlaceholder() == this) object->setCellPlaceholder(nullptr);
    }
}

// A changed set of children makes the cached rectangle stale, and new children haven't yet been
// told that they are unseen, so both start over.
void CellPlaceholder::childrenChanged() {
    setVisible(!getChildren().empty());
    reach_.reset();
    isLeftUndrawn_ = false;
    if (MainMap* const map = MainMap::existing()) map->cellContentChanged();
}

bool CellPlaceholder::enlist(BaseMapObject* object) {
    if (!checkObject(object)) return false;
    if (std::find(objects_.begin(), objects_.end(), object) != objects_.end()) {
        reportError("This map object already added to this placeholder");
        return false;
    }
    objects_.emplace_back(object);
    return true;
}

void CellPlaceholder::addMapObject(BaseMapObject* object) {
    // Listing comes first: a duplicate is turned away before its parent is touched, and the list's
    // reference holds the object while it has no parent.
    if (!enlist(object)) return;
    object->setCellPlaceholder(this);
    object->removeFromParent();
    addChild(object, 0);
}

void CellPlaceholder::setLinkedMapObject(BaseMapObject* object) { enlist(object); }

bool CellPlaceholder::removeMapObject(BaseMapObject* object) {
    if (!checkObject(object)) return false;
    // The list may hold the last reference, and the object is still used after it is erased.
    const Ref<BaseMapObject> hold(object);
    if (std::erase(objects_, hold) == 0) return false;
    if (object->getCellPlaceholder() == this) {
        object->setCellPlaceholder(nullptr);
        object->removeFromParent(false);
    }
    return true;
}

void CellPlaceholder::moveAllMapObjectsToPlaceholder(CellPlaceholder* other) {
    if (!other) return reportError("newPh must be not nil!");
    other->setLayerId(std::exchange(layerId_, 0));
    // Walks over a copy, since removeMapObject erases from objects_ in the loop.
    for (const Ref<BaseMapObject>& object : getCopyOfAllPlaceholderObjects()) {
        if (object->isLand()) continue;
        const int zOrder = object->getZOrder();
        // Must be read before the removal, which clears the back pointer.
        const bool standsHere = object->getCellPlaceholder() == this;
        removeMapObject(object.get());
        standsHere ? other->addMapObject(object.get()) : other->setLinkedMapObject(object.get());
        // Being added sets the z order to 0, so the old one is put back.
        object->setZOrder(zOrder);
        if (standsHere) object->updateSelfRect();
    }
}

void CellPlaceholder::carryTo(engine::Point position) {
    setPosition(position);
    for (const Ref<BaseMapObject>& object : objects_) {
        if (object->getCellPlaceholder() == this) object->updateSelfRect();
    }
}

BaseMapObject* CellPlaceholder::getPlaceholderOwner() const {
    BaseMapObject* owner = nullptr;
    for (const Ref<BaseMapObject>& object : objects_) {
        // The first owner found counts unless land follows, which replaces it. Walkers and other
        // objects that don't own the cell are passed over.
        if (object->getIsPlaceholderOwner() && (!owner || object->isLand())) owner = object.get();
    }
    return owner;
}

CellPlaceholder::Objects CellPlaceholder::getCopyOfAllPlaceholderObjects() const { return objects_; }

void CellPlaceholder::destroyEmtyContainers() {
    if (objects_.empty()) objects_.shrink_to_fit();
}

Rect CellPlaceholder::findReach() const {
    Rect reach;
    for (const Ref<Node>& child : getChildren()) {
        // A single child of another kind makes the cell count as reaching everywhere, so it is
        // drawn too often rather than missed.
        const auto* const object = dynamic_cast<const BaseMapObject*>(child.get());
        // How far other children reach is not known.
        if (!object || object->getCellPlaceholder() != this) return kEverywhere;
        reach = reach.united(object->getSelfRect());
    }
    return reach;
}

bool CellPlaceholder::showsAnythingIn(const Rect& area) const {
    if (!reach_) reach_ = findReach();
    return !getChildren().empty() && reach_->intersects(area);
}

void CellPlaceholder::drawBranch() {
    isLeftUndrawn_ = false;
    Node::drawBranch();
}

void CellPlaceholder::leaveUndrawn() {
    // The flag is set before the walk, so the children can already read it when their turn comes.
    isLeftUndrawn_ = true;
    Node::drawBranch();
}

void CellPlaceholderWithCustomZOrder::setCustomZOrder(int zOrder) {
    // setZOrder does nothing in this class, so the value is stored directly. The parent, if there
    // is one, must then sort its children anew.
    storeZOrder(zOrder);
    if (Node* const parent = getParent()) parent->reorderChild(this, zOrder);
}
