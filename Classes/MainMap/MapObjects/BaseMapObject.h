#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "EngineExtensions/GameButtons/ButtonsProtocol.h"
#include "NQ/Accessors.h"

#include <set>
#include <string>
#include <vector>

class BaseMapObject;
class ButtonsController;
class CellPlaceholder;
class MapObjectButton;
class MapObjectDataBase;

class MapObjectDestroyingProtocol {
public:
    virtual ~MapObjectDestroyingProtocol() = default;
    // Only the base of the object is left by then.
    virtual void objectDestroying(BaseMapObject* object) = 0;
};

// Base of everything that stands on the map. It finds its record by the object id. A footprint reaches from
// its origin cell, the object's parent, towards larger x and smaller y.
class BaseMapObject : public ButtonsProtocol, public CallerProtocol {
public:
    // The farm's size, in cells.
    static inline int mapWidth = 0;
    static inline int mapHeight = 0;
    // The part of the map layer that is on the screen.
    static inline engine::Rect screenRect;

    BaseMapObject();
    ~BaseMapObject() override;

    int getObjectId() const { return objectId_; }
    void setObjectId(int id);
    std::shared_ptr<MapObjectDataBase> getObjectData() const; // null for none

    // Takes the cells that its record names, and joins the map controller's objects.
    virtual bool placeWholeObjectAtPlaceholder(CellPlaceholder* cell);
    // After the placement, and again with every load of the map.
    virtual void start() {}
    // Nothing is left of an object that nobody else keeps.
    virtual void removeFromMap();
    void changeObjectPosition(engine::Point cell);
    // The cell by which a footprint is sorted among its neighbours.
    static void getXcYc(const MapObjectDataBase* record, int& xc, int& yc);

    // Null off the map. Only cells set it.
    CellPlaceholder* getCellPlaceholder() const { return cell_; }
    void setCellPlaceholder(CellPlaceholder* cell) { cell_ = cell; }
    // Whether it holds its cells, as a building does and a walker does not.
    bool getIsPlaceholderOwner() const { return isPlaceholderOwner_; }
    void setIsPlaceholderOwner(bool owner) { isPlaceholderOwner_ = owner; }
    // An area of land never leaves its cells. While locked it is their owner, whatever else stands on them.
    virtual bool isLand() const { return false; }

    // The touch is null for a click that the game makes.
    virtual void onClick(engine::Touch* touch);
    virtual bool ignoreClickIfNotUsersObject() const { return true; }
    ACCESSORS(bool, NeedIgnoreClick, needIgnoreClick_)
    ACCESSORS(std::string, ClickSoundName, clickSoundName_)
    virtual ButtonsController* getButtons() const { return buttons_; }
    virtual void setButtons(ButtonsController* buttons) { buttons_ = buttons; }
    // Whether that point of the screen is on its hit button, and the button is switched on.
    bool isHitAt(engine::Point point) const;
    // Whether one of its pictures can be seen there, if nothing stands before it.
    bool showsAt(engine::Point point) const;

    // What can be hit and what is shown. Their origin is their middle, counted from the object's position.
    virtual engine::Rect touchFrame() { return {}; }
    virtual engine::Rect visibleFrame() { return {}; }
    // After either has changed.
    void updateFrame();
    // What it shows, in the map layer. It is drawn only while that meets the screen.
    virtual engine::Rect getSelfRect() const { return selfRect_; }
    virtual void updateSelfRect();
    bool getIsOnScreen() const { return isOnScreen_; }
    // Called in every frame near the screen; farther off, at least once after it left the screen.
    void drawBranch() override;

    virtual void setFlipX(bool) {}
    // Reach its children.
    void setColor(engine::Color color) override;
    void setOpacity(std::uint8_t opacity) override;

    // Moves over the map, during which it changes to the cells that it passes. Speeds are points a second.
    void moveToCell(int x, int y);
    float moveToPoint(engine::Point offset, float speed); // gives the duration
    virtual void processObjectMove(float progress);
    virtual void onObjectMoveComplete() {}
    void finishMoving(); // where it is
    void abortMoving();  // at the end of its way
    // Changes to the cell under its position.
    virtual void reorderZ(float = 0);
    void update(float seconds) override;

    // Moving mode: all that stands on its footprint is lifted onto cells that float above the map.
    bool haveLongPressAction() const;
    bool getMovingMode() const { return movingMode_; }
    virtual void setMovingMode(bool moving) { movingMode_ = moving; }
    void enableMovingMode();
    CellPlaceholder* getMainMovingPlaceholder() const; // null outside moving mode
    void moveMovingPlaceholders(engine::Point delta);
    bool isClickedMovingObjectCell(const CellPlaceholder* cell) const;
    virtual bool canPlaceWholeObjectAtPlaceholder(CellPlaceholder* cell);
    virtual void rotateObject();
    void finishMovingModeAtPos(int x, int y);
    // Lands it where and as it stood.
    void cancelMovingMode();
    void removeMovingObject();

    void addDestroyingObserver(MapObjectDestroyingProtocol* observer) { observers_.insert(observer); }
    void removeDestroyingObserver(MapObjectDestroyingProtocol* observer) { observers_.erase(observer); }

protected:
    void setSelfRect(const engine::Rect& rect);
    // For what stands on a single cell, whatever its footprint, and leaves no mark on it.
    bool placeOnCell(CellPlaceholder* cell);
    void leaveCell();

private:
    void leaveCells(const MapObjectDataBase& record);
    void stopSteering();

    ButtonsController* buttons_ = nullptr;
    MapObjectButton* hitButton_ = nullptr;
    CellPlaceholder* cell_ = nullptr;
    std::vector<engine::Ref<CellPlaceholder>> movingPlaceholders_; // the first one is the main one
    std::set<MapObjectDestroyingProtocol*> observers_;
    std::string clickSoundName_;
    engine::Rect selfRect_;
    engine::Point moveStart_; // in the map layer
    engine::Point moveTarget_;
    int objectId_ = 0;
    bool isPlaceholderOwner_ = true;
    bool isOnScreen_ = true;
    bool needIgnoreClick_ = false;
    bool movingMode_ = false;
    bool wasFlippedWhenLifted_ = false;
};

// Reports an empty one.
bool checkAnimationName(const std::string& name);

// An autoreleased object with that picture; null when there is no such picture.
template <class T>
T* createMapObject(const std::string& animationName, bool batching = true) {
    if (!checkAnimationName(animationName)) return nullptr;
    T* const object = engine::autoreleased(new T);
    return object->initWithAnimationName(animationName, batching) ? object : nullptr;
}

// The same for the buildings that a farm has once. One that is there already is given the picture.
template <class T>
T* createSingletonMapObject(const std::string& animationName, bool batching = true) {
    if (!checkAnimationName(animationName)) return nullptr;
    T* const object = T::existing() ? T::existing() : engine::autoreleased(T::instance());
    return object->initWithAnimationName(animationName, batching) ? object : nullptr;
}
