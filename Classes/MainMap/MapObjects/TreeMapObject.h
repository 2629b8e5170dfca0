#pragma once

#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"

// A fruit tree. It bears once for each of its stages and then withers; watered by a friend, it bears once
// more.
class TreeMapObject : public ProductiveMapObject {
public:
    // A tree's phases. The ones before these are of growing fruit.
    enum PhaseNumber { Ripe = 3, Withered = 4, AskingForHelp = 5 };

    static TreeMapObject* create(const std::string& name);

    // A harvest that it is showing ends without its drop.
    void forgetHarvest();
    // The harvest's experience comes with its drop, so that is shown also if the animation never ends.
    void removeFromMap() override;
    void onClick(engine::Touch* touch) override;
    // A visitor can tap one that asks for help.
    bool ignoreClickIfNotUsersObject() const override;
    // It also brings the helper's avatar up to date.
    Phase getCurrentPhase(int slot) override;
    // The animation of that name for its present stage, or for the one before, or for all.
    std::string getFullAnimationName(const std::string& name) const;

    // What the player sees of an action, once the rules have allowed it.
    void harvest(int slot, int recipeId) override;
    void showDrop(int slot, int recipeId, int delay) override;
    void askWater() { addRecipe(1); }
    void restore();
    // Its record goes at once; it stands until it has fallen.
    void removeTree();

protected:
    void showPhase(int slot, int phase) override;
    int getGrowPhasesCount() const override { return Ripe; }
    void onHarvestComplete() override { addRecipe(1); }

private:
    // It ignores clicks from here on: they would break the animation off before its end.
    void playToEnd(const std::string& animation, const BoundCallPtr& end);
    void finishHarvest();
    void restoreFinish();
    void removeTreeFinish();

    void friendHelpClick(MapObjectDataBase& record);
    void friendHelpThankYouClick(MapObjectDataBase& record);
    void addHelpedUserNode(const MapObjectDataBase& record);
    void updateHelpedUserNode(const MapObjectDataBase& record);

    BoundCallPtr awaitedDrop_;
    Node* helpedUserNode_ = nullptr; // while the friend who has watered it waits for thanks
};
