#pragma once

#include "EngineExtensions/Skins/ColorGroup.h"

#include <string>

class Batch;
class ButtonText;
class HtmlLabel;
class ScrollView2;
struct TAch;
struct TAchLevel;

// A row of the list of achievements. It shows one after the other as the list scrolls.
class AchievItem : public ColorGroup {
public:
    static float height();
    // The groups are "Achievments" and "Interface". They and the list must last as long as the row.
    static AchievItem* create(Batch* medals, Batch* interface, ScrollView2* list);

    virtual TAch* getAchievInfo() const { return achievement_; }
    virtual void setAchievInfo(TAch* achievement) { achievement_ = achievement; }
    // The point is the row's middle, counted from the list's upper left corner.
    void setAchievementAndPosition(TAch* achievement, engine::Point position);
    void updateAchiev();
    void clearOldGraphic();

    void onGetReward(Node* button);

private:
    // Returns the size of the last one.
    engine::Size addMedals(float left);
    void addTexts(const std::string& description, float x, float width, float inset);
    void addProgress(const TAchLevel& level, float left);
    void addClaim(float inset);

    Batch* medals_ = nullptr;
    Batch* interface_ = nullptr;
    ScrollView2* list_ = nullptr;
    TAch* achievement_ = nullptr;
    HtmlLabel* rewardLine_ = nullptr;         // null when all rewards are taken
    engine::WeakRef<ButtonText> claimButton_; // among the list's buttons
    int ratingIncrement_ = 0;
};
