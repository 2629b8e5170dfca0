/*
 * Builds a window with five stars and two answers and sends the player on by the one he picks: the
 * red button leads to RateFeedback, the green one to the store. goToStore() stores a flag that
 * keeps show() from asking again. RateFeedback calls it too, so both ways to the store end the
 * question for good.
 */
#include "Classes/Settings/Rate.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Settings/RateFeedback.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"
#include "engine/graphics/ShaderCache.h"

static constexpr const char* kHasRated = "has_rated";

// Lets the lower half of a texture fade away. Its colours are premultiplied, so they fade with it.
static const char* const kFadingShader = R"(
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
void main() {
    gl_FragColor = v_fragmentColor * texture2D(u_texture, v_texCoord);
    gl_FragColor.rgb *= clamp(2.6 - 3.2*v_texCoord.y, 0.0, 1.0);
    gl_FragColor.a = gl_FragColor.a*clamp(2.6 - 3.2*v_texCoord.y, 0.0, 1.0);
}
)";

void Rate::show() {
    if (existing() || NQ::NQSettings::instance()->boolForKey(kHasRated)) return;
    Rate* const window = instance();
    showOrDiscard(window, window->init());
}

void Rate::goToStore() {
    // Set as he leaves for the store; whether he rates the game there makes no difference.
    NQ::NQSettings::instance()->setBool(true, kHasRated);
    NQGSCpp::gotoRate();
}

bool Rate::init() {
    initWithSize(1214, 978);
    setTitle(phrase("rate_title"));
    addFarmer();

    const auto [width, height] = innerSize;
    const float gap = 2 * static_cast<float>(frameMargin);
    // With an inner height of 900 and a margin of 20, the gap is 40 and the bottom -410. The two
    // buttons end 40 to the left and begin 40 to the right of the middle.
    const float bottom = gap - height / 2;
    addButton(this, &Rate::onLowStars, batch, "btn_red.png", phrase("rate_14_stars"),
              at(-gap, bottom).anchor(1, 0));
    ButtonText* const best = addButton(this, &Rate::onHighStars, batch, "btn_green.png",
                                       phrase("rate_5_stars"), at(gap, bottom).anchor(0, 0));
    for (const float x : {0.3f, 0.15f, 0.0f, -0.15f, -0.3f})
        addPicture(batch, "production_star_on.png",
                   at(x * width, bottom + best->getHeight() + gap).anchor(0.5f, 0));
    addLabel(this, phrase("rate_text"), Font::Description,
             at(15 * frameMargin - width / 2, height / 2 - 5 * frameMargin).anchor(0, 1), width / 2);
    return true;
}

void Rate::addFarmer() {
    // The shader needs a texture with nothing else on it.
    const char* const picture = "px_farmer.png";
    engine::Sprite* const farmer =
        addPicture(this, addBatch(this, picture), picture,
                   at(innerSize.width / 2 - 5 * frameMargin, innerSize.height / 2 - 2 * frameMargin)
                       .anchor(1, 1)
                       .z(-10));
    farmer->setScale(0.75f);
    farmer->setFlipX(true);
    // The factor 2.6 - 3.2 * y stays at 1 down to y = 0.5 and reaches 0 at 0.8125. As y runs over
    // the whole texture and not over the sprite, a picture in a shared atlas would fade at the
    // wrong height.
    farmer->setShaderProgram(engine::ShaderCache::instance().build("fadingFarmerShader", kFadingShader));
}

void Rate::onLowStars(Node* sender) {
    RateFeedback::show();
    clcClose(sender);
}

void Rate::onHighStars(Node* sender) {
    goToStore();
    clcClose(sender);
}
