#include "Classes/FarmWindow/HeaderWindow.h"

#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/NQDefine.h"

#include <cmath>

using engine::Point;
using engine::Size;

static constexpr int kBatchCapacity = 50;
static constexpr int kBaseZOrder = -11;
static constexpr int kFrameZOrder = -10;

void HeaderWindow::initWithSize(Size size) {
    initWithSize(static_cast<int>(size.width), static_cast<int>(size.height));
}

static int forDevice(int length) { return length / NQDefine::choose(1, 2, 4); }

void HeaderWindow::initWithSize(int bigWidth, int bigHeight) {
    const int wholeWidth = forDevice(bigWidth);
    const int wholeHeight = forDevice(bigHeight);
    const auto width = static_cast<float>(wholeWidth);
    const auto height = static_cast<float>(wholeHeight);

    batch = Batch::create(this, "Interface", kBatchCapacity);
    engine::Sprite* const closePicture = orEmptySprite(batch->getSprite("btn_close_window.png"));
    const float closeWidth = closePicture->getContentSize().width;
    frameMargin = static_cast<int>(closeWidth / 12);
    const auto gap = static_cast<float>(frameMargin);

    header = FarmHeaderBase::createAtBatch(batch.get(), static_cast<int>(width - closeWidth - 3 * gap));
    const float headerHeight = header->getContentSize().height;
    const float headerY = std::trunc(height * 0.5f - gap);
    header->setAnchorPoint({0, 0.5f});
    header->setPosition({std::trunc(gap - width * 0.5f), headerY});

    closeButton = ScaleButton::create(closePicture, this, &FarmWindow::clcClose);
    closeButton->setClickSound(nullptr);
    closeButton->setAnchorPoint({1, 0.5f});
    closeButton->setPosition({std::trunc(width * 0.5f - gap), headerY});
    buttonsController->addButton(closeButton.get());

    baseSkin = GroupSprite9x::createWithGroupName("wndw_base", {width, height});
    baseSkin->setPosition({0, headerHeight * 0.5f});
    addChild(baseSkin.get(), kBaseZOrder);

    innerSize = {std::trunc(width - 2 * gap), std::trunc(height - headerHeight - 3 * gap)};
    frameSkin = GroupSprite9x::createWithGroupName("wndw_frame", innerSize);
    frameSkin->setPosition({0, static_cast<float>(-(frameMargin / 2))});
    addChild(frameSkin.get(), kFrameZOrder);

    titleLabel = HtmlLabel::create("", "font_caption.fnt");
    if (titleLabel) titleLabel->setPosition({static_cast<float>(-(closeButton->getWidth() / 2)), headerY});
    addChild(titleLabel.get());

    setPosition({0, std::trunc(headerHeight * -0.5f)});
    setAnchorPoint({0, 0});
    setContentSize({width, height});
    setWindowRect({static_cast<float>(-(wholeWidth / 2)), std::trunc(height * -0.5f), width, height});
}

void HeaderWindow::setTitle(const std::string& text) {
    if (titleLabel) titleLabel->setString(text);
}
