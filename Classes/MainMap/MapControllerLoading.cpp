/*
 * Builds the map in short steps, so that the screen keeps moving, and then starts the game on it.
 * loadMap() stops an earlier load and clears the map if day or night has changed; startLoading()
 * resets the lists and makes the first step; loadNextMapObject() calls itself by timer until no
 * record is left and loadSome() finishes. loadingObjects_ is set only while records are being
 * worked through, and isMapLoaded_ only after the last of them. switchDayNight() changes a
 * finished map in place, without a new load.
 */
#include "Classes/AchievementController/AchievementController.h"
#include "Classes/Bank/TapjoyPlatform.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/DailyBonus/DailyBonusHelper.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/GlobalEvent/GlobalEventController.h"
#include "Classes/LoadingScreen/ProgressDispatcher.h"
#include "Classes/MainMap/DayChange.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/GlobalEventMapObject.h"
#include "Classes/MainMap/Rain/Rain.h"
#include "Classes/Market/Market.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/ResourceBar/ResourceBarController.h"
#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Profiler.h"
#include "engine/file/Files.h"
#include "engine/graphics/TextureCache.h"

// Building the map step by step, and what follows when it is whole.

using engine::Ref;

// The timer call is registered under this id and breakLoading() cancels it by the same one, so no
// other call may use it.
static constexpr int kLoadingStepId = 6431;
static constexpr float kStepSeconds = 1 / 60.0f;
// Only newly made objects count. Fifty new ones take steps of 20, 20 and 10, and a fourth call
// finds the end.
static constexpr int kNewObjectsInStep = 20;

static std::string farmCachePath() { return engine::files::writableDirectory() + "ObjectsCache.amf"; }

// Opens the window from which the player set out for this farm.
static void handleEntryPoint() {
    UserController& user = *UserController::instance();
    if (user.getEntryPoint() != EntryPointMarket) return;
    WindowManager::instance()->addWindow(Market::instance());
    user.setEntryPoint(EntryPointNone);
}

void MapController::saveUserFarmInCache(const NQ::NQAmfCpp& objects) { objects.save(farmCachePath()); }

// Shows the farm as it was last saved. Without a readable file nothing changes.
void MapController::loadUserFarmFromCache() {
    NQ::NQAmfCpp objects;
    if (!objects.load(farmCachePath())) return;
    // Must be set before the records are handed over: it keeps the loading bar still and makes
    // loadSome() return before the game starts on old data.
    isStartOnLoadComplete_ = false;
    UserController::instance()->setMapObjects(objects, false);
}

MapController::TimeOfDay MapController::timeOfDay() {
    return UserController::instance()->getIsNight() ? TimeOfDay::Night : TimeOfDay::Day;
}

void MapController::switchDayNight() {
    UserController& user = *UserController::instance();
    if (dayNightState_ == TimeOfDay::None || !user.switchDayNight()) return;
    if (timeOfDay() == dayNightState_) return;
    // A map still being built is begun again. loadMap() sees that dayNightState_ differs and
    // clears away what was already made.
    if (!isMapLoaded_) return loadMap(user.getMapObjects());

    // The player is looking at the farm: what stands on it stays, and changes its pictures.
    resetMainMap();
    MainMap::instance()->createStaticBack();
    DayChange::instance()->follow();
    dayNightState_ = timeOfDay();
    createExpansions();
    // Before addBeasts(), or the new animals would be taken off with the old. Rabbits and birds
    // give way to racoons, hedgehogs and bats, or the other way round.
    removeBeasts();
    addBeasts();
    showNews();
}

void MapController::loadMap(std::shared_ptr<const MapObjects> records) {
    // From here until loadSome() sets it again, newOrder(), addGuest(), addRain() and the like do
    // nothing.
    isMapLoaded_ = false;
    breakLoading();
    resetMainMap();
    // Where he was on one farm, there may be woods on another.
    const int ownerUid = UserController::instance()->getUid();
    if (std::exchange(ownerUid_, ownerUid) != ownerUid) MainMap::instance()->showMiddleOfFarm();
    DayChange::instance()->putOff();
    // While the time of day stays the same, objects already in the container are kept, and
    // loadNextMapObject() merely starts them again.
    if (timeOfDay() != dayNightState_) {
        MainMap::instance()->createStaticBack();
        // Has to run before the local records are removed, because cleanupMap() passes over
        // objects whose getObjectData() gives nothing.
        cleanupMap();
        UserController::instance()->removeNonServerData();
        dayNightState_ = timeOfDay();
    }
    loadingObjects_ = std::move(records);
    startLoading();
    // Comes after startLoading(), which has already made the first objects, so their textures are
    // in use and stay.
    engine::TextureCache::instance().removeUnused();
}

void MapController::resetMainMap() {
    MainMap& map = *MainMap::instance();
    map.unselectClickedObject();
    map.settleMovingObject();
    map.stopLongPressAnimation();
}

void MapController::startLoading() {
    MainMap::instance()->enableMapObject(0, false);
    isGameLoading_ = true;
    isMapObjectsLoadingAtCurMoment_ = true;
    lastLoadedId_.reset();
    yardObjectIds_.clear();
    nonServerObjectIds_.clear();
    unplacedObjectIds_.clear(); // in other records the same ids may be good objects

    // The objects fill what is left of the bar.
    const ProgressDispatcher& progress = *ProgressDispatcher::instance();
    const bool isWatched = progress.hasObservers() && isStartOnLoadComplete_;
    const auto count = static_cast<float>(loadingObjects_->size());
    // With the bar at 0.6 and 200 records each one adds 0.002. An empty farm gives 0 and no
    // division by zero.
    loadingProgressStep_ = isWatched && count > 0 ? (1 - progress.getLoadingProgress()) / count : 0;
    loadingProfiler.startTimer();
    loadNextMapObject();
}

void MapController::loadNextMapObject() {
    // Holds the records for this step, even if creating an object should lead to loadingObjects_
    // being replaced.
    const std::shared_ptr<const MapObjects> records = loadingObjects_;
    if (!records) return;
    // The place is remembered as an id and not as an iterator, so records may come and go between
    // steps.
    auto next = lastLoadedId_ ? records->upper_bound(*lastLoadedId_) : records->begin();
    if (next == records->end()) {
        loadingObjects_ = nullptr;
        return loadSome();
    }

    float processed = 0;
    for (int made = 0; next != records->end() && made < kNewObjectsInStep; ++processed) {
        // Copies the entry, so the record outlives any change that createMapObject() brings to the
        // map. For the same reason the next one is looked up anew below.
        const auto [id, record] = *next;
        if (BaseMapObject* const object = getObjectFromContainer(id)) {
            object->start();
        } else if (record) {
            createMapObject(record);
            ++made;
        }
        lastLoadedId_ = id;
        next = records->upper_bound(id);
    }
    if (loadingProgressStep_ > 0) {
        ProgressDispatcher::instance()->addLoadingProgress(processed * loadingProgressStep_);
    }
    CallerManager::instance()->addFunc(BoundCallCreator::create(this, &MapController::loadNextMapObject),
                                       kStepSeconds, 0, kLoadingStepId);
}

void MapController::breakLoading() {
    // With no load running the flags stay untouched.
    if (!loadingObjects_) return;
    isMapObjectsLoadingAtCurMoment_ = false;
    loadingObjects_ = nullptr;
    CallerManager::instance()->breakFunc(CallerManager::ById, {}, nullptr, kLoadingStepId);
}

void MapController::loadSome() {
    WindowManager& windows = *WindowManager::instance();
    // A farm from the cache, or an open authorization window, ends here: the objects are seen, but
    // isMapLoaded_ stays false.
    if (!isStartOnLoadComplete_ || windows.containsWindow(AuthorizationWindowChoice::existing())) return;
    UserController& user = *UserController::instance();
    MainMapInterface* const hud = MainMapInterface::existing();
    if (MainMap::instance()->getAreMapObjectsDisabled()) MainMap::instance()->enableMapObject(0, true);
    MainMap::instance()->update(0);
    if (hud) hud->getResourceBarController()->sync();

    // Must come before updateTrain() and finishOwnFarm(), whose methods return at once while it is
    // false.
    isMapLoaded_ = true;
    createExpansions();
    addCar();
    addBeasts();
    nonServerObjectIds_.clear();
    updateTrain();
    setYards();
    // After the beasts, since those that found no place are queued as well. Before
    // finishOwnFarm(), since this also clears the sky and would take away fresh rain.
    removeIncorrectObjects();

    windows.safeRemoveAllWindowsAfter(hud);
    // One of them may have been an alert that nobody needs any more.
    if (ServerConnection::instance()->getIsConnectedToTovan()) BaseGameNode::instance()->cancelReconnect();
    TutorialManager& tutorial = *TutorialManager::instance();
    tutorial.setIsAllowCallStart(true);
    if (tutorial.isActive()) tutorial.start();
    if (user.getIsUserFarm()) finishOwnFarm();

    isGameLoading_ = false;
    isMapObjectsLoadingAtCurMoment_ = false;
    // Only after the windows have been removed above, or the market would be closed again at once.
    handleEntryPoint();
    TapjoyPlatform::instance()->sendInstallActionToTapJoy();
    if (hud) hud->showGameCenterWarning();
    Authorization::instance()->setIsAuthorizationNow(false);
    showNews();
}

void MapController::showNews() {
    if (MainMapInterface* const hud = MainMapInterface::existing()) {
        hud->refreshSale();
        hud->checkDayNightHint();
    }
    // Runs after a load and after a change of day and night, so whatever is added to this method
    // must bear being repeated.
    GameLogic::instance()->checkLeagues();
    // Asking anew would forget when the event's guest who is here has to leave.
    if (!GlobalEventMapObject::getGuest()) GlobalEventController::instance()->checkGlobalEvent();
    UserController::instance()->requestFriends();
}

// Expects isMapLoaded_ to be set and the farm to be the player's own; addCourier() checks neither.
void MapController::finishOwnFarm() {
    addCourier();
    updateGuests();
    createChest();
    addRain();
    if (DailyBonusHelper::instance()->hasOffer()) showDailyBonus();
    addThimblerigger(true);
    MainMapInterface* const hud = MainMapInterface::existing();
    if (hud) hud->updateShopBadge();
    AchievementController::instance()->checkAll();
    UserController::instance()->checkFriendsLoginTimeOnServer();
}

void MapController::cleanupMap() {
    removeIncorrectObjects();
    if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
    if (GrowProgress* const popup = GrowProgress::existing()) popup->hide();

    // A copy, as an object may take others with it.
    std::vector<Ref<BaseMapObject>> objects;
    for (const auto& [id, object] : objectContainer_) objects.push_back(object);
    for (const Ref<BaseMapObject>& object : objects) {
        // An object that left together with an earlier one is no longer in the container under its
        // id, and must not be removed twice.
        if (getObjectFromContainer(object->getObjectId()) != object.get() || !object->getObjectData())
            continue;
        object->removeFromMap();
        Utils::stopAllForTraget(nullptr, object.get());
    }
    // 0 stands for no object, so the getters do not go looking for what was just removed.
    houseObjectId_ = newspaperObjectId_ = courierBoxObjectId_ = stationObjectId_ = crossingObjectId_ = 0;
    mineObjectId_ = carObjectId_ = courierObjectId_ = 0;
    engine::TextureCache::instance().removeUnused();
}

// The list is taken over and emptied first, so each id is tried once. An object may already be
// gone by then, hence the test.
void MapController::removeIncorrectObjects() {
    for (const int id : std::exchange(unplacedObjectIds_, {})) {
        BaseMapObject* const object = getObjectFromContainer(id);
        if (object && object->getObjectData()) removeObjectFromMap(object);
    }
    Rain::clearSky();
}
