/*
 * Fills a scroll view with titles and texts in the order of their entries, moving down by the
 * height of each paragraph.
 */
#include "Classes/Settings/Faq.h"

#include "Classes/GameData/DataHolder.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/ScrollView2/AddToList.h"

#include <cmath>
#include <map>

// The entries by their order; of several with the same one, the first.
static std::map<int, const NQ::NQAmfCpp*> entriesByOrder() {
    std::map<int, const NQ::NQAmfCpp*> entries;
    if (const NQ::NQAmfCpp* const faq = DataHolder::instance()->faq) {
        // The map points into the loaded table instead of copying, so it may be used only while
        // that table stays.
        for (const auto& [key, entry] : *faq) entries.emplace(entry.at("order").intValue(), &entry);
    }
    return entries;
}

void listFaq(ScrollView2* view, float plankHeight) {
    const float width = view->getViewSize().width;
    float y = std::trunc(plankHeight / 3);
    const auto addParagraph = [&](HtmlLabel* label) {
        addToList(view, label, at(width / 2, y).anchor(0.5f, 1));
        // With a plank of 60, the first paragraph starts at 20; if it is 45 high, the next starts
        // at 95.
        y = std::trunc(std::trunc(y + label->getContentSize().height) + plankHeight / 2);
    };
    for (const auto& [order, entry] : entriesByOrder()) {
        addParagraph(makeLabel(centered(entry->at("title").toStr()), Font::Default, 0.95f * width));
        addParagraph(makeLabel(entry->at("text").toStr(), Font::Description, width));
    }
    // Set last, when the total height is known.
    view->setContentSize({width, y + plankHeight});
}
