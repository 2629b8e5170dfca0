/*
 * Handles the time between lessons and the three short ones that can interrupt it. createWaitPhase
 * frees the player and may start the rain lesson at once; startRain, showNightTutor and showHelp
 * each pass through insertLesson, which builds the matching phase. For rain, a real bed is kept
 * from ripening under a staged cloud, with targetObject_ and savedHarvestTime_ carrying what is
 * needed to undo that. Rain and night are marked as shown and enabled on the server when their
 * lists run.
 */
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/FieldMapObject.h"
#include "Classes/MainMap/Rain/Rain.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/Tutorial/Scripting.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

// The wait between two lessons, and those that can come up during it: rain, night and help.

using engine::Point;
using namespace lesson;

static constexpr int kDay = 86400;

static Point withinGrid(Point cell) {
    constexpr float first = MainMapModel::kFirstCell;
    constexpr float last = MainMapModel::kLastCell;
    // Each coordinate is limited separately, so near the edge a cell slides along the border: if
    // the first cell were 1, {-2, 5} would become {1, 5}.
    return {std::clamp(cell.x, first, last), std::clamp(cell.y, first, last)};
}

// Whether somebody there would stand on an object, or behind it.
static bool isCovered(Point cell) {
    return std::ranges::any_of(*user().getMapObjects(), [cell](const auto& entry) {
        const BaseMapObject* const object = MapController::instance()->getObjectFromContainer(entry.first);
        // Records with no object on the map are passed over, and land doesn't count as cover.
        return object && !object->isLand() && object->getSelfRect().contains(MainMapModel::positionOf(cell));
    });
}

// The nearest one that no object covers, or that one if there is none near.
static Point openCellNear(Point cell) {
    constexpr int reach = 8;
    Point nearest = cell;
    float shortest = reach;
    for (int x = -reach; x <= reach; ++x) {
        for (int y = -reach; y <= reach; ++y) {
            const Point other = withinGrid(cell + Point(x, y));
            const float way = other.distance(cell);
            // The distance is tested first because isCovered goes through the player's objects,
            // and up to 289 cells are tried. The comparison is strict: a cell exactly 8 away is
            // never taken, and of two equally near ones the first wins, so (-1, 0) goes before (1,
            // 0).
            if (way >= shortest || isCovered(other)) continue;
            nearest = other;
            shortest = way;
        }
    }
    return nearest;
}

void TutorialManager::createWaitPhase() {
    isFinished_ = true;
    // Before the search below, since it clears targetObject_.
    cleanUp();
    if (isRainLessonDue()) {
        for (const auto& [id, record] : *user().getMapObjects()) {
            if (record->typeChoice != "bed" || record->getGrowingSlotNum() < 1) continue;
            targetObject_ = record;
            // Builds the rain phase from inside this builder. New land still pending is left for a
            // later wait.
            return startRain();
        }
    }
    if (std::exchange(isNewLandPending_, false)) showNewLand();
}

// --- Rain ---

bool TutorialManager::isRainLessonDue() {
    const EnvConfig& weather = user().getEnvConfig();
    // A minimum level of 0 switches the lesson off; with 9, it is due from level 9 on.
    return !user().getIsRainShown() && weather.getMaxWaterTime() > 0 && weather.rainMinLevel >= 1 &&
           user().getSelfLevel() >= weather.rainMinLevel;
}

void TutorialManager::startRainAfterStroke() {
    // Keeps at most one call waiting, however often this is asked for. While a tool is dragged it
    // puts itself off again.
    cancelCalls(this, &TutorialManager::startRainAfterStroke);
    if (SowingFan::isToolDragged()) {
        callLater(0, this, &TutorialManager::startRainAfterStroke);
    } else if (!isActive() && user().getIsUserFarm()) {
        startRain();
    }
}

void TutorialManager::startRain() {
    if (user().getIsRainShown() || !targetObject_) return;
    targetCell_ = targetObject_->getPosition();
    if (productInfo* const crop = targetObject_->changeProductAtSlot(1)) {
        // Stored before the change so that removeFakeRain can undo it: 1000 is kept while the crop
        // gets 87400. A slot without a crop stores nothing.
        savedHarvestTime_ = crop->hTime;
        crop->hTime += kDay;
    }
    // The count must match the four lists that createRainPhase adds.
    insertLesson(Shower, 4);
}

void TutorialManager::createRainPhase() {
    // The target isn't part of the saved step, so the phase can be reached without one.
    if (!targetObject_) return postponeLesson();
    prepare();
    beginLists(Shower);
    addStep({op(&Do::showDemoWindow, DemoRain, kTutorId, words(39))});
    addStep({op(&Do::moveMapToCell, withinGrid(targetCell_ + Point{-3, 3}))});
    // Clicks on the map are locked but the bed itself is released, which leaves it as the thing to
    // harvest. The tutor's cell is searched for, as objects may stand around the bed.
    addStep({op(&Do::lockMapClick, true), op(&Do::lockObject, targetObject_->objectId, false),
             op(&Do::showSpeaker, openCellNear(withinGrid(targetCell_ + Point{2, 3}))),
             op(&Do::showSpeakerText, words(40), TouchIgnored, words(39), DemoRain),
             op(&Do::createFakeRain, withinGrid(targetCell_ + Point{-4, -4})),
             op(&Do::setSowingTool, ToolHarvest), op(&Do::showArrowAtRain)});
    addStep({op(&Do::lockMapClick, true), op(&Do::setSowingTool, NoTool), op(&Do::hideSpeakerText),
             op(&Do::onRainTutorialComplete), op(&Do::showBubble, kTutorId, words(41))});
    // Comes after the lists are complete, because they are what runs once the waiting is over.
    setDelayTime(kPause);
}

void TutorialManager::createFakeRain(Point cell) {
    CellPlaceholder* const holder = MainMap::instance()->getRainHolder();
    if (!holder) return reportError("rainHolder == NULL");
    Rain* const cloud = Rain::create(0, 0);
    if (!cloud) return;
    fakeRain_ = cloud;
    holder->addMapObject(cloud);
    cloud->setPhase(2);
    // The cloud is a child of the holder, so the holder's position is taken off: a cell at (500,
    // 300) and a holder at (200, 100) give (300, 200).
    cloud->setPosition(MainMapModel::positionOf(cell) - holder->getPosition());
    cloud->addToTouchDispather();
    cloud->startRain();
}

void TutorialManager::removeFakeRain() {
    // The reference keeps the cloud alive during its removal, while the member is already empty.
    if (const engine::Ref<Rain> cloud = std::exchange(fakeRain_, {}).get()) cloud->removeFromMap();
    // Taken out once, so a second call can't put an old time on a bed sown anew.
    const std::optional<int> harvestTime = std::exchange(savedHarvestTime_, std::nullopt);
    if (!harvestTime || !targetObject_) return;
    if (auto* const bed = MapController::instance()->getObject<FieldMapObject>(targetObject_->objectId))
        bed->restorePlant(*harvestTime);
}

void TutorialManager::onRainTutorialComplete() {
    // Set before anything else, so that the next wait phase doesn't find the lesson due again.
    user().setIsRainShown(true);
    removeFakeRain();
    ServerConnection::instance()->enableRain();
}

// --- Night ---

void TutorialManager::showNightTutor() {
    if (!user().getIsNightShown()) insertLesson(Night, 1);
}

void TutorialManager::createNightPhase() {
    prepare();
    beginLists(Night);
    // Both run in the same list, so the night counts as shown once the bubble appears, not when it
    // closes.
    addStep({op(&Do::showBubble, kTutorId, words(42)), op(&Do::onNightTutorialComplete)});
    setDelayTime(kPause);
}

void TutorialManager::onNightTutorialComplete() {
    user().setIsNightShown(true);
    ServerConnection::instance()->enableNight();
}

// --- Help ---

void TutorialManager::showHelp() {
    // The order of the conditions matters: in another phase the request stays pending. Help goes
    // in front of BeforeHelp, so leaving it leads back there, and that wait takes it out of the
    // script.
    if (currentPhase() == BeforeHelp && std::exchange(isHelpPending_, false)) insertLesson(Help, 1);
}

void TutorialManager::createHelpPhase() {
    isHelpPending_ = false;
    prepare();
    beginLists(Help);
    addStep({op(&Do::showBubble, kTutorId, words(44))});
    setDelayTime(kPause);
}
