#pragma once

#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/Skins/GroupSprite9x.h"
#include "engine/input/TouchReceiver.h"

#include <string>
#include <vector>

class HtmlLabel;
class PhraseHint;
class RecipeHint;

// Lies unseen over a picture or a word. While a finger rests on it, a bubble near the finger tells more.
// It has to stand in a buttons controller, and hears touches until it leaves the scene for the first time.
class HintButton : public AButton, public virtual engine::TouchReceiver {
public:
    // As large as the node. To be placed over it by the caller.
    HintButton(const Node* node, int priority);
    ~HintButton() override;

    static HintButton* createAsResource(const Node* node, int resourceId, int priority);
    static RecipeHint* createAsRecipe(const Node* node, int recipeId, int priority);
    // For an item of the catalogue.
    static HintButton* createAsArticul(const Node* node, int artikulId, int priority);
    // The text itself, or the phrase of that id.
    static PhraseHint* createAsPhrase(const Node* node, const std::string& text, bool literal, int priority);
    // For what comes with an offer of the bank.
    static HintButton* createAsBankBonus(const Node* node, int offerId, int priority);

    // Takes the hints out of that controller. Other windows keep theirs.
    static void purgeHints(ButtonsController* controller);
    // While off, purging leaves this one alone.
    bool removeOnPurge = true;

    // Shows the bubble above and to the left of that point of the scene, inside the screen.
    void placeHint(engine::Point point);
    // A bubble that is hidden until it is placed. Null when there is one already.
    GroupSprite9x* createHintWindow(int width, int height);

    void releaseButton() override;
    int getWidth() override;
    int getHeight() override;
    void onExitScene() override;

    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override;
    // While inactive it shows nothing.
    virtual bool getIsActive() const { return isActive_; }
    virtual void setIsActive(bool active) { isActive_ = active; }

protected:
    // Puts texts into a new bubble, if there are any. Their places count from the middle of its upper edge.
    void showTexts(const std::vector<HtmlLabel*>& texts, int width, int height);

    // What it tells of.
    int hintId = 0;

private:
    void removeHintWindow();

    const engine::Size nodeSize_;
    bool isActive_ = true;
    // In the root node.
    engine::WeakRef<GroupSprite9x> hintWindow_;
};
