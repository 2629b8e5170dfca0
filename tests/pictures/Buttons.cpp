/*
 * Draws captioned buttons, check boxes and round buttons twice, to compare two ways of drawing
 * them. Both passes of the loop place the same set and differ only in where the pictures come from
 * and how high they stand. One owner holds the batch and the controller, and each button is added
 * to the controller before it is placed.
 */
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/GameButtons/ButtonText.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/GameButtons/CheckBox.h"
#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"

static constexpr const char* kFont = "font_default.fnt";

// The upper half: pictures that stand in their buttons. The lower half: the same drawn by a sprite batch.
// The golden button and the second round one are pressed.
static const Picture buttons("buttons", [](Stage& stage) {
    auto* const owner = new ButtonsProtocol;
    Batch* const batch = Batch::create(owner, "Interface");
    ButtonsController* const controller = ButtonsController::create(owner, false, 0);
    owner->addChild(controller, 1);
    stage.root().addChild(owner);
    // The root holds the owner by now, so the reference from its creation can be given up. Before
    // addChild this would have been the last one.
    owner->release();

    // Takes shares of the screen, so the layout keeps its proportions at any size.
    const auto at = [](float x, float y) {
        return engine::Point{x * NQDefine::width(), y * NQDefine::height()};
    };
    for (const bool batched : {false, true}) {
        const auto picture = [&](const std::string& name) {
            // A sprite from addSprite is drawn by the batch, while getSprite only hands one out
            // for the button to hold.
            return batched ? batch->addSprite(name) : batch->getSprite(name);
        };
        // The rows lie at top, top - 0.12 and top - 0.27: at 0.4, 0.28 and 0.13 in the upper half,
        // and at -0.1, -0.22 and -0.37 in the lower.
        const float top = batched ? -0.1f : 0.4f;
        const struct {
            const char* picture;
            const char* text;
            engine::Point place;
            _ButtonTextAlignment alignment = ButtonTextCenter;
            int indent = 0;
        } texts[] = {
            {"btn_green.png", "Sell", {-0.35f, 0}},
            {"btn_gold.png", "Buy <img=brill.png batch=Interface>5", {-0.1f, 0}},
            {"btn_blue.png", "A caption that is far too long", {0.15f, 0}},
            {"btn_red.png", "Left", {-0.35f, -0.12f}, ButtonTextLeft, 10},
            {"btn_red.png", "Right", {-0.1f, -0.12f}, ButtonTextRight, 10},
        };
        for (const auto& [name, text, place, alignment, indent] : texts) {
            ButtonText* const button = ButtonText::create(picture(name), nullptr, nullptr, text, kFont);
            button->setAlignment(alignment, indent);
            controller->addButton(button);
            button->setPosition(at(place.x, top + place.y));
            // The name is a plain pointer, so it is compared as a string and not by its address.
            if (name == std::string("btn_gold.png")) button->pushButton();
        }

        // Runs on through both loops below: the boxes stand at -0.42 and -0.17, the round buttons
        // at 0.08, 0.23 and 0.38.
        float x = -0.42f;
        for (const bool selected : {false, true}) {
            CheckBox* const box = CheckBox::create(picture("chekbox_empty.png"), batch->getSprite("tick.png"),
                                                   nullptr, nullptr, selected ? "Ticked" : "Empty", kFont);
            box->setSelected(selected);
            controller->addButton(box);
            box->setPosition(at(x, top - 0.27f));
            x += 0.25f;
        }
        // Different anchors at the same height show whether a picture keeps to its anchor, also
        // while its button is pressed.
        const struct {
            engine::Point anchor;
            bool pressed;
        } corners[] = {{{0, 0}, false}, {{1, 1}, true}, {{0.5f, 0.5f}, false}};
        for (const auto& [anchor, pressed] : corners) {
            ScaleButton* const button =
                ScaleButton::create(picture("btn_close_window.png"), nullptr, nullptr);
            controller->addButton(button);
            button->setPosition(at(x, top - 0.27f));
            button->setAnchorPoint(anchor);
            if (pressed) button->pushButton();
            // Picks out the third button, which is drawn half transparent. The comparison is
            // exact, as 0.5 has an exact float value.
            if (anchor.x == 0.5f) button->setOpacity(128);
            x += 0.15f;
        }
    }
});
