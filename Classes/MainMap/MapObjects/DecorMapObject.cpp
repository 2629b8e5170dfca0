/*
 * Gives standing map objects their answer to a tap, lends perches to birds and plays the removal
 * of a cleared object. A tap plays the object's own "click" animation or, without one, a bounce
 * chosen by its shape. Perches given out by getSlotNode() stay taken until clearSlot() or
 * disturbBirds() frees them. removeDecor() gives the rewards and drops the record at once, while
 * the cell lets go of the object only when the "remove" animation has ended.
 */
#include "Classes/MainMap/MapObjects/DecorMapObject.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/Resource.h"
#include "Classes/League/RatingController.h"
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/Remains.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "NQ/Random.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

using namespace engine;
using NQ::NQAmfCpp;

static constexpr int kPerches = 3;

static void dropRewards(Point from) {
    DropController& drops = *DropController::instance();
    if (const int points = RatingController::action(RatingAction::DestroyedObject, {}); points > 0)
        drops.displayDropAnimation(DropRating, from, "icon_rating.png", points, 0, 1, {});
    const NQAmfCpp* const settings = DataHolder::instance()->settings;
    if (settings && settings->isSet("objectDestroyExp")) {
        const int exp = settings->at("objectDestroyExp").intValue();
        drops.displayDropAnimation(DropExp, from, "exp_star.png", exp, 0, 1, {});
    }

    UserController& user = *UserController::instance();
    if (!user.haveResourceDrop()) return;
    for (const auto& [id, count] : user.getDropResourceInfo())
        drops.displayDropResource({id, count}, from, 0);
    // The loop above reads the user's drop, so it is taken only afterwards, here and then on the
    // server.
    user.takeResourceDrop();
    ServerConnection::instance()->takeResourceDrop();
}

DecorMapObject* DecorMapObject::create(const std::string& name) {
    auto* const decoration = createMapObject<DecorMapObject>(name);
    if (!decoration) return nullptr;
    if (name == "EmptyTile") decoration->setNeedIgnoreClick(true);
    decoration->initClickAnimation();
    return decoration;
}

DecorMapObject::~DecorMapObject() { disturbBirds(); }

void DecorMapObject::initClickAnimation() {
    if (haveAnimation("click")) return;
    // The frame is measured below, so the default picture has to be in place first.
    playDefaultAnimation();
    const Size size = visibleFrame().size;
    // At a width of 100 a height of 120 counts as tall and 105 does not.
    isTall_ = size.height > 1.1f * size.width;
}

void DecorMapObject::start() {
    playDefaultAnimation();
    AnimatedMapObject::start();
}

void DecorMapObject::onClick(Touch* touch) {
    AnimatedMapObject::onClick(touch);
    disturbBirds();
    if (haveAnimation("click"))
        playAnimation("click", true, BoundCallCreator::create(this, &DecorMapObject::playDefaultAnimation));
    else
        isTall_ ? showLongObjectClick() : showWideObjectClick();
    SowingFan::instance()->showForObject(getObjectId(), -1);
}

void DecorMapObject::showLongObjectClick() {
    // Runs together with the moves below. He is squashed for 0.1 s, stretched while he rises to
    // 50, squashed again as he lands at 0.35 s, then makes a smaller hop of 17. Scale and position
    // end at 1 and zero.
    runAction(Sequence::create({ScaleTo::create(0.1f, 1.28f, 0.73f), ScaleTo::create(0.15f, 0.73f, 1.17f),
                                ScaleTo::create(0.1f, 1.25f, 0.8f), ScaleTo::create(0.1f, 0.93f, 1.09f),
                                ScaleTo::create(0.1f, 1.12f, 0.87f), ScaleTo::create(0.1f, 1)}));
    runAction(Sequence::create({Delay::create(0.1f), MoveTo::create(0.15f, {0, 50}), MoveTo::create(0.1f, {}),
                                MoveTo::create(0.1f, {0, 17}), MoveTo::create(0.1f, {})}));
}

void DecorMapObject::showWideObjectClick() {
    runAction(Sequence::create({ScaleTo::create(0.1f, 0.75f), ScaleTo::create(0.15f, 1.2f),
                                ScaleTo::create(0.1f, 0.83f), ScaleTo::create(0.2f, 1.05f),
                                ScaleTo::create(0.1f, 1)}));
}

void DecorMapObject::setMovingMode(bool moving) {
    if (moving) disturbBirds();
    AnimatedMapObject::setMovingMode(moving);
}

// --- Birds ---

bool DecorMapObject::isBirdPlace() const {
    const auto record = getObjectData();
    const NQAmfCpp* const artikul = record ? record->getArtikulData() : nullptr;
    return artikul && artikul->at("typeInfo").at("use").toStr() == "birdPlace";
}

Node* DecorMapObject::getSlotNode() {
    if (!isBirdPlace()) return nullptr;
    if (!getAnimation()) {
        reportError("FATAL ERROR: rootAnimation == NULL");
        return nullptr;
    }

    std::vector<Node*> free;
    for (int i = 1; i <= kPerches; ++i) {
        // Perches are the layers slot_1 to slot_3; a missing layer or one without a picture is
        // passed over.
        const SkeletAnimationLayer* const layer =
            getAnimation()->getLayer("default", "slot_" + std::to_string(i));
        Node* const perch = layer && layer->getSprite() ? layer->getSprite()->getSprite() : nullptr;
        if (perch && std::find(usedPerches_.begin(), usedPerches_.end(), perch) == usedPerches_.end())
            free.push_back(perch);
    }
    if (free.empty()) return nullptr;
    // The last one is the favourite.
    const auto draw = [&] {
        return static_cast<std::size_t>(randomFraction() * static_cast<double>(free.size()));
    };
    // Any draw but the highest takes the last perch, otherwise a second draw decides among all.
    // With three free and even draws the last gets 2/3 + 1/3 * 1/3 = 7/9 and the others 1/9 each.
    // With one free, 0 < 0 fails and the second draw picks it.
    Node* const perch = draw() < free.size() - 1 ? free.back() : free[draw()];
    usedPerches_.emplace_back(perch);
    return perch;
}

void DecorMapObject::clearSlot(Node* perch) { std::erase(usedPerches_, perch); }

void DecorMapObject::disturbBirds() {
    // Emptied before the call, so it can't run twice even if the call leads back here. Without a
    // call the perches stay as they are.
    const BoundCallPtr call = std::exchange(clickCallback_, {});
    if (!call) return;
    call->call();
    // Cleared only after the call, which may still give back single perches through clearSlot().
    usedPerches_.clear();
}

// --- Its end ---

void DecorMapObject::removeDecor() {
    const auto record = getObjectData();
    if (!record) return reportError("getObjectData() == NULL");
    playDestroySound(*this);
    disturbBirds();
    playAnimation("remove", true, BoundCallCreator::create(this, &DecorMapObject::removeDecorFinish));
    // A tap now would start another animation in place of "remove", whose end takes the object off
    // the map.
    setIgnoreClicks(true);
    dropRewards(MainMap::instance()->getScreenCoordsOfObject(this) - NQDefine::getScreenCenter());
    // This object's record is still there and counted, so 1 means that it is the last.
    if (record->canDestroyWithResources() && UserController::instance()->getDestroyableObjectsCount() == 1)
        FacebookShareController::instance()->share(ShareAllObjectsDestroyed, "", ShareAsksPlayer);
    removeAllButPicture(*this);
}

void DecorMapObject::removeDecorFinish() {
    if (CellPlaceholder* const cell = getCellPlaceholder()) cell->removeMapObject(this);
}
