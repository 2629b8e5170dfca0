/*
 * Orders a reconnect and covers the game with a backdrop, a message and a turning loader until it
 * succeeds or something else removes the window. The first kind given is kept in type_, which both
 * guards against building twice and answers shows. The parts are laid out around the window's
 * centre, with sizes derived from the plank of the caption.
 */
#include "Classes/Alerts/SilenceAlert.h"

#include "Classes/Alerts/AlertParts.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"
#include "engine/node/ColorLayer.h"

static constexpr engine::ColorAlpha kBackdropColor{43, 57, 9, 255};
static constexpr int kBackdropZOrder = -12;

void SilenceAlert::initAlerts(AlertType type) {
    // Stands before the test of type_, so that a repeated alert still orders a reconnect though
    // nothing is built again.
    BaseGameNode::instance()->orderReconnect();
    if (type_) return;
    type_ = type;
    if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
    topMode = 1;
    addBackdrop();

    Batch* const batch = addBatch(this, "Interface");
    const auto plank = FarmHeaderBase::createAtBatch(batch, byDevice(1640));
    const float plankHeight = plank->getContentSize().height;
    const int margin = static_cast<int>(plankHeight / 12);
    // All sizes follow from the plank. One of 1000 by 120 gives a margin of 10, a width of 1020, a
    // height of 408 and a top at 194.
    const int width = static_cast<int>(2 * margin + plank->getContentSize().width);
    const int height = width * 32 / 80;
    const int top = height / 2 - margin;
    addSkin(this, Skin::Base, width, height, at(0, 0).z(Skin::kBaseZOrder));
    placePlank(*plank, at(margin - width / 2, top).anchor(0, 1));
    addLabel(this, phrase("error"), Font::Caption, at(0, top - plankHeight / 2).whole());
    // The height leaves three margins: above the plank, below it and under the frame. With the
    // same plank the frame is 258 high and centred at -65, so it ends 10 above the lower edge.
    addSkin(this, Skin::Frame, width - 2 * margin, height - 3 * margin - plankHeight,
            at(0, (margin + plankHeight) / -2).whole().z(Skin::kFrameZOrder));

    // The kinds are negative, so this lets through -3 to -1. Others keep the backdrop and the
    // caption but get no message or loader.
    if (type < AlertServerError || type > AlertConnectionLost) {
        return reportError("Unsupported SilenceAlert type: " + std::to_string(type));
    }
    const AlertContent content = contentOfAlert(type);
    addPicture(addBatch(this, "AlertPics"), content.picture,
               at(plankHeight / 4 - width / 2, height / -12).anchor(0, 0.5f));
    addLabel(this, centered(phrase(content.phrase)), Font::Description,
             at(width / -2.5f, height / 6).anchor(0, 1).z(1), width * 0.95f);
    addReconnectNote(batch, truncated({width / -9.f, height / -3.f}));
}

void SilenceAlert::addBackdrop() {
    // The window's scale applies to its children too, so the size is divided by it first. At a
    // scale of 0.5 a screen 1000 wide needs a layer of 2000.
    const engine::Size size = engine::Size{NQDefine::width(), NQDefine::height()} / getWindowScale();
    addTo(this, engine::ColorLayer::create(kBackdropColor, size),
          at(size.width / -2, size.height / -2).z(kBackdropZOrder));
}

void SilenceAlert::addReconnectNote(Batch* batch, engine::Point position) {
    engine::Sprite* const loader = addPicture(batch, "loader.png", at(position));
    // By one petal at a time.
    loader->runAction(engine::RepeatForever::create(
        engine::Sequence::create({engine::RotateBy::create(0.00001f, 45), engine::Delay::create(0.1f)})));
    addLabel(this, phrase("alert_reconnect"), Font::Description,
             at(position.x + loader->getContentSize().width, position.y).whole().anchor(0, 0.5f).z(1));
}
