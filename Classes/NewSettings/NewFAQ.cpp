/*
 * Sets a vertical scroll view into the page and has listFaq fill it with the questions.
 */
#include "Classes/NewSettings/NewFAQ.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Settings/Faq.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"

void NewFAQ::show() { showNew(new NewFAQ); }

void NewFAQ::initialization() {
    initPage("newsett_faq");
    addBackRow();
    // The view gives up 1.5 row heights and is raised by half a row, which leaves space for the
    // back row below.
    ScrollView2* const view = ScrollView2::create(
        {innerSize.width - 4 * frameMargin, innerSize.height - frameMargin - 1.5f * rowHeight()},
        ScrollVertical);
    addTo(this, view, at(0, rowHeight() / 2));
    listFaq(view, header->getContentSize().height);
}
