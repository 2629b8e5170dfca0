#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"
#include "SocialSDK/KSSocialRecords.h"

#include <set>
#include <string>

enum FacebookShareAction : int {
    ShareNothing = 0,
    ShareLevelUp = 1,
    ShareCalledNewFriends = 2,
    ShareAskedHelpTrain = 3,
    ShareAskedHelpWatering = 4,
    ShareCalledOldFriends = 5,
    ShareCompletedOrder = 6,
    ShareFullTrain = 7,
    ShareExpansion = 8,
    ShareBoughtBrilliants = 9,
    ShareBoughtGold = 10,
    ShareFacebookConnect = 11,
    SharePelmoraConnect = 12,
    ShareMyQuorvoConnect = 13,
    ShareTwitterConnect = 14,
    ShareNamedFarm = 15,
    ShareAchievement = 16, // its first level
    ShareAchievementLevel2 = 17,
    ShareAchievementLevel3 = 18,
    ShareHelpedFriendsTrain = 19,
    ShareStationBuilt = 20,
    ShareMarketSale = 21,
    ShareLeaguePlace = 22,
    ShareBuildingIsBuilt = 23,
    ShareChestOpenedDiamonds = 24,
    ShareStorageUpgrade = 25,
    ShareAllObjectsDestroyed = 26,
    ShareWateredFriendsPlant = 27,
};

enum FacebookShareState : int {
    ShareAsksPlayer = 0,
    ShareConfirmed = 1, // he has agreed already
    ShareSkipped = 2,
};

// The feat of logging in to it.
FacebookShareAction connectAction(kssocial::SocialNetwork network);

// Tells the player's friends of his feats. Which, where and how often is said by the table
// "facebookOpenGraph".
class FacebookShareController : public NQSingleton<FacebookShareController>, public CallerProtocol {
public:
    // The text is an amount, a place or a name, for the "%s" of the post.
    void share(FacebookShareAction action, const std::string& text, FacebookShareState state);
    // The player has not answered the question about it: it has its turn again.
    void shareAgain(FacebookShareAction action, const std::string& text);

    // Whether the player is logged in to a network that shows what he posts. The farm club is none.
    static bool hasWall();
    // Its "actionType" in the table; empty for an unknown one.
    static std::string getActionType(FacebookShareAction action);
    // The first "%s" only.
    static std::string findAndReplace(std::string source, const std::string& text);

private:
    static void logEvent(const std::string& actionType);
    void deferredShare(FacebookShareAction action, const std::string& text);
    // False when the player has had that entry as often as it may come.
    bool hasTurn(const std::string& entryKey, const std::string& frequency) const;
    bool takeTurn(const std::string& entryKey, const std::string& frequency);
    void giveTurnBack(const std::string& entryKey);

    std::set<std::string> sessionMarks_;
};
