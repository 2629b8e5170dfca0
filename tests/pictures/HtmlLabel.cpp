/*
 * Draws labels with the tags and settings that texts use: alignment, colours, images within a
 * line, wrapping, a limit of lines, opacity, a tint and another shader. Places and box widths are
 * fractions of the screen, counted from its centre. The helper returns the label after adding it,
 * so that single labels can be changed further.
 */
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"

#include "NQ/NQDefine.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/node/ColorLayer.h"
#include "tests/pictures/Picture.h"

// Texts that every screen has, each in the box that it wraps to.
static const Picture labels("label", [](Stage& stage) {
    const float width = NQDefine::width(), height = NQDefine::height();
    const auto add = [&](const char* text, const char* font, engine::Point place, float boxWidth = 0) {
        HtmlLabel* const label = HtmlLabel::create(text, font);
        label->setLabelContentWidth(boxWidth * width);
        label->setPosition({place.x * width, place.y * height});
        // Only a label with a box gets a back, which makes the width that it wraps to visible.
        if (boxWidth > 0) {
            // The height depends on how the text wraps, so it is read after the content width was
            // set.
            const engine::Size box{boxWidth * width, label->getRealLabelHeight()};
            engine::ColorLayer* const back = engine::ColorLayer::create({0, 0, 0, 50}, box);
            // A label is placed by its middle, but the layer by its lower left corner: for a box
            // of 400 by 100 the layer starts 200 further left and 50 further down. It is added
            // before the label to lie behind it.
            back->setPosition(label->getPosition() - engine::Point{box.width, box.height} / 2);
            stage.root().addChild(back);
        }
        stage.root().addChild(label);
        return label;
    };
    add("Sunny Meadow Farm", "font_caption.fnt", {0, 0.42f});
    add("<center>Солнечная ферма</center>", "font_caption.fnt", {0, 0.33f}, 0.6f);
    add("250 <img=gold_coin.png batch=Interface>", "font_default.fnt", {-0.35f, 0.22f});
    add("<center>12 <img=brill.png batch=Interface></center>", "font_default.fnt", {0, 0.22f}, 0.2f);
    add("<font color=\"#AA0000\">3</font>/5", "font_default.fnt", {0.35f, 0.22f});
    const char* const order =
        "The miller asks for <font color=#ff5527>three sacks of flour</font> before the evening train "
        "leaves.<br>He pays 120 <img=gold_coin.png batch=Interface> and 2 <img=brill.png batch=Interface> "
        "for them.";
    add(order, "font_description.fnt", {-0.25f, 0.05f}, 0.45f);
    add(("<center>" + std::string(order) + "</center>").c_str(), "font_description.fnt", {0.25f, 0.05f},
        0.45f);
    add(("<right>" + std::string(order) + "</right>").c_str(), "font_description.fnt", {-0.25f, -0.2f},
        0.45f);
    // The limit comes after add() has sized the back, so the back keeps the height of the whole
    // text and shows how much was cut.
    add(order, "font_description.fnt", {0.25f, -0.2f}, 0.45f)->setMaxLinesCount(2);
    // An opacity of 128 out of 255 is about half. The image in the text shows whether it fades
    // along with the letters.
    add("Half faded 50 <img=gold_coin.png batch=Interface scale=1.5>", "font_default.fnt", {-0.25f, -0.38f})
        ->setOpacity(128);
    add("Tinted 50 <img=gold_coin.png batch=Interface>", "font_default.fnt", {0.25f, -0.38f})
        ->setColor(engine::Color{120, 255, 120});
    add("Only 3 left", "font_description.fnt", {0, -0.44f})
        ->setShaderProgram(engine::ShaderCache::instance().get("redFontShader"));
});
