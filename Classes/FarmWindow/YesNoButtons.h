#pragma once

#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/Localization/Phrase.h"

// The answers to a window's question, side by side at that height. They call its onYes and onNo, silently.
// Gives the Yes.
template <class Question>
ButtonText* addYesNoButtons(Question* window, Borrowed<Batch> batch, float y) {
    const char* const picture = "btn_yes.png";
    const float gap = std::trunc(makePicture(batch, picture)->getContentSize().width / 12);
    ButtonText* const yes =
        addButton(window, &Question::onYes, batch, picture, phrase("yes"), at(-gap, y).anchor(1, 0.5f));
    silent(addButton(window, &Question::onNo, batch, picture, phrase("no"), at(gap, y).anchor(0, 0.5f)));
    return silent(yes);
}
