#pragma once

#include "Classes/League/LeagueUserData.h"
#include "EngineExtensions/GameButtons/ButtonsProtocol.h"
#include "NQ/Accessors.h"

#include <string>

class Batch;
class ButtonsController;
class HtmlLabel;
class LeagueHintButton;

namespace engine {
class Sprite;
}

// A row of the league's board, around its position: a league's caption, or a player.
class LeagueItem : public ButtonsProtocol {
public:
    static LeagueItem* createWithParams(const LeagueUserData& data, engine::Size size, RatingType ratingType);

    // Plain values: what the row shows stays as it was built.
    ACCESSORS(LeagueUserData, LeagueUserData, userData_) // empty in a caption
    ACCESSORS(int, Place, place_)                        // below 1 for none
    ACCESSORS(RatingType, RatingType, ratingType_)
    // What this place wins, as the cup's hint reads it. Undefined for nothing.
    NQ::NQAmfCpp getReward() const;

    // Its buttons work while it is both visible and enabled.
    void setVisible(bool visible) override;
    void enableButtons() override;
    void disableButtons() override;
    bool showsButtonsAt(engine::Point point) const override;

    void onGoToUserFarm(Node* sender);
    void onShowBonus(Node*) {}

private:
    void initWithParams(const LeagueUserData& data, engine::Size size, RatingType ratingType);
    // Null below the third place.
    engine::Sprite* getUserBg() const;
    void addCup();
    void addChange();
    void addName();
    void addRating();
    HtmlLabel* addText(const std::string& text, const char* font, float indent);
    // The x of a thing that begins so many parts of the row from its left edge.
    float columnAt(float indent, float width) const;
    float baseline() const { return -0.05f * getContentSize().height; }
    bool isOwn() const;
    void updateButtons();

    Batch* batch_ = nullptr;
    ButtonsController* buttonsController_ = nullptr; // none in a caption
    LeagueHintButton* hintButton_ = nullptr;         // nor among friends
    LeagueUserData userData_;
    int place_ = 0;
    RatingType ratingType_ = RatingType::Week;
    bool isEnabled_ = true;
};
