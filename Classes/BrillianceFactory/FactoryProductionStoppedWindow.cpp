/*
 * Builds a notice about friends who dropped out of a joint factory and passes them on when the
 * player wants to call them back. initForObject stores the object, the state and the friends, and
 * initInterface draws from these fields. Whether at least one friend can be called back decides on
 * the button, and with it the window's height and the vertical places of the pictures and texts.
 */
#include "Classes/BrillianceFactory/FactoryProductionStoppedWindow.h"

#include "Classes/BrillianceFactory/Workers.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/AtBig.h"
#include "EngineExtensions/ScrollView2/AddToList.h"

#include <algorithm>
#include <iterator>

void FactoryProductionStoppedWindow::initForObject(int objectId, const std::vector<int>& uids,
                                                   bool wasRunning) {
    objectId_ = objectId;
    wasRunning_ = wasRunning;
    // Later code reads through findWorker's result without a test, so uids without a profile must
    // not get in.
    std::ranges::copy_if(uids, std::back_inserter(friends_),
                         [](int uid) { return findWorker(uid) != nullptr; });
    initInterface();
}

void FactoryProductionStoppedWindow::initInterface() {
    const auto record = UserController::instance()->getMapObjectDataForObjectId(objectId_);
    // Without a record the window gets neither size nor title, and without its artikul data it
    // ends after the title.
    if (!record) return;
    const bool hasButton =
        std::ranges::any_of(friends_, [](int uid) { return canBeCalledBack(*findWorker(uid)); });
    // The button needs 150 more in height, and the y values below shift to suit the case.
    initWithSize(1450, hasButton ? 900 : 750);
    setTitle(phrase(wasRunning_ ? "brill_factory_stopped" : "brill_factory_users_inactive"));
    if (!record->getArtikulData()) return;

    addFactoryPicture(*record->getArtikulData(), hasButton ? 30 : -70);
    addPicture(batch, "avatar_reject.png", atBig(-348, hasButton ? -2 : -134));
    addLabel(this, phrase(wasRunning_ ? "brill_factory_stopped_descr" : "brill_factory_users_inactive_descr"),
             Font::Description, atBig(-226, hasButton ? 166 : 82).anchor(0, 0), byDevice(900));
    addFriendsList(hasButton ? 20 : -90);
    addPicture(batch, "selector.png", atBig(-242, hasButton ? 10 : -110))->setRotation(-90);
    if (!hasButton) return;

    addLabel(this, phrase("brill_factory_hint_invite_friend"), Font::Description, atBig(58, -140));
    addButton(this, &FactoryProductionStoppedWindow::onBtnClick, batch, "ambar_btn.png",
              inlinePicture("filter_icon_2.png") + " " + phrase("brill_factory_invite_friend"),
              atBig(204, -266));
}

// Faint and still.
void FactoryProductionStoppedWindow::addFactoryPicture(const NQ::NQAmfCpp& artikul, float y) {
    const std::string name = DataHolder::instance()->getGraphicNameById(artikul.at("model").toStr());
    // An empty name or a skeleton that can't be made leaves the picture out; the rest of the
    // window is built all the same.
    SkeletAnimation* const factory = name.empty() ? nullptr : SkeletAnimation::create(name);
    if (!factory) return;
    factory->playAnimation("phase_1", false);
    factory->animate();
    factory->isPaused = true;
    // The map's skeletons have one size on all devices.
    factory->setScale(byDevice(2 * 0.9f));
    factory->setOpacityLimit(100);
    factory->setOpacity(100);
    addTo(this, factory, atBig(-488, y).z(Skin::kFrameZOrder));
}

void FactoryProductionStoppedWindow::addFriendsList(float y) {
    constexpr float step = 270;
    GroupSprite9x* const frame =
        addSkin(this, Skin::Frame, byDevice(876), byDevice(254), atBig(208, y).z(Skin::kFrameZOrder));
    ScrollView2* const list = addTo(
        frame, ScrollView2::create({byDevice(876 - 60), byDevice(254)}, ScrollHorizontal), atBig(10, 0));
    addButtonStateObserver(list);
    float x = 20;
    for (const int uid : friends_) {
        FriendIcon* const icon = makeFramedAvatar(findWorker(uid), batch.get());
        icon->setScale(0.8f);
        addToList(list, icon, atBig(x, 108).anchor(0, 0.5f));
        x += step;
    }
    // The last step's spare room is cut: three friends give 3 * 270 - 30 = 780, which fits the
    // view of 816, while four give 1050 and need scrolling. With no friends it would be -30, hence
    // the lower limit.
    list->setContentSize({byDevice(std::max(0.f, friends_.size() * step - 30)), byDevice(254)});
}

void FactoryProductionStoppedWindow::onBtnClick(Node*) { callBack(friends_); }
