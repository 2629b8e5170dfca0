/*
 * Builds a yard from a back layer, a front layer and animals between them, all hung on the yard's
 * own cell but with records of their own. Creating it makes the layers, works out a grid of cells
 * for the animals and fills the slots; the slot number then links a product to its animal. Phases
 * from the production rules become animal states, and harvests, drops and clicks go through the
 * same map of slots. Changes to the whole yard, such as moving, colouring or removing it, are
 * passed on to the parts, whose records must be kept in step with the yard's.
 */
#include "Classes/MainMap/MapObjects/YardMapObject.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BeeYardMapObject.h"
#include "Classes/MainMap/MapObjects/FishYardMapObject.h"
#include "Classes/MainMap/MapObjects/YardAnimalMapObject.h"
#include "Classes/Shop/Shop.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "NQ/NQDefine.h"
#include "NQ/Random.h"

#include <algorithm>

using engine::Point;
using NQ::NQAmfCpp;

static constexpr Point kNoCell = RoamingMapObject::kNoCell;
static constexpr const char* kNoSpace = "cant place animal here, not enough space";

static const NQAmfCpp& animalIdOf(const NQAmfCpp& yardArtikul) {
    // A yard keeps one kind of animal, the first in its list.
    return yardArtikul.at("typeInfo").at("animals")[0];
}

static YardMapObject* createOfItsKind(const std::string& name, const NQAmfCpp& artikul) {
    // The yard's own type is asked first, so a bee garden is made without looking up its animal.
    if (artikul.at("typeInfo").at("yardType").toStr() == "beeGarden")
        return createMapObject<BeeYardMapObject>(name);
    const NQAmfCpp* const animal = DataHolder::instance()->getArtikulById(animalIdOf(artikul).intValue());
    if (!animal) {
        reportError("animalArtikul == NULL");
        return nullptr;
    }
    if (animal->at("typeInfo").at("behavior").toStr() == "fish")
        return createMapObject<FishYardMapObject>(name);
    return createMapObject<YardMapObject>(name);
}

static AnimatedMapObject* createLayer(const std::string& name, const std::string& animation) {
    AnimatedMapObject* const layer = AnimatedMapObject::create(name);
    if (!layer) return nullptr;
    // The layer gets a record of its own, through which the map's container knows it. It neither
    // owns the cell nor takes clicks, so that both stay with the yard.
    const auto record = UserController::instance()->createMapObjectData(false);
    record->typeChoice = "yard";
    layer->setObjectId(record->objectId);
    layer->setIsPlaceholderOwner(false);
    layer->setNeedIgnoreClick(true);
    layer->setFrameUsing(false);
    layer->playAnimation(animation);
    MapController::instance()->addObjectInContainer(layer);
    return layer;
}

// When the whole farm is cleared, the part may have left the map before its yard.
static void removeWithRecord(BaseMapObject& part) {
    if (part.getCellPlaceholder()) part.removeFromMap();
    // Taking a part off the map and deleting its record are separate steps, and the record may be
    // there without a cell.
    if (part.getObjectData()) UserController::instance()->removeMapObjectData(part.getObjectId());
}

YardMapObject* YardMapObject::create(const std::string& name, const NQAmfCpp& artikul) {
    YardMapObject* const yard = createOfItsKind(name, artikul);
    // The layers are made later, in createYard, and need the same name.
    if (yard) yard->animationName_ = name;
    return yard;
}

YardMapObject::YardMapObject() { AnimatedMapObject::setFrameUsing(false); }

YardMapObject::~YardMapObject() = default;

// --- Its parts ---

void YardMapObject::createYard() {
    // If either layer fails, the yard starts without animals.
    if (createFrontAndBack()) initLayers();
    ProductiveMapObject::start();
    // The rectangle is joined from those of the parts, so they must be in place by now.
    updateSelfRect();
}

bool YardMapObject::createFrontAndBack() {
    back_ = createLayer(animationName_, "back");
    front_ = createLayer(animationName_, "front");
    return back_ && front_;
}

void YardMapObject::initLayers() {
    const auto record = getObjectData();
    if (!record) return reportError("Failed init object: object data is NULL");
    // The front layer must lie above the animals, whose order comes from their distance to the
    // cell. A yard of height 8 puts it at 480.
    addToPlaceHolder(*front_, *record, record->getHeight() * 60);
    addToPlaceHolder(*back_, *record, 0);

    const NQAmfCpp* const artikul = record->getArtikulData();
    if (!artikul) return reportError("artikul is NULL for object " + std::to_string(record->getArtikulId()));
    if (animalIdOf(*artikul).isUndef()) return reportError("animalId not set in yard");
    const int animalId = animalIdOf(*artikul).intValue();
    const NQAmfCpp* const animal = DataHolder::instance()->getArtikulById(animalId);
    if (!animal) return reportError("animalArtikul not set for object id " + std::to_string(animalId));

    const NQAmfCpp& size = animal->at("size");
    // The cells are spaced as if the animal were a square of its longer side.
    animalSize_ = std::max(size.at("width").intValue(), size.at("height").intValue());
    // This goes before adding animals, since without cells each would be refused for lack of
    // space.
    initAvailableCells();
    // A yard with fewer slots than its default is filled up to the default, and placeAnimal adds
    // the slots it lacks. The loop ends at the first slot that has no place.
    const int count = std::max(record->getSlotsDefault(), record->getSlotsCount());
    for (int slot = 1; slot <= count && hasPlaceForSlot(slot); ++slot) addAnimal(slot, animalId);
}

void YardMapObject::addToPlaceHolder(AnimatedMapObject& layer, const MapObjectDataBase& record, int zOrder) {
    CellPlaceholder* const cell = MainMapModel::instance()->getPlaceholderAtPos(record.x, record.y);
    if (!cell) {
        return reportError(
            formatString("Try add to imposible placeholder. Coords: {%d, %d}", record.x, record.y));
    }
    cell->addMapObject(&layer);
    layer.setZOrder(zOrder);
    // The layer's record takes the yard's cell, as it was made without a place.
    layer.getObjectData()->x = record.x;
    layer.getObjectData()->y = record.y;
    layer.updateSelfRect();
}

std::vector<BaseMapObject*> YardMapObject::getParts() const {
    // Unless both layers exist there are no parts at all, so the callers can use what they get
    // without checking the layers.
    if (!front_ || !back_) return {};
    std::vector<BaseMapObject*> parts{front_.get(), back_.get()};
    for (const auto& [slot, animal] : animals_) parts.push_back(animal.get());
    return parts;
}

bool YardMapObject::isMapObjectPartOfYard(const BaseMapObject* object) const {
    return std::ranges::count(getParts(), object) > 0;
}

void YardMapObject::removeFromMap() {
    // The list is a copy, so removing a part can't upset the loop. The references are dropped
    // before the yard itself leaves the map.
    for (BaseMapObject* const part : getParts()) removeWithRecord(*part);
    animals_.clear();
    front_ = back_ = nullptr;
    ProductiveMapObject::removeFromMap();
}

// --- Where animals stand ---

bool YardMapObject::isCellForbidden(int x, int y) const {
    const auto record = getObjectData();
    // Here x and y count from the yard's corner. In a yard of 10 by 10 the fence takes x 0 and 9
    // and y 0, 1 and 9, and the shed the cells up to 3 both ways. The caller must have checked
    // that there is a record.
    const bool isFence = x == 0 || y <= 1 || x == record->getWidth() - 1 || y == record->getHeight() - 1;
    const bool isShed = x <= 3 && y <= 3;
    return isFence || isShed;
}

void YardMapObject::initAvailableCells() {
    availableCells_.clear();
    const auto record = getObjectData();
    // A size below 1 would keep the loops from ever getting on.
    if (!record || animalSize_ < 1) return;
    // For animals of size 2 in a yard of 10 by 10, x runs over 1, 3, 5, 7, 9 and y over 0, 2, 4,
    // 6, 8. Without fence and shed 14 cells are left, the first being {5, -2}. The second part is
    // negative because a yard extends towards smaller y on the map.
    for (int x = animalSize_ - 1; x < record->getWidth(); x += animalSize_) {
        for (int y = 0; y < record->getHeight(); y += animalSize_) {
            if (!isCellForbidden(x, y))
                availableCells_.push_back({static_cast<float>(x), static_cast<float>(-y)});
        }
    }
}

bool YardMapObject::isCellAvailable(Point cell) const {
    const auto record = getObjectData();
    // The list holds offsets from the yard's corner, so it stays valid when the yard moves. A cell
    // between the grid's steps is not available.
    return record && std::ranges::count(availableCells_, cell - record->getPosition()) > 0;
}

Point YardMapObject::getRandomEmptyCell() const {
    // The record is not checked here. The callers have one, or have found the list of cells
    // filled.
    const Point origin = getObjectData()->getPosition();
    std::vector<Point> cells;
    for (const Point offset : availableCells_) {
        if (RoamingMapObject::isPlaceEmpty(origin + offset)) cells.push_back(origin + offset);
    }
    return cells.empty() ? kNoCell : randomElement(cells);
}

Point YardMapObject::getCellToAddAnimal() const {
    if (availableCells_.empty()) return kNoCell;
    // Walking animals hold two cells each. One that is paid for moves in all the same.
    const Point empty = getRandomEmptyCell();
    return empty != kNoCell ? empty : getObjectData()->getPosition() + randomElement(availableCells_);
}

// --- Its animals ---

YardAnimalMapObject* YardMapObject::getAnimal(int slot) const {
    const auto found = animals_.find(slot);
    // An empty slot gives null, and the callers then do nothing or fall back on the yard itself.
    return found == animals_.end() ? nullptr : found->second.get();
}

bool YardMapObject::hasRoomFor(int animalArtikulId) const {
    const auto record = getObjectData();
    const NQAmfCpp* const artikul = record ? record->getArtikulData() : nullptr;
    // The animal must be of this yard's kind, the slots must be below their maximum, and the next
    // slot must have its place.
    return artikul && animalIdOf(*artikul).intValue() == animalArtikulId &&
           record->getSlotsCount() < record->getSlotsMaxCount() &&
           hasPlaceForSlot(record->getSlotsCount() + 1);
}

void YardMapObject::addAnimal(int slot, int animalArtikulId) {
    UserController& user = *UserController::instance();
    MapController& map = *MapController::instance();
    const auto record = user.createMapObjectData(false);
    record->setArtikul(animalArtikulId);
    const Point cell = getCellToAddAnimal();
    record->x = static_cast<int>(cell.x);
    record->y = static_cast<int>(cell.y);
    record->setIsPaid(true);
    map.createMapObject(record);
    // This can fail with no more than a report, so the slot is checked afterwards to learn whether
    // the animal has moved in.
    placeAnimal(record, slot);
    if (haveAnimalInSlot(slot)) return;

    // Nothing would take it off the farm again.
    BaseMapObject* const stray = map.getObjectFromContainer(record->objectId);
    // If the map has made an object for the record, that is removed through the map; otherwise
    // there is just the record to delete.
    stray ? map.removeObjectFromMap(stray) : user.removeMapObjectData(record->objectId);
}

void YardMapObject::placeAnimal(const RecordPtr& animal, int slot) {
    const auto record = getObjectData();
    if (!record) return reportError("Object data is NULL");
    if (!hasPlaceForSlot(slot)) return reportError(kNoSpace);

    // It must not stand in its own way.
    const Point wanted = animal->getPosition();
    // While the place is tested the record stands at {0, 0}. Its own coordinates come back before
    // anything can return.
    const int x = std::exchange(animal->x, 0);
    const int y = std::exchange(animal->y, 0);
    const bool isFree = isCellAvailable(wanted) && RoamingMapObject::isPlaceEmpty(wanted);
    // The place it asks for is kept if it is on the grid and free; otherwise the yard picks one.
    const Point target = isFree ? wanted : getCellToAddAnimal();
    animal->x = x;
    animal->y = y;
    if (target == kNoCell) return reportError(kNoSpace);

    // One slot is added at most, so slots must be filled in rising order: slot 3 needs a count of
    // at least 2.
    if (record->getSlotsCount() < slot) record->addSlot();
    auto* const object = MapController::instance()->getObject<YardAnimalMapObject>(animal->objectId);
    if (!object) return;
    object->setYard(this, slot);
    animals_[slot] = object;
    // It leaves the cell it was created on, since it is to become a child of the yard's cell.
    object->removeFromMap();
    // A yard that is not on a cell still keeps the animal in its slot, but can't show it yet.
    if (!getCellPlaceholder()) return;
    // The picture is placed relative to the yard's cell. With the yard at {20, 30} and the target
    // {25, 26}, the offset in cells is {5, -4}.
    const Point offset = MainMapModel::positionOf(target - record->getPosition());
    object->setPosition(correctAnimalPlacePoint(slot, offset));
    object->placeWholeObjectAtPlaceholder(getCellPlaceholder());
    // This comes after the placing, because it needs the holding cell to look up the one under the
    // animal and write that to the record.
    object->reorderZ();
}

// --- Production ---

ProductiveMapObject::Phase YardMapObject::getCurrentPhase(int slot) {
    const auto record = getObjectData();
    if (!record) return {ProducingPhase};
    const productInfo* const product = record->getProductAtSlot(slot);
    // An end time of 0 means that nothing is being produced.
    if (!product || product->hTime == 0) return {EmptyPhase};
    const int timeLeft = secondsUntil(product->hTime);
    // The product is ready from the very second its time is up.
    if (timeLeft < 1) return {ReadyPhase};
    const auto phase = findGrowingPhase(slot, timeLeft);
    // A second more, so that the server clock has surely crossed by then.
    return phase ? Phase{phase->number, phase->secondsToNext + 1} : Phase{ProducingPhase};
}

void YardMapObject::showPhase(int slot, int phase) {
    YardAnimalMapObject* const animal = getAnimal(slot);
    if (!animal) return;
    if (phase == EmptyPhase) animal->showState(YardAnimalState::Hungry);
    // While the yard is being moved its animals don't wander off. The phases are shown again when
    // the move ends.
    if (phase == ProducingPhase && !getMovingMode()) animal->showState(YardAnimalState::Active);
    if (phase == ReadyPhase) animal->showState(YardAnimalState::Ready);
}

void YardMapObject::harvest(int slot, int recipeId) {
    YardAnimalMapObject* const animal = getAnimal(slot);
    if (!animal) return;
    // This also resets the animal's state, so that the next phase is shown even if it is the same
    // as before.
    animal->showHarvest();
    // The drop appears at once and doesn't wait for the animation.
    showDrop(slot, recipeId, 0);
}

void YardMapObject::onAnimalHarvestComplete(int slot) {
    // The slot may have lost its animal in the meantime.
    if (haveAnimalInSlot(slot)) updatePhase(slot);
}

Point YardMapObject::getPosOfDrop(int slot) {
    const YardAnimalMapObject* const animal = getAnimal(slot);
    if (!animal) return ProductiveMapObject::getPosOfDrop(slot);
    // A drop is placed from the centre of the screen, so the animal's screen position is shifted
    // by it.
    return MainMap::instance()->getScreenCoordsOfObject(animal) - NQDefine::getScreenCenter();
}

void YardMapObject::showDisturb() {
    for (const auto& [slot, animal] : animals_) animal->showState(YardAnimalState::Panic);
    // The panic lasts three to five seconds. Then the phases put back the state that fits each
    // slot.
    if (!animals_.empty()) callLater(3 + 2 * randomFraction(), this, &YardMapObject::updatePhases);
}

void YardMapObject::onClick(engine::Touch* touch) {
    // In about three taps of ten the yard reacts in the base class's way; the others just make the
    // click sound.
    if (randomFraction() > 0.7f) {
        ProductiveMapObject::onClick(touch);
    } else {
        SoundController::instance()->playSound("ClickInWindow");
    }
    const auto record = getObjectData();
    if (!record) return;
    if (animals_.empty() && record->getArtikulData()) {
        // A yard without animals leads to the shop, opened at the kind that it can keep. The
        // article must be set before the window is added.
        Shop::openAtArtikul = animalIdOf(*record->getArtikulData()).intValue();
        WindowManager::instance()->addWindow(Shop::instance());
        return;
    }
    for (const auto& [slot, animal] : animals_) {
        // Animals may overlap, and then each one under the finger reacts.
        if (touch && animal->isHitAt(touch->getLocation())) animal->onClick(touch);
    }
    if (record->haveSlots()) processClick(-1);
}

// --- Moving and mirroring ---

void YardMapObject::setMovingMode(bool moving) {
    ProductiveMapObject::setMovingMode(moving);
    if (!moving) return finishMovingParts();
    // Panic ends the walks, so the animals don't change cells while the yard is carried about.
    for (const auto& [slot, animal] : animals_) animal->showState(YardAnimalState::Panic);
}

void YardMapObject::finishMovingParts() {
    const auto record = getObjectData();
    if (!record || !front_ || !back_) return;
    // This is the corner opposite the record's cell. A yard of 10 by 10 at {20, 30} ends at {29,
    // 21}. If that is off the map, no part's record is changed.
    const int farX = record->x + record->getWidth() - 1;
    const int farY = record->y - record->getHeight() + 1;
    if (!MainMapModel::instance()->getPlaceholderAtPos(farX, farY))
        return reportError(formatString("Wrong placegolder. {%d, %d}", farX, farY));

    for (const auto& [slot, animal] : animals_) {
        // The order matters: the record first gets the cell that holds the animal, and reorderZ
        // then changes it if another cell lies under the picture. That method writes nothing over
        // the holding cell, so alone it would leave the old place.
        animal->updateCoords();
        animal->reorderZ();
    }
    for (const AnimatedMapObject* const layer : {front_.get(), back_.get()}) {
        const auto layerRecord = layer->getObjectData();
        if (!layerRecord) continue;
        layerRecord->x = record->x;
        layerRecord->y = record->y;
    }
    // This ends the panic shown during the move and lets producing animals walk again.
    updatePhases();
}

bool YardMapObject::isMirrored() const {
    const auto record = getObjectData();
    return record && record->isFlipped;
}

void YardMapObject::mirrorAnimalPositions() {
    for (const auto& [slot, animal] : animals_) {
        // Positions are relative to the yard's cell, so changing the sign of x mirrors them about
        // it.
        animal->setPosition({-animal->getPosition().x, animal->getPosition().y});
        animal->updateSelfRect();
    }
}

void YardMapObject::setFlipX(bool flip) {
    // The yard may be flipped before its layers exist.
    if (front_) front_->setFlipX(flip);
    if (back_) back_->setFlipX(flip);
    ProductiveMapObject::setFlipX(flip);
}

void YardMapObject::setColor(engine::Color color) {
    for (BaseMapObject* const part : getParts()) part->setColor(color);
    ProductiveMapObject::setColor(color);
}

void YardMapObject::updateSelfRect() {
    if (!front_ || !back_) return ProductiveMapObject::updateSelfRect();
    // The parts come first, as the yard's own rectangle is read from theirs.
    for (BaseMapObject* const part : getParts()) part->updateSelfRect();
    const Point corner = front_->getSelfRect().origin;
    const engine::Rect back = back_->getSelfRect();
    // It reaches from the front layer's origin to the far edges of the back one. With an origin of
    // {10, 20} and far edges at 110 and 90 it is 100 by 70. The animals don't widen it.
    setSelfRect({corner.x, corner.y, back.maxX() - corner.x, back.maxY() - corner.y});
}
