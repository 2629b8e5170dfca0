#pragma once

#include "Classes/MainMap/MainMapLayer.h"
#include "Classes/Network/UntoldProtocol.h"
#include "Classes/Occasions/DayNightHold.h"
#include "NQ/Accessors.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

#include <memory>
#include <optional>
#include <set>

class AButton;
class BaseMapObject;
class Batch;
class ButtonsController;
class CellPlaceholder;
class MapScenery;

// The farm on the screen: its scenery, its cells with their objects, and what a touch on them means.
class MainMap : public MainMapLayer, public NQSingleton<MainMap>, public UntoldProtocol {
public:
    using Controllers = std::set<ButtonsController*>;
    using Cells = std::set<CellPlaceholder*>;

    MainMap();
    ~MainMap() override;

    // Builds ground, sky, hills and tiles anew, for the time of day.
    void createStaticBack();
    void enableSnow(bool) {}
    virtual Batch* getTilesBatch() const { return tilesBatch_; }
    virtual void setTilesBatch(Batch* batch) { tilesBatch_ = batch; }
    virtual Node* getRoadLayer() const { return roadLayer_; }
    virtual void setRoadLayer(Node* layer) { roadLayer_ = layer; }
    // A cell above everything, outside the grid.
    virtual CellPlaceholder* getRainHolder() const { return rainHolder_; }
    // The cells that carry floating messages, which keep their size on the screen.
    virtual Cells& getMapMessageCells() { return messageCells_; }
    virtual void setMapMessageCells(Cells cells) { messageCells_ = std::move(cells); }

    // The house, the road and what stands along it.
    void showMiddleOfFarm();
    void updateViewportRectStat() override;
    // While the map scrolls by itself.
    void update(float seconds) override;
    void drawBranch() override;
    // Only cells near the screen are drawn. Tell of what comes to be shown in another rectangle.
    void shownRectChanged(const engine::Rect& from, const engine::Rect& to);
    void cellContentChanged() { nearbyArea_.reset(); }

    // The position of the layer that has the cell in the middle of the screen.
    static engine::Point getPosOfCell(float x, float y);
    // For a point of the layer; the cell whose own point it is. Null outside the grid.
    CellPlaceholder* getCellAtPos(engine::Point point) const;
    // For a point of the screen; the cell in whose diamond it lies. Null outside the grid.
    CellPlaceholder* getCellAtScreenPos(engine::Point point) const;
    // The x and y of the cell under the object, or under an offset from its cell.
    engine::Point getCellMapCoords(const BaseMapObject* object) const;
    engine::Point getRelativeCellMapCoords(const BaseMapObject* object, engine::Point offset) const;
    static engine::Point getDeltaCellFromOffset(float dx, float dy);
    // From the lower left corner of the screen. (0, 0) for null and off the map.
    engine::Point getScreenCoordsOfObject(const BaseMapObject* object) const;
    // The place of the node's anchor, from the centre of the screen. (0, 0) for null.
    engine::Point getScreenCoordsOfNodeInWindow(const Node* node) const;

    // The hit areas of the objects.
    void addMapObjectButtonController(ButtonsController* controller) { controllers_.insert(controller); }
    void removeMapObjectButtonController(ButtonsController* controller) { controllers_.erase(controller); }
    // An object that presses its own button has it released by the next clean-up, at the end of the touch.
    void mapObjectButtonPushed(AButton* button);
    void clecnupButtonsCast();
    // The owner of the touched cell, or else the foremost of those objects (null: of all) that is hit.
    BaseMapObject* getClickedMapObject(const engine::Touch* touch, const Controllers* controllers) const;
    // Whose picture is foremost at that point of the screen, among all that can be tapped.
    BaseMapObject* getSeenObject(engine::Point point);
    // Which object a finger means there. Null for the ground.
    BaseMapObject* findTouchedObject(engine::Point point);

    // Id 0 switches all objects; while they are off, single ones can be switched on.
    void enableMapObject(int objectId, bool enable);
    bool getAreMapObjectsDisabled() const { return allowedObjectIds_.has_value(); }
    // The map takes no touches while any node locks.
    void setLockMapClicking(const Node* node, bool lock);
    bool getLockMapClicking() const { return !clickLocks_.empty(); }
    bool canTouchMainMap() const;

    void registerTouches() override;
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override;
    // For windows that hand their touches on: no lock holds for these.
    void touchesBeganRedirect(const engine::TouchSet& touches);
    void touchesMovedRedirect(const engine::TouchSet& touches);
    void touchesEndedRedirect(const engine::TouchSet& touches);
    // The window goes while the finger is down: the rest of the touch comes from the screen.
    void adoptGesture() { isOwnGesture_ = true; }
    // What a finger does to objects, without the scrolling.
    void handleMoving(engine::Touch* touch);
    void handleEnd(engine::Touch* touch);

    virtual BaseMapObject* getCurClickedMapObject() const { return clickedObject_.get(); }
    virtual bool getIsMapDraggingStarted() const { return isMapDraggingStarted_; }
    virtual engine::Point getLastTouchInScreenCoords() const { return lastTouchPoint_; }
    // Puts down what is being moved first.
    void setClickedObject(BaseMapObject* object);
    void unselectClickedObject();
    void resetCurClickedMapObject() { clickedObject_ = {}; }
    void stopLongPressAnimation();

    // Moving mode: a long press lifts the clicked object, a tap elsewhere puts it down.
    ACCESSORS(bool, IsMoveObjectAllowed, isMoveObjectAllowed_)
    virtual BaseMapObject* getCurSessionMovingObject() const { return movingObject_.get(); }
    // Whether a finger holds it.
    bool isCarrying() const { return isMoving() && clickedObject_; }
    // How far from the finger what it carries is held, on the screen, so that it can be seen.
    engine::Point getLift() const { return isCarrying() ? lift_ : engine::Point(); }
    void processLongPressAction();
    // It blinks where it can stand, and is red elsewhere.
    void showCanPlaceMovingObject(CellPlaceholder* cell);
    // Scrolls when that point of the screen is near an edge.
    void followMapToMovingObject(engine::Point point);
    void finishMovingObjectAtCurrentPos();
    // Where it can't stand, a new object is dropped and an old one goes back.
    void guardWrongObjectPlacing();
    void guardBuyOrTakeFromStorage();
    // What comes out of the shop and is not paid for yet goes back there. A lesson asks for it again.
    void dropPurchase();
    // When the player is called away from it: it stays where it may stand, and else goes back. What comes out
    // of the shop is neither paid for nor taken from the storage yet, and is gone.
    void settleMovingObject();
    void tellServer() override { settleMovingObject(); }
    // As if it had never been lifted.
    void putBackMovingObject();
    void resetMoving();
    void resetMovingMode() { state_ = State::Normal; }
    void resetCurrentSessionMovingObject() { movingObject_ = {}; }
    void cleanupMainMapBeforeReconnect();

protected:
    void zoomChanged() override;
    void childrenChanged() override { nearbyArea_.reset(); }

private:
    enum class State { Normal = 1, Moving = 3 };

    static constexpr engine::Color kNormalColor{255, 255, 255};
    static constexpr engine::Color kSelectedColor{148, 148, 148};
    static constexpr int kLongPressTag = 43074; // of the wait on the map, and of the blinking on the object
    static constexpr const char* kPath = "jni/../../Classes/MainMap/MainMap"; // in reports

    const std::vector<engine::Ref<Node>>& getNearbyChildren(); // in the order of drawing
    void gatherNearbyChildren();

    bool isLockedByOthers();
    engine::Touch* getMeantTouch(const engine::TouchSet& touches) const;
    void handleTouch(engine::Touch* touch);
    void endTap(engine::Touch* touch);
    void releaseLocks();
    void abandonGesture();
    void forgetGesture();
    BaseMapObject* findObjectByPlace(engine::Point point) const;
    BaseMapObject* processMapButtonClick(engine::Point point) const;
    bool isSmallOnScreen(const BaseMapObject& object) const;
    bool isAllowed(const BaseMapObject& object) const;
    void clickObject(BaseMapObject* object);
    void startLongPressRing();
    void onLongPress();

    bool isMoving() const { return state_ == State::Moving; }
    bool isMovingNewObject() const;
    CellPlaceholder* getCellUnderMovingObject() const;
    void grabAt(const BaseMapObject* object, engine::Point finger);
    void clickWhileMoving(BaseMapObject* object);
    void applyStartOffsetForMovingObject();
    void carryMovingObject(engine::Point point);
    void endCarrying();
    void endBuying(bool canStand);
    void reopenFanOfMovingObject();
    void discardMovingObject();
    void dropLostPurchase(float);
    void endMoving();

    std::unique_ptr<MapScenery> scenery_;
    Batch* tilesBatch_ = nullptr;
    Node* roadLayer_ = nullptr;
    Node* touchGrid_ = nullptr; // its coordinates are those of the cells
    CellPlaceholder* rainHolder_ = nullptr;
    Cells messageCells_;

    // The children that show something in an area around the screen; no area while they are not known.
    std::vector<engine::Ref<Node>> nearbyChildren_;
    std::optional<engine::Rect> nearbyArea_;

    Controllers controllers_;
    std::vector<engine::WeakRef<AButton>> pushedButtons_;
    std::set<const Node*> clickLocks_;
    std::optional<std::set<int>> allowedObjectIds_; // none while all are allowed

    engine::WeakRef<BaseMapObject> clickedObject_;
    engine::Ref<engine::Touch> lastTouch_;
    engine::WeakRef<Node> longPressRing_;
    engine::Point lastTouchPoint_;
    engine::Point touchStart_;
    bool isMapDraggingStarted_ = false;
    bool isOwnGesture_ = false; // it came from the screen, not through a window

    State state_ = State::Normal;
    engine::WeakRef<BaseMapObject> movingObject_;
    engine::WeakRef<CellPlaceholder> returnCell_;
    engine::Point startOffset_; // on the screen, from the finger to the cell of what it carries
    engine::Point lift_;        // the part of it that is not where the finger took hold
    std::optional<DayNightHold> dayNightHold_; // while a finger carries something
    bool savedFlip_ = false;
    bool isMoveObjectAllowed_ = true;
    bool hasLeftEdge_ = false; // what comes out of the shop, at an edge, takes the map along only then
    Listening<UntoldProtocol> listening_{this};
};
