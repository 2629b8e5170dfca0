/*
 * Runs the dialog that offers to buy what an action lacks. show fills it once from a
 * NotEnoughResInfo, whose copy in info_ serves the buttons later, along with price_. onClick
 * checks that the player can pay, asks about a last crop if need be, and otherwise goes to buy,
 * which takes the goods and then carries out the refused action, or pays for opening the chest.
 * onCourier is the other way out: it opens the courier's window in place of this one, or says why
 * it cannot.
 */
#include "Classes/NotEnoughRes/NotEnoughRes.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/Chest/Chest.h"
#include "Classes/Courier/CourierDialog.h"
#include "Classes/Dialog/Dialog.h"
#include "Classes/FarmWindow/Subject.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/GameLogic/Subjects.h"
#include "Classes/LastCrop/LastCrop.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/ChestMapObject.h"
#include "Classes/MainMap/MapObjects/CourierMapObject.h"
#include "Classes/MainMap/MapObjects/DecorMapObject.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/TreeMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Batch/CustomShaders.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using engine::Node;

// In the units of big devices.
static constexpr int kWidth = 1640;
static constexpr int kHeightWithoutList = 800;
// Limits the cells of short rows: four items share 1640 as 410 each, but three would get 546 and
// are held to 468.
static constexpr int kWidestCell = 468;
static constexpr int kRowHeight = 160;

static constexpr int kItemsPerRow = 4;
// What goods usually cost on the market, in parts of their highest price.
static constexpr float kUsualMarketPrice = 0.7f;

// Reads the chest's settings at each call, so they must be loaded. initDialog gives up before the
// first use if they are not.
static Money chestPrice() { return Money::fromSettings(DataHolder::instance()->chestSettings, "openPrice"); }

static int courierLevel() { return settingIn(&DataHolder::courierSettings, "levelMin"); }

static bool canOpenChest() {
    const ChestMapObject* const chest = ChestMapObject::instance();
    return chest && chest->canOpen();
}

// Gives the condition that goes with the action's target. orderId stands for an order or for a box
// of the train, depending on the action. The remaining actions get an empty function.
static std::function<bool()> subjectOf(const NotEnoughResInfo& info) {
    switch (info.actionType) {
    case NotEnoughForOrder:
        return subject::order(info.orderId);
    case NotEnoughForTrainBox:
        return subject::trainBox(info.orderId);
    case NotEnoughForWishes:
        return subject::wishes(info.wishIds);
    case NotEnoughForChest:
        return canOpenChest;
    default:
        return nullptr;
    }
}

static std::string offerText(const Money& price, const char* phraseId) {
    return priceText(price) + "    " + phrase(phraseId);
}

void NotEnoughRes::show(const NotEnoughResInfo& info) {
    // Asks existing() first, since instance() would create the dialog.
    if (existing() || info.resources.empty()) return;
    NotEnoughRes* const dialog = instance();
    showOrDiscard(dialog, dialog->initDialog(info));
}

bool NotEnoughRes::initDialog(const NotEnoughResInfo& info) {
    // The mark is set before anything can fail, so a dialog that failed halfway is not filled
    // again.
    if (std::exchange(initialised_, true)) return false;
    info_ = info;
    setSubject(this, subjectOf(info));
    // Built before the window, whose height depends on the number of rows.
    Node* const list = createItemsListNode(kWidth, info);
    // The list is measured in the device's own points, and the division brings it back to units.
    // Where a unit is half a point, two rows are 160 points, which is 320 units, and the window
    // becomes 1120 high.
    initWithSize(kWidth, kHeightWithoutList + static_cast<int>(list->getContentSize().height / byDevice(1)));
    setTitle(phrase("not_enough_res"));

    const auto [width, height] = innerSize;
    const float textY = height / 2 - frameMargin - byDevice(60);
    const float buyY = byDevice(320) - height / 2;
    addLabel(this, centered(phrase("buy_or_buy_res")), Font::Description, at(0, textY), width);
    // A little off the middle between text and button: with these at 400 and -240, the middle
    // would be 80 and the list stands at 88.
    addTo(this, list, at(0, 0.55f * (textY + buyY)));

    const bool isForChest = info.actionType == NotEnoughForChest;
    // Has to come before chestPrice(), which reads these settings.
    if (isForChest && !DataHolder::instance()->chestSettings) {
        reportError("Chest settings not loaded!");
        return false;
    }
    int goldEstimate = 0;
    getItemsPrice(price_, goldEstimate, info);
    // For the chest, the goods' price gives way to the price of opening it. The gold estimate
    // still counts the missing goods, as the courier would bring those.
    if (isForChest) price_ = chestPrice().getCount();

    addButton(this, &NotEnoughRes::onClick, batch, "settings_btn.png",
              offerText({price_, Money::Brilliants}, "begin_now_res"), at(0, buyY));
    ButtonText* const courier = addButton(this, &NotEnoughRes::onCourier, batch, "settings_btn.png",
                                          offerText({goldEstimate, Money::Gold}, "buy_from_courier"),
                                          at(0, byDevice(120) - height / 2));
    // A tap on it says when he comes.
    if (user().getLevel() < courierLevel()) desaturateSprite(courier->getSprite());
    addPicture(batch, "runner_rounded.png", at(width / 2, -height / 2).anchor(1, 0));
    return true;
}

// Lays out the missing goods with each row centred for itself. Five items in cells of 410 make two
// rows: the first stands at x = -615, -205, 205 and 615, and the single item of the second at 0.
// With rows 160 high, their y is 80 and -80.
Node* NotEnoughRes::createItemsListNode(int width, const NotEnoughResInfo& info) {
    const int count = static_cast<int>(info.resources.size());
    const int columns = std::min(count, kItemsPerRow);
    // Rounds up: 5 items give (5 + 3) / 4 = 2 rows.
    const int rows = (count + kItemsPerRow - 1) / kItemsPerRow;
    // Without items there are no columns, and the division must not be reached.
    const int cell = count == 0 ? 0 : static_cast<int>(byDevice(std::min(width / columns, kWidestCell)));
    const int rowHeight = static_cast<int>(byDevice(kRowHeight));

    Node* const list = engine::ColorNode::create();
    list->setContentSize(engine::Size(columns * cell, rows * rowHeight));
    for (int i = 0; i < count; ++i) {
        const int row = i / kItemsPerRow;
        const int inRow = std::min(kItemsPerRow, count - row * kItemsPerRow);
        const int x = cell / 2 - inRow * cell / 2 + i % kItemsPerRow * cell;
        const int y = (rows - 1) * rowHeight / 2 - row * rowHeight;
        const auto [id, missing] = info.resources[i];
        addLabel(list, inlinePicture(resourceIcon(id), "Icons") + " " + std::to_string(missing),
                 Font::Caption, at(x, y));
    }
    return list;
}

// Adds up both prices over the missing counts. Three missing pieces with a price of 2 and a
// highest market price of 100 give 6 brilliants and 300 * 0.7 = 210 gold. Each id must be known to
// DataHolder, as the result of the lookup is used unchecked.
void NotEnoughRes::getItemsPrice(int& brilliants, int& goldEstimate, const NotEnoughResInfo& info) {
    brilliants = 0;
    int highestGold = 0;
    for (const auto& [id, missing] : info.resources) {
        const NQ::NQAmfCpp& resource = *DataHolder::instance()->getResourceById(id);
        brilliants += missing * resource.at("price").intValue();
        highestGold += missing * resource.at("marketPriceMax").intValue();
    }
    goldEstimate = static_cast<int>(static_cast<float>(highestGold) * kUsualMarketPrice);
}

// --- Buying ---

void NotEnoughRes::onClick(Node* button) {
    const bool isForChest = info_.actionType == NotEnoughForChest;
    // The chest's price is read anew here, as payForChest does; for goods it is the sum that
    // initDialog has stored and shown.
    if (!ConfirmGoToBank::canPayElseOffer(isForChest ? chestPrice() : Money(price_, Money::Brilliants)))
        return;
    if (info_.lastCrop == 0) return buy(button);
    // Ends here without buying: the question about the last crop comes first.
    LastCrop::ask(info_.lastCrop, &LastCrop::setPurchaseAccept);
}

void NotEnoughRes::buy(Node* button) {
    // The action may close every window.
    const engine::Ref<NotEnoughRes> hold(this);
    if (info_.actionType == NotEnoughForChest) {
        payForChest(button);
    } else {
        // The goods must be in stock before the action, which uses them up.
        buyGoods(button);
        carryOutAction(button);
    }
    // Not before the action: while this dialog is open, a refusal opens no second one.
    clcClose(button);
}

// The key itself is not bought.
void NotEnoughRes::payForChest(const Node* button) {
    user().takeMoney(chestPrice());
    DropController::instance()->displayCostAnimationMoney(
        chestPrice(), DropController::coordFromWindowNode(button), nullptr);
    ChestMapObject::instance()->openChest();
    Chest::showAfterOpening();
}

void NotEnoughRes::buyGoods(Node* button) {
    for (const auto& [id, missing] : info_.resources) {
        // Each good is added here and reported to the server as a purchase of its own, while the
        // price is taken once for all of them.
        user().addResource(id, missing, true);
        ServerConnection::instance()->buyResource(id, missing);
    }
    const Money price(price_, Money::Brilliants);
    DropController::instance()->displayCostAnimationMoney(price, {}, nullptr);
    user().takeMoney(price);
    // Keeps a second tap from buying everything again while the dialog closes. The cast gives null
    // for a node that is no such button.
    if (auto* const pressed = dynamic_cast<AButton*>(button)) pressed->setIsEnabled(false);
}

static void clearAway(BaseMapObject* object, const std::string& kind) {
    // The object is still needed after destroyObject, which may take it off the map and drop the
    // last other reference.
    const engine::Ref<BaseMapObject> hold(object);
    const auto destroy = [object] { return GameLogic::instance()->destroyObject(object->getObjectId()); };
    // Both the class and the kind must fit, or nothing happens. The object is removed from view if
    // the game logic has agreed to destroy it.
    if (auto* const decoration = dynamic_cast<DecorMapObject*>(object); decoration && kind == "decoration") {
        if (destroy()) decoration->removeDecor();
    } else if (auto* const tree = dynamic_cast<TreeMapObject*>(object); tree && kind == "tree") {
        if (destroy()) tree->removeTree();
    }
}

void NotEnoughRes::carryOutAction(const Node* button) const {
    GameLogic& logic = *GameLogic::instance();
    // It may have left the map while the dialog was open.
    BaseMapObject* const object = MapController::instance()->getObjectFromContainer(info_.objectId);
    // Null along with the object. Orders, boxes and wishes go by their ids and do not need it.
    const auto record = object ? object->getObjectData() : nullptr;
    switch (info_.actionType) {
    case NotEnoughForTrainBox:
        logic.completeTrainBox(info_.orderId);
        break;
    case NotEnoughForOrder:
        logic.completeOrder(info_.orderId);
        break;
    case NotEnoughForWishes:
        logic.approveUserWishes(info_.wishIds, DropController::coordFromWindowNode(button));
        break;
    case NotEnoughToClear:
        if (record) clearAway(object, record->typeChoice);
        break;
    case NotEnoughForGuest:
        if (const auto* const guest = dynamic_cast<NPCMapObject*>(object); guest && record)
            Dialog::serveGuest(guest->getSlotId());
        break;
    case NotEnoughToProduce:
        // Without a recipe there is nothing to start.
        if (record && info_.recipeId != 0) fillEmptySlots(*record);
        break;
    case NotEnoughForChest:
    case NotEnoughForNothing:
        break;
    }
}

// Starts the recipe in each free slot. Slots count from 1: of three with the second busy, the
// first and the third are started. The first refusal ends the loop, and slots started before it
// keep running.
void NotEnoughRes::fillEmptySlots(const MapObjectDataBase& record) const {
    for (int slot = 1; slot <= record.getSlotsCount(); ++slot) {
        if (record.getProductAtSlot(slot)->recipeId != 0) continue;
        if (!GameLogic::instance()->startProduction(record.objectId, info_.recipeId, slot))
            return reportError("Cant sowing!!!");
    }
    if (record.typeChoice != "manufacture") return;
    // Set before the fan is shown, so that it opens at the place where the player had it.
    SowingFan::instance()->setTouchInScreenCoordsAtOpenTime(fanPoint_);
    SowingFan::instance()->showForObject(record.objectId, 1);
}

// --- The courier ---

void NotEnoughRes::onCourier(Node* button) {
    const auto say = [button](const std::string& text, MessageType type) {
        MapMessageController::instance()->showOneInTime(text, button->getPosition(), type, true);
    };
    if (!user().getIsUserFarm()) return say(phrase("courier_get_back"), MessageCourierGetBack);
    if (user().getLevel() < courierLevel())
        return say(phrase("available_by_level", phrase("buy_from_courier"), courierLevel()), MessageCourier);

    const CourierMapObject* const courier = MapController::instance()->getCourier();
    // A missing courier is reported and then treated like one who is away.
    if (!courier) reportError("MapController returned nullptr as a courier");
    switch (courier ? courier->getCurrentState() : CourierMapObject::Away) {
    case CourierMapObject::Waiting:
        // He may still be waiting with his order already bought, and then there is nothing more to
        // choose.
        if (user().getCourier().bought) return say(phrase("courier_completed_order"), MessageCourierGetBack);
        CourierDialog::showWindowOfWaitingCourier();
        break;
    case CourierMapObject::Resting:
        CourierDialog::showRestWindow();
        break;
    default:
        return say(phrase("courier_not_available"), MessageCourierAway);
    }
    // Reached once a courier window has been opened. This dialog makes way for it, and so does the
    // fan, if there is one.
    clcClose(button);
    if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
}
