/*
 * Builds a window out of a body, a header plank, a close button and an inner frame, all placed
 * around the window's origin. A derived window calls initWithSize before it reads batch or
 * innerSize or sets a title.
 */
#include "Classes/FarmWindow/HeaderWindow.h"

#include "Classes/FarmWindow/WindowFrame.h"

#include <cmath>

using engine::Size;

void HeaderWindow::initWithSize(Size size) {
    initWithSize(static_cast<int>(size.width), static_cast<int>(size.height));
}

void HeaderWindow::initWithSize(int bigWidth, int bigHeight) {
    const float width = std::trunc(byDevice(bigWidth));
    const float height = std::trunc(byDevice(bigHeight));
    batch = addBatch(this, "Interface");
    frameMargin = marginOfFrame(batch);
    const float right = width / 2 - frameMargin;
    const float top = height / 2 - frameMargin;

    // Plank and button share the width with three margins: for 1000 wide, a margin of 10 and a
    // button of 120, the plank gets 850.
    header = FarmHeaderBase::createAtBatch(batch.get(), width - closeButtonWidth(batch) - 3 * frameMargin);
    const float headerHeight = header->getContentSize().height;
    innerSize = {width - 2 * frameMargin, std::trunc(height - headerHeight - 3 * frameMargin)};

    placePlank(*header, at(-right, top).whole().anchor(0, 0.5f));
    closeButton = addCloseButton(this, batch, at(right, top).whole().anchor(1, 0.5f));
    baseSkin = addSkin(this, Skin::Base, width, height, at(0, headerHeight / 2).z(Skin::kBaseZOrder));
    frameSkin = addSkin(this, Skin::Frame, innerSize.width, innerSize.height,
                        at(0, -frameMargin / 2).z(Skin::kFrameZOrder));
    titleLabel = addLabel(this, "", Font::Caption, at(-closeButton->getWidth() / 2, top));

    // The body lies half a header above the origin, so this shift centres it again.
    setPosition(truncated({0, -headerHeight / 2}));
    setAnchorPoint({0, 0});
    setContentSize({width, height});
    setWindowRect({truncated({-width / 2, -height / 2}), {width, height}});
}

void HeaderWindow::setTitle(const std::string& text) {
    // Before initWithSize there is no label, and the text is dropped.
    if (titleLabel) titleLabel->setString(text);
}
