/*
 * Makes the bubbles for resources and catalogue items out of paragraphs below each other. A push
 * looks the id up in the game data, collects the title, the description and, for a resource with a
 * recipe, the time in a HintParagraphs, then hands its labels and size to showTexts. An id that is
 * 0 or has no data shows no bubble.
 */
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/Utils/Utils.h"

#include <algorithm>

// Paragraphs below each other, and the size of the bubble that holds them.
struct HintParagraphs {
    // Declared before the height, whose first value is worked out from it.
    int width = byDevice(300, 260, 150);
    int height = margin();
    std::vector<HtmlLabel*> labels;

    int margin() const { return width / 20; }

    // An empty one takes no room.
    void add(const std::string& text, const std::string& font) {
        if (text.empty()) return;
        HtmlLabel* const label = makeLabel(centered(text), font, width * 85 / 100);
        // With a width of 300 the margin is 15. A first label 40 high stands at -15 and raises the
        // height to 70, where the second begins; the last margin stays free below.
        labels.push_back(placed(label, at(0, -height).anchor(0.5f, 1)));
        height += margin() + static_cast<int>(label->getRealLabelHeight());
    }
};

// What a resource is, and how long it takes to produce.
class ResourceHint : public HintButton {
public:
    ResourceHint(const Node* node, int priority, int resourceId) : HintButton(node, priority) {
        hintId = resourceId;
    }

    void pushButton() override {
        if (hintId == 0) return;
        const NQ::NQAmfCpp& resource = *DataHolder::instance()->getResourceById(hintId);
        if (resource.isUndef()) return;
        HintParagraphs text;
        text.add(resource.at("title").toStr(), Font::Default);
        text.add(resource.at("description").toStr(), Font::Description);
        if (const Recipe* const recipe = RecipeData::instance()->getRecipeForResourceId(hintId))
            text.add(Utils::getTimeStr(recipe->getHarvestTime(), false), Font::Default);
        showTexts(text.labels, text.width, text.height);
    }
};

// What an item of the catalogue is.
class ArtikulHint : public HintButton {
public:
    ArtikulHint(const Node* node, int priority, int artikulId) : HintButton(node, priority) {
        hintId = artikulId;
    }

    void pushButton() override {
        if (hintId == 0) return;
        const ShopDataItem* const item = ShopData::instance()->getItemByArtikulId(hintId);
        if (!item) return;
        HintParagraphs text;
        text.add(item->title, Font::Default);
        text.add(item->description, Font::Description);
        int width = text.width;
        // A label within its 85 percent changes nothing: 255 of 300 gives 293. One of 290 widens
        // the bubble to 333.
        for (const HtmlLabel* const label : text.labels)
            width = std::max(width, static_cast<int>(label->getRealLabelWidth() * 1.15f));
        showTexts(text.labels, width, text.height);
    }
};

HintButton* HintButton::createAsResource(const Node* node, int resourceId, int priority) {
    return engine::autoreleased(new ResourceHint(node, priority, resourceId));
}

HintButton* HintButton::createAsArticul(const Node* node, int artikulId, int priority) {
    return engine::autoreleased(new ArtikulHint(node, priority, artikulId));
}
