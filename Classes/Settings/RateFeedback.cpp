/*
 * Offers two ways on to a player who took the red button in Rate: a form for a message, or the
 * store after all. Either button starts its way first and then closes the window.
 */
#include "Classes/Settings/RateFeedback.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Settings/FeedbackForm.h"
#include "Classes/Settings/Rate.h"
#include "EngineExtensions/Skins/SkinPicture.h"

void RateFeedback::show() {
    // Without this, a second call would run init() on the window that is already open and fill it
    // twice.
    if (existing()) return;
    RateFeedback* const window = instance();
    showOrDiscard(window, window->init());
}

bool RateFeedback::init() {
    initWithSize(1214, 978);
    setTitle(phrase("rate_feedback_window_title"));
    const auto [width, height] = innerSize;
    addTo(this, orEmptySprite(engine::Sprite::create("rate_piglet.png")),
          at(0.025f * width, 0.035f * height).z(-1));

    const float gap = 2 * static_cast<float>(frameMargin);
    const float bottom = gap - height / 2;
    addButton(this, &RateFeedback::onFeedback, batch, "btn_yes.png", phrase("rate_email"),
              at(-gap, bottom).anchor(1, 0));
    addButton(this, &RateFeedback::onOtherRates, batch, "btn_yes.png", phrase("rate_other_rates"),
              at(gap, bottom).anchor(0, 0));
    addLabel(this, "<right>" + phrase("rate_feedback_text") + "</right>", Font::Description,
             at(byDevice(-140), byDevice(294)).anchor(0, 1), width / 2);
    return true;
}

void RateFeedback::onFeedback(Node* sender) {
    // The flag of Rate stays as it is here, so Rate::show() can ask this player again.
    openFeedbackForm("rate_feedback_feedback", "rate_feedback_title");
    clcClose(sender);
}

void RateFeedback::onOtherRates(Node* sender) {
    Rate::goToStore();
    clcClose(sender);
}
