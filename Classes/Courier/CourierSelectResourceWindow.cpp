/*
 * Lets the player pick goods from his storage tabs and send the courier for them. Choosing a tab
 * fills the selector, choosing a cell fills the preview and puts the product id into the search
 * button's tag, and onClick makes the order from that tag. The window lives only as long as hire
 * time is left: updateTime closes it afterwards, even during construction.
 */
#include "Classes/Courier/CourierSelectResourceWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/GoodsScrollSelector/GoodsScrollButton.h"
#include "Classes/GoodsScrollSelector/GoodsScrollSelector.h"
#include "Classes/UserController/UserController.h"

#include <cmath>

CourierSelectResourceWindow::CourierSelectResourceWindow() {
    const float plankLength = byDevice(1304);
    WindowFrame frame(this, batch, static_cast<int>(plankLength));
    // The empty text gives the portrait alone, without a balloon.
    addBubble("");
    frame.addOutline(phrase("courier_create_order"), std::trunc(2 * frame.width / 3));
    setPosition(getPosition() + engine::Point{plankLength / 8, 0});

    const auto margin = static_cast<float>(frame.margin);
    const float top = std::trunc(frame.height / 2 - 2 * margin - frame.plankHeight);
    // The order counts: addChoice makes the label that updateTime writes to, and addGoods makes
    // the selector that createTabBar fills through updateTabBar.
    addGoods(frame, top);
    addChoice(frame, top);
    updateTime();

    createTabBar(StorageSilo, {0.8f * margin - frame.width / 2, top - margin});
    const float tabWidth = tabs_.tabOf(StorageSilo)->getContentSize().width;
    const float left = tabs_.tabOf(StorageSilo)->getPosition().x - tabWidth / 2;
    // The rectangle counts from the centre of the screen, and so must follow the window.
    setWindowRect({left + plankLength / 8, frame.height / -2, tabWidth + frame.width,
                   frame.height + frame.plankHeight});
}

void CourierSelectResourceWindow::addGoods(const WindowFrame& frame, float top) {
    // Leaves one margin at the bottom. With a frame height of 1000, a margin of 20 and a plank of
    // 80, top is 380 and the height 860, so the lower edge is at -480, 20 above the frame's.
    const engine::Size size{0.62f * frame.width, frame.height - 3 * frame.margin - frame.plankHeight};
    const engine::Point middle{frame.margin + (size.width - frame.width) / 2, top - size.height / 2};
    Node* const goodsFrame =
        addSkin(this, Skin::Frame, size.width, size.height, at(middle).whole().z(Skin::kFrameZOrder));
    selector_ = GoodsScrollSelector::create({std::trunc(size.width), std::trunc(size.height)}, this,
                                            &CourierSelectResourceWindow::onGoodsSelected);
    goodsFrame->addChild(selector_);
    selector_->setShowRare(false);
    selector_->setShowZero(true);
}

void CourierSelectResourceWindow::addChoice(const WindowFrame& frame, float top) {
    const float width = 0.35f * frame.width;
    const float height = 0.5f * frame.height;
    const float x = frame.width / 2 - frame.margin - width / 2;
    selectedFrame_ = addSkin(this, "wndw_selected_frame", width, height, at(x, top - height / 2).whole());
    titleLabel_ = addLabel(selectedFrame_, "", Font::Description, at(0, 0.4234f * height).z(1));

    const float searchY = top - height - frame.plankHeight;
    searchButton_ = addButton(this, &CourierSelectResourceWindow::onClick, batch, "btn_yes.png",
                              phrase("courier_search"), at(x, searchY));
    // 0 means that nothing is chosen yet; onClick ignores tags below 1.
    searchButton_->setTag(0);
    const engine::Size button = searchButton_->getContentSize();
    timeLabel_ = addLabel(this, "", Font::Description, at(x, searchY - button.height), button.width);
}

void CourierSelectResourceWindow::createTabBar(_StorageType storage, engine::Point corner) {
    tabs_.addTo(this, &CourierSelectResourceWindow::updateTabBar, batch, corner);
    updateTabBar(tabs_.tabOf(storage));
}

void CourierSelectResourceWindow::updateTabBar(Node* tab) {
    // The list is refilled only when choose reports success for the tab.
    if (tabs_.choose(tab)) selector_->fillFromUsersStorage(tabs_.getStorageName());
}

void CourierSelectResourceWindow::onGoodsSelected(Node* cell) {
    const auto* const goods = dynamic_cast<GoodsScrollButton*>(cell);
    // The cast gives null for a null cell or one of another type, and the earlier choice then
    // stays.
    if (!goods) return;
    const engine::Sprite& picture = *goods->getSprite();
    // The first choice creates the preview and moves the title from its place in the empty frame
    // to one picture height above the centre. Later choices reuse both.
    if (!preview_) {
        preview_ = addTo(selectedFrame_, engine::Sprite::create(), at(0, 0).z(1));
        titleLabel_->setPosition({0, picture.getContentSize().height});
    }
    preview_->setTexture(picture.getTexture());
    // The rectangle needs its rotation flag, as a picture may lie turned in its texture.
    preview_->setTextureRect(picture.getTextureRect(), picture.isTextureRectRotated(),
                             picture.getContentSize());
    titleLabel_->setString(goods->getProductInfo().at("title").toStr());
    // Back to full size first, so that the scale of an earlier long title does not carry over to a
    // short one.
    titleLabel_->setScale(1);
    shrinkToFit(titleLabel_, 0.9f * selectedFrame_->getContentSize().width);
    searchButton_->setTag(goods->getProductId());
}

void CourierSelectResourceWindow::onClick(Node* button) {
    if (button->getTag() < 1) return;
    GameLogic::instance()->courierCreteOrder(button->getTag());
    clcClose(button);
}

void CourierSelectResourceWindow::updateTime() {
    if (!showTimeLeft(timeLabel_, "center", "courier_hire_time_2_mob",
                      UserController::instance()->getCourierHireTime()))
        clcClose(this);
}
