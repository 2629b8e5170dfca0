/*
 * Builds the nodes of the orders window and draws their state. addFrame comes first, since it
 * makes the batches and the frame size by which the other builders measure; their coordinates
 * start from the middle of the frame. The fixed nodes of the front and the back are kept in two
 * lists that onFront and onBack switch, while the goods and the customer's picture are made anew
 * for each order. When a sheet changes its state its picture is replaced, and labels, tick or
 * hourglass are added again.
 */
#include "Classes/Orders/OrdersBoard.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/HintButton/PhraseHint.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "EngineExtensions/Layout/Cropping.h"
#include "NQ/FormatString.h"
#include "NQ/NQDefine.h"

#include <cmath>

using engine::Point;
using engine::Size;
using engine::Sprite;
using std::trunc;

// The slot is added to this, which gives each sheet a depth of its own. The selection mark lies at
// 5000, so it stays above the papers of slots below 654.
static constexpr int kSheetPictureZOrder = 4346;
static constexpr int kHintPriority = 100;
static constexpr float kPressedDeliveryScale = 0.8f;

static float scaled(float length) { return trunc(length * NQDefine::getResScale()); }
static Size boardSize() { return {byDevice(1928), byDevice(352)}; }
static Size namePlankSize() { return {byDevice(720), byDevice(192)}; }
// The usable width of the board, less a margin of 15 at either end, is shared by eight sheets.
static float sheetStep() { return trunc((boardSize().width - scaled(30)) / 8); }
// Where the customer's picture ends and his name begins.
static float customerBottom(Size frame) {
    return trunc(-frame.height / 2 + namePlankSize().height - scaled(5));
}
// With a frame 1000 high this is 420 above the middle, 80 below the upper edge.
static float topLine(Size frame) { return trunc(frame.height * 0.42f); }

static std::string payText(int amount, const std::string& picture, const char* group, double scale) {
    return formatString("<right>%d<img=%s batch=%s width=%d height=%d scale=%f></right>", amount,
                        picture.c_str(), group, static_cast<int>(byDevice(100)),
                        static_cast<int>(byDevice(80)), scale);
}

static std::vector<std::string> payTexts(const UserOrderSlot& order) {
    std::vector<std::string> texts{payText(order.money.getCount(), "gold_coin.png", "Interface", 1),
                                   payText(order.exp, "exp_star_order.png", "Interface", 1)};
    // Gives two texts or three. showPay has a line for each of the three, so a fourth kind of pay
    // would need another line there.
    if (order.rewardResourceId > 0)
        texts.push_back(
            payText(order.rewardResourceCount, resourceIcon(order.rewardResourceId), "Icons", 0.5));
    return texts;
}

// A picture with what the player has of it, and what is asked.
static engine::Node* makeGood(Sprite* picture, int stock, int needed, Batch* interface) {
    const float basis = byDevice(180);
    engine::ColorNode* const good = engine::ColorNode::create();
    // Lets the picture, label and tick fade together with their parent.
    good->setCascadeOpacityEnabled(true);
    addTo(good, picture, at(0, 0));
    addLabel(good, stockText(stock, needed), Font::Default, at(0, -basis * 0.6f));
    if (stock >= needed) addPicture(good, interface, "tick.png", at(basis * 0.3f, 0));
    return good;
}

// --- Building ---

void OrdersBoard::addFrame() {
    batch_ = addBatch(this, "Interface");
    iconsBatch_ = addBatch(this, "Icons");
    const WindowFrame frame(this, batch_, static_cast<int>(byDevice(1640)));
    const Size header = frame.plank->getContentSize();
    const auto margin = static_cast<float>(frame.margin);
    // The height follows from the plank's width: 1600 gives 740.
    frameSize_ = {trunc(frame.width), trunc(header.width * 37 / 80)};
    const auto [width, height] = frameSize_;
    const float board = boardSize().height;
    const float overlap = trunc(board * 7 / 181);

    addSkin(this, Skin::Frame, width, height, at(0, 0).z(-1));
    // The base reaches beyond the frame to lie behind the board and the plank too. With a margin
    // of 10, a board of 352 and a header of 100, it is 472 taller and its middle moves up by 226,
    // which leaves its lower edge 10 below the frame's.
    const float above = 2 * margin + board + header.height;
    addSkin(this, Skin::Base, width + 3 * margin, height + above, at(0, trunc(above / 2) - margin).z(-111));
    const Point corner{margin - width / 2, height / 2 + board - overlap};
    placePlank(*frame.plank, at(corner).anchor(0, 0));
    addLabel(this, phrase("orders_caption"), Font::Caption, at(corner + middleOf(header)).z(1));
    const Placement boardFoot = at(0, height / 2 - overlap);
    // Two mirrored halves meet at the middle: this one extends to the right, the next to the left.
    addPicture(batch_, "orders_wood_plashka.png", boardFoot.anchor(0, 0))->setFlipX(true);
    addPicture(batch_, "orders_wood_plashka.png", boardFoot.anchor(1, 0));
    addCloseButton(
        this, batch_,
        at(width / 2 - margin, trunc(height / 2 + board + header.height / 2 - margin)).anchor(1, 0.5f));
    // Moves the window down by half of what stands above the frame, so that frame, board and plank
    // are centred as a whole. A header of 100, a board of 352 and an overlap of 13 give -219.
    setPosition({0, trunc((header.height + board - overlap) / -2)});
}

void OrdersBoard::addSheets() {
    Point place = truncated(
        {-boardSize().width / 2 + scaled(15), (frameSize_.height + boardSize().height) / 2 - scaled(5)});
    for (const auto& [slot, order] : UserController::instance()->getOrders()) {
        Sprite* const paper = addPicture(batch_, "paper_sheet_white.png", at(0, 0));
        ScaleButton* const sheet = ScaleButton::create(paper, this, &OrdersBoard::onClickItem);
        sheets_[slot] = addTo(buttonsController, sheet, at(place).anchor(0, 0.5f).z(1));
        // Must be set before the sheet is drawn, because setSheetPicture takes the depth from it.
        // Click handling finds the slot by it as well.
        sheet->setTag(slot);
        sheet->pressedScale = 1.1f;
        order.cooldown != 0 ? setCooldown(sheet) : showSheet(sheet, order, "paper_sheet_white.png");
        // A completed order keeps its hidden sheet and its place in the row, so newOrder can show
        // it again without moving the others.
        sheet->setVisible(!order.completed);
        place.x += sheetStep();
    }
    selectionMark_ = addPicture(batch_, "selector.png", at(0, 0).z(5000));
}

void OrdersBoard::addNamePlank() {
    const Size size = namePlankSize();
    const Placement corner =
        at(-frameSize_.width / 2 + scaled(11), customerBottom(frameSize_) + trunc(size.height * 19 / 92));
    Sprite* const left = addPicture(batch_, "order_name_plashka.png", corner.anchor(0, 1).z(1500));
    // Has the same position as the left half, but an anchor of -1 pushes it one full width to the
    // right, where the two halves join.
    Sprite* const right = addPicture(batch_, "order_name_plashka.png", corner.anchor(-1, 1).z(1499));
    right->setFlipX(true);
    const float nameY = corner.position.y - trunc(left->getContentSize().height) / 2 - size.height / 10;
    customerName_ = addLabel(this, "", Font::Default, at(-size.width / 1.3f, nameY).z(11));
    frontPage_.insert(frontPage_.end(), {left, right, customerName_});
}

void OrdersBoard::addDeliveryButton() {
    // An empty sprite that takes its size from the animation, so the button can be placed and
    // measured like one with a picture. If the animation can't be created, deliveryAnimation_
    // stays null and its users check for that.
    Sprite* const holder = Sprite::create();
    deliveryAnimation_ = SkeletAnimation::create("button_orders");
    if (deliveryAnimation_) {
        deliveryAnimation_->setScale(byDevice(1));
        deliveryAnimation_->playAnimation("default", false);
        const engine::Rect box = deliveryAnimation_->getScaledFrame();
        holder->setContentSize(box.size);
        addTo(holder, deliveryAnimation_, at(middleOf(box.size) - box.origin));
    }
    deliveryButton_ =
        addTo(buttonsController, ScaleButton::create(holder, this, &OrdersBoard::onCompleteOrder),
              at(frameSize_.width / 2, -frameSize_.height / 2).anchor(1, 0));
}

void OrdersBoard::addFrontPage() {
    addNamePlank();
    // Has to come before the column below is measured, as its width is that of this button.
    addDeliveryButton();
    dropButton_ = addButton(this, &OrdersBoard::onDropOrder, batch_, "btn_delete_order.png",
                            at(-scaled(7), customerBottom(frameSize_) - scaled(7)).anchor(1, 1));
    const float column = deliveryButton_->getContentSize().width;
    // The middle of a column flush with the right edge: a frame of 1600 and a button of 400 give
    // 600, so the column runs from 400 to 800.
    const Point top{trunc((frameSize_.width - column) / 2), topLine(frameSize_)};
    // Shares its place with the heading below until showPay moves the heading down for a special
    // order.
    expiryLabel_ = addLabel(this, "", Font::Default, at(top), column);
    rewardHeading_ =
        addLabel(this, "<left>" + phrase("orders_reward") + "</left>", Font::Default, at(top), column);
    for (HtmlLabel*& line : payLines_) {
        line = addLabel(this, "", Font::Default, at(top.x - column / 4, top.y), column);
        frontPage_.push_back(line);
    }
    // Whatever belongs to the front for good has to be in this list, or it would stay visible on
    // the back. The goods are left out because onBack empties their list instead.
    frontPage_.insert(
        frontPage_.end(),
        {deliveryButton_, dropButton_, expiryLabel_, rewardHeading_,
         addPicture(batch_, "vert_line_orders.png", at(0, 0)),
         addPicture(batch_, "vert_line_orders.png", at(frameSize_.width / 2 - column - scaled(30), 0)),
         addLabel(this, phrase("orders_order"), Font::Default, at(frameSize_.width / 7, top.y))});

    engine::ColorNode* const list = engine::ColorNode::create();
    list->setCascadeOpacityEnabled(true);
    goodsList_ = addTo(this, list, at(0, 0));
}

void OrdersBoard::addBackPage() {
    const float row = frameSize_.height / 5;
    Node* const text =
        addLabel(this, centered(phrase("orders_unavail")), Font::Description, at(0, row), frameSize_.width);
    cooldownTime_ = addLabel(this, "", Font::Default, at(0, 0), frameSize_.width);
    ScaleButton* const button =
        addButton(this, &OrdersBoard::onAccelerate, batch_, "button_accelerate.png", at(0, -row));
    markAsPriced(button);
    const float width = button->getContentSize().width;
    pricePlate_ = addPicture(batch_, "money_shape.png", at(width * 0.4f, -row).anchor(0, 0.5f).z(-10));
    pricePlate_->setFlipX(true);
    priceLabel_ = addLabel(this, "", Font::Default, at(trunc(width) / 2, -row).anchor(0, 0.5f).z(100));
    // onAccelerate hides these too once the wait is paid for.
    backPage_ = {text, cooldownTime_, button, pricePlate_.get(), priceLabel_};
}

// --- The sheets ---

void OrdersBoard::setSheetPicture(ScaleButton* sheet, const std::string& picture) {
    // Takes away the labels, tick or hourglass of the former state, so callers have to add what
    // the new state needs afterwards.
    sheet->removeAllButtonChilds();
    sheet->setButtonSprite(addPicture(batch_, picture, at(0, 0).z(kSheetPictureZOrder + sheet->getTag())));
}

void OrdersBoard::showSheet(ScaleButton* sheet, const UserOrderSlot& order,
                            const std::string& ordinaryPaper) {
    setSheetPicture(sheet, order.isSpecialOrder() ? "paper_sheet_blue.png" : ordinaryPaper);
    createSheetLabels(order, sheet);
    makeSheetTick(order, sheet);
}

void OrdersBoard::createSheetLabels(const UserOrderSlot& order, ScaleButton* sheet) {
    const Size size = sheet->getContentSize();
    Point place = truncated({-size.width * 0.2f, size.height * 0.28f});
    for (const std::string& text : payTexts(order)) {
        const float box = 1.3f * size.width;
        HtmlLabel* const line = addLabel(sheet, text, Font::Default, at(place), box);
        // A long sum shrinks toward its right end.
        const float fit = std::min(1.0f, 0.9f * size.width / line->getRealLabelWidth());
        // Scaling about the middle would pull in the right end, so the line is moved by half of
        // what the box loses. With a sheet 200 wide and a text of 240, fit is 0.75, the box 260
        // and the shift 32.5.
        line->setScale(fit);
        line->setPosition({place.x + (1 - fit) * box / 2, place.y});
        place.y = trunc(place.y - 1.3f * line->getContentSize().height);
    }
}

void OrdersBoard::makeSheetTick(const UserOrderSlot& order, ScaleButton* sheet) {
    // No old tick has to be removed, since showSheet has just replaced the picture and its
    // children.
    if (UserController::instance()->checkOrderState(order) != OrderCanBeCompleted) return;
    Sprite* const tick = makePicture(batch_, "tick.png");
    const Size size = tick->getContentSize();
    const Size half = sheet->getContentSize() / 2;
    // Puts it into the lower left corner, counted from the sheet's middle: a tick of 40 by 40 on a
    // sheet of 200 by 300 lands at -90.8, -130.
    addTo(sheet, tick, at(size.width * 0.23f - half.width, size.height * 0.5f - half.height).z(10));
}

void OrdersBoard::setCooldown(ScaleButton* sheet) {
    // Kept from before the picture is exchanged and given back after it, so the sheet keeps its
    // dimensions and markSheet still finds its middle.
    const Size size(sheet->getWidth(), sheet->getHeight());
    setSheetPicture(sheet, "paper_sheet_deleted.png");
    sheet->setWidth(size.width);
    sheet->setHeight(size.height);
    Sprite* const paper = sheet->getSprite();
    paper->setPosition(paper->getPosition() + Point{0, byDevice(124)});
    // A child of the paper, so it goes along with the shift above.
    addPicture(paper, batch_, "hourglass.png", at(middleOf(size)));
}

void OrdersBoard::markSheet(ScaleButton* sheet) {
    // Sheets are anchored at their left edge: one at 100 with a width of 180 has its middle at
    // 190.
    const float middle = sheet->getPosition().x + sheet->getWidth() / 2.f;
    selectionMark_->setPosition(
        truncated({middle, frameSize_.height / 2 + selectionMark_->getContentSize().height / 6}));
}

// --- The page ---

void OrdersBoard::onFront() {
    // Shows the drop button and the expiry label as well, which not every order has. showOrder
    // therefore calls this first and hides them afterwards.
    for (const auto& node : frontPage_) node->setVisible(true);
    for (const auto& node : backPage_) node->setVisible(false);
}

void OrdersBoard::onBack() {
    for (const auto& node : frontPage_) node->setVisible(false);
    for (const auto& node : backPage_) node->setVisible(true);
    // Not in frontPage_, because showCustomer replaces it with each order and a reference kept
    // there would be to an old picture.
    if (customerPicture_) customerPicture_->setVisible(false);
    clearResourceLabels();
}

void OrdersBoard::clearResourceLabels() { goodsList_->removeAllChildren(); }

void OrdersBoard::showPay(const UserOrderSlot& order) {
    const float lineHeight = trunc(rewardHeading_->getContentSize().height * 1.3f);
    // A special order leaves the top line to its timer. With a top of 400 and lines of 50, its
    // heading stands at 350 and the pay at 300, 250 and 200; otherwise each is 50 higher.
    float y = topLine(frameSize_) - (order.isSpecialOrder() ? lineHeight : 0);
    expiryLabel_->setVisible(order.isSpecialOrder());
    rewardHeading_->setPosition({rewardHeading_->getPosition().x, y});
    std::vector<std::string> texts = payTexts(order);
    // Pads with empty texts, so that an order without a resource reward clears the third line of
    // the one shown before.
    texts.resize(payLines_.size());
    for (std::size_t i = 0; i < texts.size(); ++i) {
        y -= lineHeight;
        payLines_[i]->setString(texts[i]);
        payLines_[i]->setPosition({payLines_[i]->getPosition().x, y});
    }
}

void OrdersBoard::showCustomer(int customerId) {
    const DataHolder& data = *DataHolder::instance();
    const NQ::NQAmfCpp customer =
        data.orderCustomers ? data.orderCustomers->at(std::to_string(customerId)) : NQ::NQAmfCpp();
    customerName_->setString(customer.at("title").toStr());
    // The old picture has to go before the pointer is overwritten, or it would remain in the
    // window out of reach.
    if (customerPicture_) customerPicture_->removeFromParent();
    const std::string file = data.getGraphicNameById(customer.at("icon").toStr());
    customerPicture_ = file.empty() ? nullptr : Sprite::create(file);
    if (!customerPicture_) return;
    addTo(this, customerPicture_,
          at(-scaled(7) - byDevice(872), customerBottom(frameSize_) + byDevice(528)).anchor(0, 1).z(-1));
}

void OrdersBoard::showGoods(const UserOrderSlot& order) {
    const UserController& user = *UserController::instance();
    const auto [width, height] = frameSize_;
    const Point first =
        truncated({(width / 2 - deliveryButton_->getContentSize().width) / 4, height * 0.27f});
    // Goods fill two columns, row by row. In a frame of 1600 by 700 with a button of 400, the
    // first stands at 100, 189 and the steps are 200 and -200, so the fourth, with index 3, stands
    // at 300, -11.
    const Point step = truncated({width / 8, -height * 2 / 7});
    const auto add = [&](Sprite* picture, int stock, int needed, HintButton* hint) {
        // Counts what is already in the list, so the list must be emptied before the first good is
        // added. A resource without a picture is skipped and leaves no gap.
        const int index = goodsList_->getChildren().count();
        const Placement place = at(first + Point(step.x * (index % 2), step.y * (index / 2)));
        addTo(goodsList_, makeGood(picture, stock, needed, batch_), place);
        addTo(buttonsController, hint, place);
    };

    clearResourceLabels();
    for (const auto& [id, count] : order.resources) {
        const std::string icon = resourceIcon(id);
        if (Sprite* const picture = iconsBatch_ && !icon.empty() ? iconsBatch_->getSprite(icon) : nullptr)
            add(picture, user.getResourceCount(id), count,
                HintButton::createAsResource(picture, id, kHintPriority));
    }
    const Money& price = order.moneyToPass;
    // An order that asks for no money ends with its resources.
    if (price.getCount() < 1) return;
    Sprite* const picture = makePicture(batch_, largeCurrencyIcon(price));
    add(picture, price.isGold() ? user.getMoneyGold() : user.getMoneyBrilliant(), price.getCount(),
        HintButton::createAsPhrase(picture, price.isGold() ? "gold_bonus" : "diamond_bonus", false,
                                   kHintPriority));
}

void OrdersBoard::showDeliveryButton(bool isCarHere) {
    const std::uint8_t opacity = isCarHere ? 255 : 77;
    // Or the window's fading in would undo it.
    deliveryButton_->setOpacityLimit(opacity);
    deliveryButton_->setOpacity(opacity);
    // Without the car the button no longer shrinks under a finger. It can still be pressed, and
    // onCompleteOrder itself turns the press down.
    deliveryButton_->pressedScale = isCarHere ? kPressedDeliveryScale : 1;
    if (!deliveryAnimation_) return;
    deliveryAnimation_->restartAnimation();
    // The animation plays only for an order that can leave now; otherwise it is frozen at its last
    // frame. canDeliver_ must already belong to the selected order.
    if (canDeliver_ && isCarHere) return;
    deliveryAnimation_->seekToEndOfAnim();
    deliveryAnimation_->isPaused = true;
}

void OrdersBoard::showSpeedUpPrice(int price) {
    priceLabel_->setString(" " + std::to_string(price) + "  " + inlinePicture("brill.png"));
    // Measured after the text is set, so the plate fits the new price.
    cropToWidth(pricePlate_.get(), trunc(priceLabel_->getContentSize().width + byDevice(30, 15, 7)));
}
