#pragma once

#include "Classes/HintButton/HintButton.h"

// Shows what a recipe costs, what of it the player has, and how long it takes.
class RecipeHint : public HintButton {
public:
    RecipeHint(const Node* node, int priority, int recipeId);

    void pushButton() override;
    virtual void changeRecipe(int recipeId) { hintId = recipeId; }
    virtual int getRecipeId() const { return hintId; }
};
