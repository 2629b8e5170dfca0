#pragma once

#include "Classes/League/LeagueData.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "NQ/Accessors.h"

class GroupSprite9x;

// The cup of a row. While a finger rests on it, a hint above all windows tells what that place wins.
class LeagueHintButton : public ScaleButton {
public:
    static LeagueHintButton* create(engine::Sprite* sprite, RatingType ratingType,
                                    const NQ::NQAmfCpp& reward);
    ~LeagueHintButton() override { removeHint(); }

    ACCESSORS(NQ::NQAmfCpp, Reward, reward_)
    ACCESSORS(RatingType, RatingType, ratingType_)

    void pushButton() override;
    void releaseButton() override { removeHint(); }

private:
    // Above and to the left of that point of the scene, inside the screen.
    void placeHint(engine::Point point);
    void removeHint();

    engine::WeakRef<GroupSprite9x> hint_; // in the root node
    NQ::NQAmfCpp reward_;
    RatingType ratingType_ = RatingType::Week;
};
