/*
 * Shows skins stretched to several sizes: a shade, a row of frames, balloons with their tails,
 * strips of growing length, and frames with changed opacity, colour and anchor. place() turns
 * parts of the height into positions and hangs the node on the stage's root, which stands in the
 * middle of the window, so negative values lie to the left and below.
 */
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/Skins/GroupSprite1x.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "EngineExtensions/Skins/GroupSpriteBalloon.h"
#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"

// All places and sizes are parts of the screen's height.
static engine::Size sizeOf(float width, float height) {
    return engine::Size{width, height} * NQDefine::height();
}

static void place(Stage& stage, engine::Node* node, float x, float y) {
    node->setPosition(engine::Point{x, y} * NQDefine::height());
    stage.root().addChild(node);
}

static void placeText(Stage& stage, const std::string& text, float x, float y) {
    place(stage, HtmlLabel::create(text, "font_description.fnt"), x, y);
}

static const Picture skins("skins", [](Stage& stage) {
    GroupSprite1x* const shade = GroupSprite1x::createWithGroupName("bg.png", sizeOf(0.4f, 1));
    place(stage, shade, 0.55f, 0);

    float x = -0.6f;
    for (const char* const name : {"wndw_base", "wndw_frame", "slot", "bubble"}) {
        place(stage, GroupSprite9x::createWithGroupName(name, sizeOf(0.28f, 0.3f)), x, 0.3f);
        placeText(stage, name, x, 0.3f);
        // Steps of 0.3 with a width of 0.28 leave gaps of 0.02; the four stand at -0.6, -0.3, 0
        // and 0.3.
        x += 0.3f;
    }
    place(stage, GroupSprite9x::createWithGroupName("wndw_base", {}), 0.6f, 0.3f);

    place(stage, GroupSpriteBalloon::create(sizeOf(0.45f, 0.16f), BubbleTailDown), -0.45f, 0);
    placeText(stage, "Tail below", -0.45f, 0);
    place(stage, GroupSpriteBalloon::create(sizeOf(0.45f, 0.16f), BubbleTailLeft), 0.1f, 0);
    placeText(stage, "Tail at the side", 0.1f, 0);

    // The strips get lengths of 0, 0.2 and 0.4, the last of them beyond their own width of 0.3.
    float length = 0;
    for (const float y : {-0.2f, -0.28f, -0.36f}) {
        GroupSprite3x* const strip = GroupSprite3x::create("item_amount", sizeOf(0.3f, 0).width);
        strip->setAnchorPoint({0, 0});
        strip->setLenght(length);
        length += sizeOf(0.2f, 0).width;
        place(stage, strip, -0.7f, y);
    }

    GroupSprite9x* const faded = GroupSprite9x::createWithGroupName("wndw_frame", sizeOf(0.4f, 0.2f));
    faded->setOpacity(128);
    place(stage, faded, 0, -0.28f);
    GroupSprite9x* const red = GroupSprite9x::createWithGroupName("wndw_frame", sizeOf(0.4f, 0.2f));
    red->setColor({255, 128, 128});
    // Anchored at its lower left corner, the frame reaches from (0.25, -0.38) to (0.65, -0.18).
    red->setAnchorPoint({0, 0});
    place(stage, red, 0.25f, -0.38f);
});
