#pragma once

#include "NQ/NQSingleton.h"

#include <string>
#include <vector>

enum FacebookShareAction : int {
    ShareFullTrain = 7,
    ShareAchievement = 16, // its first level
    ShareAchievementLevel2 = 17,
    ShareAchievementLevel3 = 18,
};

enum FacebookShareState : int {
    ShareAsksPlayer = 0,
};

// Offers to tell the player's friends of his feats.
class FacebookShareController : public NQSingleton<FacebookShareController> {
public:
    struct Offer {
        FacebookShareAction action;
        std::string text;
    };

    void share(FacebookShareAction action, const std::string& text, FacebookShareState state);
    // Those that were not answered yet.
    const std::vector<Offer>& getOffers() const { return offers_; }

private:
    std::vector<Offer> offers_;
};
