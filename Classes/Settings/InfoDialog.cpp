/*
 * Puts a header and a text as wide as the view into one scrolling list.
 */
#include "Classes/Settings/InfoDialog.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "EngineExtensions/ScrollView2/AddToList.h"

void InfoDialog::show() { showNew(new InfoDialog); }

void InfoDialog::initialization() {
    initFrame(phrase("info_title"));
    const float width = list->getViewSize().width;
    addToList(list, makeLabel(phrase("info_header"), Font::Default),
              at(width / 2, plankHeight / 3).anchor(0.5f, 1));
    // Its first lines are empty: the header stands there.
    const HtmlLabel* const text = addToList(list, makeLabel(phrase("info_text"), Font::Description, width),
                                            at(width / 2, plankHeight / 2).anchor(0.5f, 1));
    // The text starts half a plank down, so a whole plank more leaves the other half free below
    // it: 60 + 1000 + 60 for a plank of 120.
    list->setContentSize({width, text->getContentSize().height + plankHeight});
}
