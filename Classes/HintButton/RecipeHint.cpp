#include "Classes/HintButton/RecipeHint.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Batch/CustomShaders.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "NQ/FormatString.h"
#include "NQ/NQDefine.h"

RecipeHint* HintButton::createAsRecipe(const Node* node, int recipeId, int priority) {
    return enlisted(new RecipeHint(node, priority, recipeId));
}

RecipeHint::RecipeHint(const Node* node, int priority, int recipeId) : HintButton(node, priority) {
    hintId = recipeId;
}

// "3/5" behind the resource's picture.
static HtmlLabel* makeCostLabel(int resourceId, int cost) {
    const DataHolder& data = *DataHolder::instance();
    const std::string picture = data.getGraphicNameById(data.getResourceById(resourceId)->at("icon").toStr());
    const int stock = UserController::instance()->getResourceCount(resourceId);
    const bool isShort = stock < cost;
    const char* const counts = isShort ? "<font color=\"#AA0000\">%d</font>/%d" : "%d/%d";
    HtmlLabel* const label = HtmlLabel::create(
        "<img=" + picture + " batch=Icons>" + formatString(counts, stock, cost), "font_description.fnt");
    if (!label || !isShort) return label;
    const std::vector<engine::Sprite*> pictures = label->getInsertedSprites();
    if (!pictures.empty()) {
        desaturateSprite(pictures.front());
        pictures.front()->setScale(0.85f);
    }
    return label;
}

void RecipeHint::pushButton() {
    if (hintId == 0) return;
    const Recipe& recipe = *RecipeData::instance()->getRecipeForId(hintId);
    // An unknown one is empty.
    if (recipe.getId() == 0) return;
    const int columnWidth = NQDefine::choose(300, 150, 75);
    const int rowHeight = NQDefine::choose(150, 75, 37);
    const int margin = NQDefine::choose(20, 10, 5);
    const std::size_t count = recipe.getCosts().size();
    const int columns = count == 4 ? 2 : 3;
    const int width = count == 1                 ? columnWidth + 4 * margin
                      : count == 2 || count == 4 ? 2 * columnWidth + 3 * margin
                                                 : 3 * columnWidth + 4 * margin;

    std::vector<HtmlLabel*> texts;
    // Gives the height of the label.
    const auto place = [&texts](HtmlLabel* label, float anchor, int x, int y) {
        if (!label) return 0;
        label->setAnchorPoint({anchor, 1});
        label->setPosition({static_cast<float>(x), static_cast<float>(-y)});
        texts.push_back(label);
        return static_cast<int>(label->getRealLabelHeight());
    };

    HtmlLabel* const title =
        HtmlLabel::create("<center>" + recipe.getTitle() + "</center>", "font_default.fnt");
    if (title) title->setLabelContentWidth(static_cast<float>(width) * 0.8f);
    int y = 4 * margin + place(title, 0.5f, 0, margin);
    int column = 0;
    for (const auto& [resourceId, cost] : recipe.getCosts()) {
        if (column == columns) {
            column = 0;
            y += rowHeight + margin;
        }
        place(makeCostLabel(resourceId, cost), 0, margin + column * columnWidth - width / 2, y);
        ++column;
    }
    y += rowHeight - 2 * margin;
    HtmlLabel* const time =
        HtmlLabel::create(Utils::getTimeStr(recipe.getHarvestTime(), false), "font_default.fnt");
    y += margin + place(time, 0.5f, 0, y);
    showTexts(texts, width, y);
}
