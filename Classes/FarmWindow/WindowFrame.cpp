/*
 * Supplies the measures and pieces of a window frame, and WindowFrame, which arranges them. Its
 * constructor fixes the width from plank and button; addOutline then takes the height and places
 * the body, plank, button and title. addInnerFrame comes last, as it reads that height.
 */
#include "Classes/FarmWindow/WindowFrame.h"

#include "EngineExtensions/Windows/WindowManager/Window.h"

static constexpr const char* kClosePicture = "btn_close_window.png";

GroupSprite9x* addSkin(Borrowed<engine::Node> parent, const std::string& skin, float width, float height,
                       const Placement& place) {
    return addTo(parent, GroupSprite9x::createWithGroupName(skin, {width, height}), place);
}

ScaleButton* addCloseButton(Window* window, Borrowed<Batch> batch, const Placement& place) {
    return silent(addButton(window, &Window::clcClose, batch, kClosePicture, place));
}

float closeButtonWidth(Borrowed<Batch> batch) {
    return makePicture(batch, kClosePicture)->getContentSize().width;
}

// The fraction is cut off: a button 100 wide gives a margin of 8.
int marginOfFrame(Borrowed<Batch> batch) { return static_cast<int>(closeButtonWidth(batch) / 12); }

void placePlank(FarmHeaderBase& plank, const Placement& place) {
    // Without an anchor in the place, the plank keeps the one it has.
    if (place.anchorPoint) plank.setAnchorPoint(*place.anchorPoint);
    plank.setPosition(place.position);
}

// The members are initialised in the order of their declaration, and width needs plank and margin,
// so those must stay declared before it.
WindowFrame::WindowFrame(Window* window, Borrowed<Batch> batch, int plankLength)
    : plank(FarmHeaderBase::createAtBatch(batch, plankLength)), plankHeight(plank->getContentSize().height),
      margin(marginOfFrame(batch)),
      width(3 * margin + plank->getContentSize().width + closeButtonWidth(batch)), window_(window),
      batch_(batch) {}

void WindowFrame::addOutline(const std::string& title, float windowHeight) {
    height = windowHeight;
    const float right = width / 2 - margin;
    const float top = height / 2 - margin;
    baseSkin = addSkin(window_, Skin::Base, width, height, at(0, 0).z(Skin::kBaseZOrder));
    placePlank(*plank, at(-right, top).anchor(0, 1));
    closeButton = addCloseButton(window_, batch_, at(right, top).anchor(1, 1));
    // Over the plank, wherever its group stands.
    titleLabel = addLabel(window_, title, Font::Caption,
                          at(closeButton->getWidth() / -2, top - plankHeight / 2).z(batch_->getZOrder() + 1));
}

// For height 400, margin 10 and plank 90 it is 280 high around -50, one margin from both plank and
// bottom edge.
GroupSprite9x* WindowFrame::addInnerFrame() {
    return addSkin(window_, Skin::Frame, width - 2 * margin, height - 3 * margin - plankHeight,
                   at(0, (margin + plankHeight) / -2).whole().z(Skin::kFrameZOrder));
}
