/*
 * Opens the fan, gives it its place on the screen and closes it again. The two opening methods
 * demand an unused fan, note the mode and the object, have the ring filled, and end in present(),
 * which shows the result or closes a fan that has nothing to offer. While it lives it holds locks
 * on the map, and observers on objects of the same kind; letGoOfMap() gives these back. Closing
 * detaches the singleton first, so code that is still running in the old fan can tell by
 * isClosed() that it must stop.
 */
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/input/TouchDispatcher.h"

using namespace engine;

// Three below the largest 32-bit int, so it stays above nearly all else on the base node.
static constexpr int kZOrder = 2147483644;
// Before the map.
static constexpr int kTouchPriority = -1000;
// Two button controllers and three batches, all from the constructor. Whoever adds a child there
// must raise this, or checkChildren() refuses every opening.
static constexpr int kChildrenOfNewFan = 5;

SowingFan::SowingFan()
    : itemButtons_(addTo(this, ButtonsController::create(this, false, 0), at(0, 0).z(10))),
      slotButtons_(addTo(this, ButtonsController::create(this, false, 0), at(0, 0).z(-1))),
      itemBatch_(addBatch(this, "Interface")), slotBatch_(addBatch(this, "Interface", -2)),
      iconBatch_(addBatch(this, "Icons")) {
    // A long press keeps this point; showForObject() replaces it with that of the object.
    if (const MainMap* const map = MainMap::existing())
        touchInScreenCoordsAtOpenTime_ = map->getLastTouchInScreenCoords();
    setScale(Window::getWindowScale());
    setKeypadEnabled(true);
}

// Also covers a fan that is destroyed without hideSowingFan(). After a normal close letGoOfMap()
// runs here a second time, which only lifts locks that are already gone. The map may have been
// destroyed before the fan, so it is asked for by existing().
SowingFan::~SowingFan() {
    letGoOfMap();
    MainMap* const map = MainMap::existing();
    if (map && mode_ == Mode::Object) map->clecnupButtonsCast();
}

SowingFan::RecordPtr SowingFan::getCurrentData() const {
    return UserController::instance()->getMapObjectDataForObjectId(currentObjectId_);
}

// --- Opening ---

bool SowingFan::checkChildren(const std::source_location& caller) {
    const int count = getChildren().count();
    if (count == kChildrenOfNewFan) return true;
    reportErrorIn(
        kPath,
        formatString("SowingFan have %d childs, but normal is %d\n. Possible, SowingFan wasn't cleanup. "
                     "Do it now.",
                     count, kChildrenOfNewFan),
        caller);
    return false;
}

// Each way out either passes through hideSowingFan(), which lifts the scroll lock again, or hands
// over to present(), directly or by processManufactureClick().
void SowingFan::showForObject(int objectId, int slot) {
    if (!checkChildren()) return hideSowingFan();
    // This fan was already used. Closing it frees the singleton, so instance() makes a new one
    // that takes the call; nothing of the old ring has to be cleaned up.
    if (mode_ != Mode::None) {
        hideSowingFan();
        return instance()->showForObject(objectId, slot);
    }
    MainMap& map = *MainMap::instance();
    map.setLockMapScrolling(this, true);
    currentObjectId_ = objectId;
    const RecordPtr record = getCurrentData();
    const auto* const object = MapController::instance()->getObject<AnimatedMapObject>(objectId);
    if (!record || !object || object->getIgnoreClicks()) return hideSowingFan();
    touchInScreenCoordsAtOpenTime_ = map.getScreenCoordsOfObject(object);

    // Building sites have no tools: the popup takes over, and the fan goes before it was ever on
    // the scene.
    if (slot == GrowProgress::kMineSlot || slot == GrowProgress::kTrainStationSlot) {
        GrowProgress::instance()->showForMapObject(objectId, slot);
        return hideSowingFan();
    }
    arrowFadePending_ = true;
    const std::string& kind = record->typeChoice;
    // Returns here because processManufactureClick() calls present() itself, or closes the fan.
    if (kind == "manufacture" || kind == "fabric") {
        mode_ = Mode::Production;
        return processManufactureClick(*record);
    }
    mode_ = Mode::Object;
    if (kind == "bed" || kind == "decoration" || kind == "tree" || kind == "chest")
        observeObjectsOfKind(kind);
    // Either may close the fan or leave the ring empty; present() deals with both.
    kind == "tree" ? showTreeMode(*record) : showObjectMode(*record, slot);
    present();
}

void SowingFan::showLongPressMode(int objectId, bool animated) {
    if (!checkChildren()) return hideSowingFan();
    if (mode_ != Mode::None) {
        hideSowingFan();
        return instance()->showLongPressMode(objectId, animated);
    }
    mode_ = Mode::LongPress;
    animated_ = animated;
    currentObjectId_ = objectId;
    // Without a record the ring stays empty, and present() closes the fan.
    if (const RecordPtr record = getCurrentData()) showLongPressTools(*record);
    present(animated);
}

void SowingFan::present(bool takesTouchesAtOnce) {
    // A factory has its queue to show in any case.
    if (isClosed() || (ring_.empty() && mode_ != Mode::Production)) return hideSowingFan();
    BaseGameNode::instance()->addChild(this, kZOrder);
    if (takesTouchesAtOnce) {
        fanShowAnimatonFinished();
    } else {
        // Touches wait until the items have flown out: 0.1 seconds, and on top the delay that
        // calcDelay() gives for the length of the ring.
        runAction(Sequence::create({Delay::create(0.1f + calcDelay(itemsCount())),
                                    Call::create([this](Node*) { fanShowAnimatonFinished(); })}));
    }
    // Must come after the ring and the queue are built, since the place is worked out from the
    // edges that they left in fanXs_ and fanYs_.
    setPosition(correctFanAndMapPos(fanXs_, fanYs_, true, mode_ == Mode::Production));
}

void SowingFan::fanShowAnimatonFinished() { TouchDispatcher::instance().setPriority(this, kTouchPriority); }

// --- The objects that a stroke can reach ---

void SowingFan::observeObjectsOfKind(const std::string& kind) {
    for (const auto& [id, record] : *UserController::instance()->getMapObjects()) {
        if (record->typeChoice != kind) continue;
        // The player's data can name objects that are not on the map now; those are passed over.
        BaseMapObject* const object = MapController::instance()->getObjectFromContainer(id);
        if (!object) continue;
        // The set holds bare pointers. The observer is what takes one out before its object dies,
        // so the two lines belong together.
        sameKindObjects_.insert(object->getButtons());
        object->addDestroyingObserver(this);
    }
}

// An object that is not in the set means that set and observers no longer match, which is
// reported.
void SowingFan::objectDestroying(BaseMapObject* object) {
    if (sameKindObjects_.erase(object->getButtons()) == 0) reportError("Erasing of object failed");
}

// The set is emptied before the loop, so a later call, as from the destructor, finds nobody to
// sign off from. The cast relies on the target of an object's controller being that object.
void SowingFan::clearDestroyingMapObjectObservers() {
    for (const ButtonsController* const buttons : std::exchange(sameKindObjects_, {}))
        static_cast<BaseMapObject*>(buttons->getTarget())->removeDestroyingObserver(this);
}

// --- Locks, and closing ---

void SowingFan::lockMapClicking(bool lock) {
    if (MainMap* const map = MainMap::existing()) map->setLockMapClicking(this, lock);
}

void SowingFan::lockInterface(bool lock) {
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->setLockMapInteface(this, lock);
}

// The locks are set and lifted in the name of this fan, so it passes itself each time. May run
// more than once.
void SowingFan::letGoOfMap() {
    clearDestroyingMapObjectObservers();
    if (MainMap* const map = MainMap::existing()) map->setLockMapScrolling(this, false);
    lockMapClicking(false);
    lockInterface(false);
}

// The order matters. The check keeps a second call from giving up the reference twice. After
// resetInstance() isClosed() is true, and a new fan can be made at once. The reference goes last,
// by autorelease() and not at once, because callers go on to read members after this returns.
void SowingFan::hideSowingFan() {
    if (isClosed()) return;
    resetInstance();
    letGoOfMap();
    removeFromParent();
    // The reference that its creation gave; the caller may still use it.
    autorelease();
}

bool SowingFan::onBackKey() {
    // The popup is asked for by existing(), so that none is made only to be hidden.
    hideSowingFan();
    // What it belonged to: the popup over the same object, and the object that is lifted.
    if (GrowProgress* const popup = GrowProgress::existing()) popup->hide();
    MainMap::instance()->settleMovingObject();
    return true;
}
