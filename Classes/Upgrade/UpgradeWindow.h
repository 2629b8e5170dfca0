#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"

#include <string>

class ButtonText;
class MapObjectDataBase;
class ProgressBar;
class SkeletAnimation;
class UpgradeCard;

// Base of the windows that show a building's levels. In the left column stand a bar and the building; the
// frame on the right holds a text, the button that leads on, and a card for each level.
class UpgradeWindow : public HeaderWindow {
public:
    virtual void updateWindow() = 0;
    virtual void onButtonCLick(Node* sender) = 0;
    void onUpgrade() { updateWindow(); }

    // The building moves only while the window stands still.
    void windowOpened() override;
    void clcClose(Node* sender) override;

protected:
    void initLayout(const std::string& title, const std::string& buttonCaption);
    // Null unless the building stands on the map and the catalogue has its item.
    const MapObjectDataBase* recordOnMap() const;
    // In the place of an earlier one.
    void showBuilding(SkeletAnimation* picture, float y);
    // With its hint. The place counts in cards from the middle of the frame, the height from its lower edge.
    void addCard(UpgradeCard* card, float place, float height, int z);
    void describe(const std::string& text);

    int objectId = 0;
    float columnX = 0;
    float frameX = 0;
    ProgressBar* bar = nullptr;
    HtmlLabel* barLabel = nullptr;
    ButtonText* upgradeButton = nullptr;

private:
    HtmlLabel* description_ = nullptr;
    engine::WeakRef<SkeletAnimation> building_;
};
