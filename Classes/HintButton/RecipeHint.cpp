/*
 * Lays out a recipe in a bubble: the title, a grid of costs against the player's stock, and the
 * time. pushButton reads recipe and stock at each push, so changeRecipe takes effect with the next
 * bubble. There y runs down from the upper edge through all steps and ends as the bubble's height.
 */
#include "Classes/HintButton/RecipeHint.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Batch/CustomShaders.h"

RecipeHint* HintButton::createAsRecipe(const Node* node, int recipeId, int priority) {
    return engine::autoreleased(new RecipeHint(node, priority, recipeId));
}

RecipeHint::RecipeHint(const Node* node, int priority, int recipeId) : HintButton(node, priority) {
    hintId = recipeId;
}

// "3/5" behind the resource's picture.
static HtmlLabel* makeCostLabel(int resourceId, int cost) {
    const int stock = UserController::instance()->getResourceCount(resourceId);
    HtmlLabel* const label = makeLabel(
        inlinePicture(resourceIcon(resourceId), "Icons") + stockText(stock, cost), Font::Description);
    if (stock >= cost) return label;
    // Too little in stock: the resource's picture loses its colour and shrinks.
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
    const int columnWidth = byDevice(300);
    const int rowHeight = byDevice(150);
    const int margin = byDevice(20);
    const std::size_t count = recipe.getCosts().size();
    // Four make two rows of two instead of three and one.
    const int columns = count == 4 ? 2 : 3;
    const int width = count == 1                 ? columnWidth + 4 * margin
                      : count == 2 || count == 4 ? 2 * columnWidth + 3 * margin
                                                 : 3 * columnWidth + 4 * margin;

    std::vector<HtmlLabel*> texts;
    // Gives the height of the label.
    const auto place = [&texts](HtmlLabel* label, float anchor, int x, int y) {
        texts.push_back(placed(label, at(x, -y).anchor(anchor, 1)));
        return static_cast<int>(label->getRealLabelHeight());
    };

    HtmlLabel* const title = makeLabel(centered(recipe.getTitle()), Font::Default, width * 0.8f);
    // With a margin of 20, a title 40 high stands at 20 and the costs begin at 120.
    int y = 4 * margin + place(title, 0.5f, 0, margin);
    int column = 0;
    for (const auto& [resourceId, cost] : recipe.getCosts()) {
        // Checked before placing, so that a full last row doesn't add an empty one.
        if (column == columns) {
            column = 0;
            y += rowHeight + margin;
        }
        // Three columns of 300 with margins of 20 begin at -460, -160 and 140.
        place(makeCostLabel(resourceId, cost), 0, margin + column * columnWidth - width / 2, y);
        ++column;
    }
    y += rowHeight - 2 * margin;
    HtmlLabel* const time = makeLabel(Utils::getTimeStr(recipe.getHarvestTime(), false), Font::Default);
    // The time is placed at the old y; the sum then leaves a margin below it.
    y += margin + place(time, 0.5f, 0, y);
    showTexts(texts, width, y);
}
