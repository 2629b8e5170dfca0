#pragma once

#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/FanTool.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <optional>
#include <set>
#include <source_location>

namespace engine {
class Sprite;
}
class Batch;
class HtmlLabel;
class ProductiveMapObject;
class Recipe;
class ScaleButton;
class SowingButton;
class SowingSlotButton;
class TreeMapObject;
struct Placement;
struct productInfo;

// The ring of seeds and tools around a map object. A tap on one applies it to that object; dragged, it works
// on every object of the kind that it passes.
//
// There is one only while it is open, and each opening makes a new one. A fan that is closed lasts until the
// end of the frame and does nothing any more, so whatever it calls may close it.
class SowingFan : public ButtonsProtocol, public NQSingleton<SowingFan>, public MapObjectDestroyingProtocol {
public:
    using RecordPtr = std::shared_ptr<MapObjectDataBase>;

    // While there is one, no other tool is offered.
    static inline FanTool uniqueTool = NoTool;

    SowingFan();
    ~SowingFan() override;

    // For a tap on that slot; a negative one is none, or one of GrowProgress's building sites. Work that is
    // under way gets the growth popup. With nothing to offer the fan closes.
    void showForObject(int objectId, int slot);
    void showLongPressMode(int objectId, bool animated);
    void hideSowingFan();

    // A finger holds a tool, and works on what it passes.
    static bool isToolDragged() { return existing() && existing()->dragging_; }

    // The object's point on the screen.
    ACCESSORS(engine::Point, TouchInScreenCoordsAtOpenTime, touchInScreenCoordsAtOpenTime_)
    // On during the harvest that follows a speed-up.
    ACCESSORS(bool, IsAfterSpeedup, isAfterSpeedup_)
    virtual int getCurrentObjectId() const { return currentObjectId_; }
    RecordPtr getCurrentData() const; // null for none

    // The place, from the centre of the screen, for something with those edges: over the object, but all on
    // the screen. The map can scroll to bring the object there. What shows prices leaves the player's money
    // in view, and the buttons at the lower corners.
    engine::Point correctFanAndMapPos(std::vector<float>& xs, std::vector<float>& ys, bool moveMap,
                                      bool showsPrices);
    // In ring order.
    std::vector<SowingButton*> getItems() const;

    void objectDestroying(BaseMapObject* object) override;
    bool onBackKey() override;
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override { touchesEnded(touches); }

private:
    enum class Mode { None, Object, Production, LongPress };
    struct RingPlace {
        SowingButton* item;
        engine::Sprite* arrow;
    };

    // Degrees, counter-clockwise from the right; the ring runs clockwise.
    static constexpr float kStartAngle = 144;
    static constexpr float kSectorAngle = 36;
    static constexpr float kFadeTime = 0.1f;
    static constexpr const char* kPath = "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan"; // in reports

    // Opening and closing: SowingFan.cpp
    bool isClosed() const { return existing() != this; }
    bool checkChildren(const std::source_location& caller = std::source_location::current());
    void observeObjectsOfKind(const std::string& kind);
    void clearDestroyingMapObjectObservers();
    void present(bool takesTouchesAtOnce = false);
    void fanShowAnimatonFinished();
    void lockMapClicking(bool lock);
    void lockInterface(bool lock);
    void letGoOfMap();

    // What is offered: SowingFanModes.cpp
    void showObjectMode(const MapObjectDataBase& record, int slot);
    void showTreeMode(const MapObjectDataBase& record);
    void showChestMode();
    void showDestroyMode(const MapObjectDataBase& record);
    void showHarvestMode(const MapObjectDataBase& record);
    void showSowMode(const MapObjectDataBase& record);
    void showLongPressTools(const MapObjectDataBase& record);
    void showNextPage();
    void addTool(FanTool tool, const std::string& picture, bool animated = true);
    void addRecipes(const std::vector<int>& recipeIds, std::size_t first, std::size_t count, int runs,
                    bool animated);

    // The ring and its place: SowingFanRing.cpp
    static float calcDelay(int place);
    float calcAngle(int place) const { return startAngle_ - static_cast<float>(place) * sectorAngle_; }
    engine::Point calcPosition(int place) const;
    int itemsCount() const { return static_cast<int>(ring_.size()); }
    SowingButton* addFanSlot(FanTool tool, int itemId, int count, const std::string& picture, bool animated);
    void flyOut(Node* node, engine::Point target, bool animated) const;
    void removeAllButtonsFromFan();
    void enableSowingMode();
    void disableSowingMode();
    void fadeOutPressedArrow();
    void reposSowingFanToDefault();
    void updateItemCounts();

    // Touches: SowingFanTouches.cpp
    void handleTouch(const engine::Touch* touch);
    void handleMoving(const engine::Touch* touch);
    void handleEnd(const engine::Touch* touch);
    void strokeTo(const engine::Touch* touch);
    void touchOject(const engine::Touch* touch);
    bool hasWorkFor(const BaseMapObject& object) const; // for the tool that is dragged
    void handlePressedButton(const SowingButton* item);

    // What the tools do: SowingFanTools.cpp
    void tryApplyTool(int objectId);
    void harvest(ProductiveMapObject& object, const MapObjectDataBase& record);
    void sow(const ProductiveMapObject& object, const MapObjectDataBase& record, int recipeId);
    void applyToTree(TreeMapObject& tree, FanTool tool);
    void destroyDecoration();
    void rotateCurrentObject();
    void putAwayCurrentObject();
    void deleteCurrentObject();
    void offerMissingGoods(const BaseMapObject* object, int recipeId, int times);
    void displaySowingCosts(const std::map<int, int>& costs, int times);
    static void showFullStorageMessage(const MapObjectDataBase& record, int recipeId);

    // What is shown of a factory: SowingFanQueue.cpp
    void checkForSpecialSlots(const MapObjectDataBase& record); // the title, the slots and their prices
    void removeSpecialSlots(const MapObjectDataBase& record);
    engine::Point getPosForSlot(int slot, float width) const;
    // For what may come while it is open: nothing is to move away under the finger.
    void reserveRoom(const MapObjectDataBase& record);
    void addToQueueView(AButton* button, const Placement& place); // which hangs by its upper edge
    engine::Sprite* addRecipePicture(int recipeId);               // null for none
    SowingSlotButton* addProductionButton(int slot, const productInfo& product);
    void showSpeedupButton(const AButton& slotButton, const Recipe& recipe);
    void showBuyMoreSlotsButton(const MapObjectDataBase& record);
    void showUpgrades(const MapObjectDataBase& record);

    // What is done in a factory: SowingFanProduction.cpp
    void processManufactureClick(MapObjectDataBase& record);
    bool collectProduct(MapObjectDataBase& record, int slot); // the oldest that is finished, if there is room
    void handleQueueButton(const AButton* button);
    void speedup(MapObjectDataBase& record);
    void buyMoreSlots(MapObjectDataBase& record);
    void showUpgradeWindow();
    bool isPriceAt(engine::Point point) const; // also while it can't be paid yet
    SowingSlotButton* firstEmptySlotButton() const;
    void checkShowPreviewPlacingRecipe(engine::Point point);
    void checkToSowPreview();
    void checkAddProductToSlot(SowingSlotButton& button, int recipeId);

    ButtonsController* itemButtons_;
    ButtonsController* slotButtons_;
    Batch* itemBatch_; // containers and arrows
    Batch* slotBatch_;
    Batch* iconBatch_;
    HtmlLabel* titleLabel_ = nullptr;
    ScaleButton* speedupButton_ = nullptr;
    engine::Sprite* speedupPlate_ = nullptr;
    ScaleButton* buySlotButton_ = nullptr; // its data is the entry of the price
    AButton* upgradeButton_ = nullptr;
    float slotRowY_ = 0;

    Mode mode_ = Mode::None;
    int currentObjectId_ = 0;
    engine::Point touchInScreenCoordsAtOpenTime_;
    std::set<ButtonsController*> sameKindObjects_;
    bool isAfterSpeedup_ = false;

    std::vector<RingPlace> ring_;
    float startAngle_ = kStartAngle;
    float sectorAngle_ = kSectorAngle;
    std::size_t recipesPerPage_ = 0; // beside the item that turns it
    std::size_t page_ = 0;
    bool animated_ = true;
    // The edges of everything that was placed, unscaled.
    std::vector<float> fanXs_;
    std::vector<float> fanYs_;
    engine::Rect fanRect_; // from its position; there, and on the factory, a dragged recipe finds its slot

    engine::Ref<engine::Touch> finger_; // the one that it follows
    SowingButton* pressedItem_ = nullptr;
    std::optional<engine::Point> lastToolPoint_; // in the view
    engine::Point pressPoint_;
    bool dragging_ = false;
    bool arrowFadePending_ = false;
};
