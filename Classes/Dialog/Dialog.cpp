/*
 * Shows a guest's order in a balloon, with the player's stock and three answers, and settles the
 * order. The balloon is built once from the order, but only the slot id is kept, so each answer
 * looks the order up again. Yes leads to one of three ways: the window for missing goods, the
 * question about the last crop, or serving at once. Serving plays the flying goods and rewards
 * before the game logic accepts the order.
 */
#include "Classes/Dialog/Dialog.h"

#include "Classes/Dialog/Portrait.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/LastCrop/LastCrop.h"
#include "Classes/League/RatingController.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/NPCMapObject.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Skins/GroupSpriteBalloon.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"

#include <cmath>
#include <utility>

using engine::Point;

static constexpr int kHintPriority = 100;

static float layoutWidth() { return byDevice(1338, 669, 335); }
static float layoutHeight() { return byDevice(532); }

// The middle of a line in the balloon, by its height in eighths of the layout.
static Point lineAt(float eighths) {
    return {layoutWidth() / 8, layoutHeight() / 6 + eighths * layoutHeight() / 8};
}

Dialog::Dialog() : batch_(addBatch(this, "Interface")) {}

void Dialog::show(const GuestOrderData* order) {
    // While one dialog is up, a further order is ignored rather than replacing what it shows.
    if (existing()) return;
    Dialog* const dialog = instance();
    dialog->init(order);
    showOrDiscard(dialog);
}

bool Dialog::init(const GuestOrderData* order) {
    setCascadeOpacityEnabled(true);
    const engine::Size size{layoutWidth(), byDevice(420)};
    addTo(this, GroupSpriteBalloon::create(size, BubbleTailDown), at(size.width / 7.5f, size.height).z(-1))
        ->moveTailTo(size.width / -2.35f);
    // The rectangle must not be empty here, because FarmWindow takes an empty one to mean that
    // there is no outside to tap.
    if (!order) {
        // Any tap is outside.
        setWindowRect({0, 0, 1, 1});
        return true;
    }
    // Stays 0 in a dialog without an order, which the answers take as nothing to accept or
    // decline.
    slotId_ = order->slotId;
    addGuest(order->guestId);
    addOrder(*order);
    addStock(*order);
    addAnswers();
    return true;
}

void Dialog::addGuest(int guestId) {
    const NQ::NQAmfCpp& guest = *DataHolder::instance()->getGuestById(guestId);
    animation_ = addPortrait(this, portraitOfGuest(guestId), at(-0.4f * layoutWidth(), 0).z(-10));
    // The figure stands still during the opening animation; windowOpened sets it going.
    if (animation_) animation_->isPaused = true;
    addLabel(this, centered(guest.at("message").toStr()), Font::Description, at(lineAt(7)),
             0.92f * layoutWidth());
}

void Dialog::addOrder(const GuestOrderData& order) {
    const std::string text =
        formatString("%d <img=%s batch=Icons><img=dialog_arrow.png batch=Transparent> <img=gold_coin.png "
                     "batch=Interface> %d",
                     order.count, resourceIcon(order.resourceId), order.price.getCount());
    const HtmlLabel* const line = addLabel(this, text, Font::Default, at(lineAt(5)));
    // The first picture in the line is the resource's icon, which gets a hint button laid over it.
    const std::vector<engine::Sprite*> pictures = line->getInsertedSprites();
    if (pictures.empty()) return;
    // The picture's x counts from the left edge of the label, while the label is centred on its
    // line. In a label 300 wide, a picture at 60 lies at 60 - 150 = -90 from the middle.
    addTo(buttonsController, HintButton::createAsResource(pictures.front(), order.resourceId, kHintPriority),
          at(lineAt(5) + Point{pictures.front()->getPosition().x - line->getContentSize().width / 2, 0}));
}

void Dialog::addStock(const GuestOrderData& order) {
    const int stock = user().getResourceCount(order.resourceId);
    // Picks the colour of the number below and, later, the way that the yes answer takes.
    haveEnough_ = stock >= order.count;
    isLastResource_ = user().isLastResource(order.resourceId, order.count);
    addLabel(this, phrase("dialog_you_have"), Font::Description, at(lineAt(3)).anchor(1, 0.5f));
    addLabel(this, formatString(haveEnough_ ? "%d" : "<font color=\"#ff5527\">%d</font>", stock),
             Font::Default, at(lineAt(3) + Point{byDevice(12), 0}).anchor(0, 0.5f));
}

void Dialog::addAnswers() {
    static constexpr std::pair<void (Dialog::*)(Node*), const char*> answers[] = {
        {&Dialog::onClickYep, "dialog_yes"},
        {&Dialog::onClickNope, "dialog_no"},
        {&Dialog::onClickClose, "dialog_wait"}};
    // A layout width of 1338 gives 535 / 2 = 267.5. The truncation comes before the halving, so
    // half units can remain.
    Point place{std::trunc(layoutWidth() * 4 / 10) / 2, layoutHeight() / 6};
    ScaleButton* button = nullptr;
    for (const auto& [handler, phraseId] : answers) {
        button = silent(addButton(this, handler, batch_, "settings_btn.png", at(place)));
        buttLabel(button, phrase(phraseId));
        // The next answer goes below this one, by the button's height and a gap.
        place.y -= button->getContentSize().height + 10 * NQDefine::getResScale();
    }
    // After the loop this is the lowest button. The area starts at its lower left corner and rises
    // by six button heights, past the two answers above it. It is only as wide as a button, so a
    // tap on the rest of the balloon counts as outside and closes the dialog.
    const auto [width, height] = button->getContentSize();
    setWindowRect({button->getPosition() - Point{width, height} / 2, {width, 6 * height}});
}

void Dialog::buttLabel(ScaleButton* button, const std::string& text) {
    addLabel(button, text, Font::Default, at(middleOf(button)).z(11));
}

void Dialog::windowOpened() {
    // There is no figure if the model had none or the dialog has begun to close.
    if (animation_) animation_->isPaused = false;
    FarmWindow::windowOpened();
}

void Dialog::clcClose(Node* sender) {
    // The figure goes at once and does not shrink with the window. The pointer is null afterwards,
    // so closing twice does no harm here.
    removePortrait(animation_);
    FarmWindow::clcClose(sender);
}

// --- The answers ---

void Dialog::onClickYep(Node* sender) {
    // Members are still read after calls that may let go of the dialog.
    const engine::Ref<Dialog> hold(this);
    // The order may have gone from its slot since the dialog was built; then yes merely closes.
    const GuestOrderData* const order = slotId_ != 0 ? user().getGuestBySlot(slotId_) : nullptr;
    if (!order) return clcClose(sender);
    if (!haveEnough_) {
        NotEnoughRes::show({MapController::instance()->getGuestBySlotId(slotId_),
                            Resource{order->resourceId, order->count}, NotEnoughForGuest});
    } else if (isLastResource_) {
        // Nothing is handed over here: LastCrop gets the function to call and the slot to call it
        // with.
        LastCrop::ask(order->resourceId, &LastCrop::setGuestAccept, order->slotId);
    } else {
        serveGuest(slotId_);
    }
    clcClose(sender);
}

void Dialog::onClickNope(Node* sender) {
    if (slotId_ != 0) GameLogic::instance()->declineGuestOrder(slotId_);
    clcClose(sender);
}

void Dialog::serveGuest(int slotId) {
    const GuestOrderData* const order = user().getGuestBySlot(slotId);
    // Checked against the present stock, not the dialog's flags, because time may have passed
    // since it was built. If the goods no longer suffice, nothing happens.
    if (!order || user().getResourceCount(order->resourceId) < order->count) return;
    // The drop looks the order up by its slot, so it must come before the order is accepted. A
    // guest who is not on the map is served without it.
    if (NPCMapObject* const guest = MapController::instance()->getGuestBySlotId(slotId)) showGuestDrop(guest);
    GameLogic::instance()->acceptGuestOrder(slotId);
}

void Dialog::showGuestDrop(NPCMapObject* guest) {
    const int slotId = guest->getSlotId();
    const GuestOrderData* const order = user().getGuestBySlot(slotId);
    if (!order) return reportError("Coudn't found data for guest slot id " + std::to_string(slotId));
    DropController& drops = *DropController::instance();
    drops.displayCostAnimation(std::map<int, int>{{order->resourceId, order->count}}, 1, {0, 180}, guest);

    const NQ::NQAmfCpp* const settings = DataHolder::instance()->guestsConfig;
    // Without the guests' settings only the goods fly; the rating, the experience and the money
    // are all skipped.
    if (!settings) return;
    // The drops start from a point relative to the centre of the screen.
    const Point from = MainMap::instance()->getScreenCoordsOfObject(guest) - NQDefine::getScreenCenter();
    if (const int points = RatingController::action(RatingAction::GuestOrder, slotId); points > 0)
        drops.displayDropAnimation(DropRating, from, "icon_rating.png", points, 0, 1, {});
    drops.displayDropAnimation(DropExp, from, "exp_star.png", settings->at("orderExp").intValue(), 0, 1, {});
    drops.displayDropMoney(order->price, from, 0);
}
