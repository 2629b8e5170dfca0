#pragma once

#include "SocialSDK/KSSocialRecords.h"

namespace kssocial {

class KSSocialDelegate;

// The social SDK of the Java layer. What it is asked for comes later, to the delegate. Without the SDK
// nothing happens and nobody is logged in.
class KSSocial {
public:
    // While there is none, results are dropped.
    static inline KSSocialDelegate* delegate = nullptr;

    static void login(SocialNetwork network);
    static void logout(SocialNetwork network);
    static bool isLoggedIn(SocialNetwork network);
    // Empty without a login.
    static KSSAuthInfo getAuthInfo(SocialNetwork network);

    static void getCurrentUser(SocialNetwork network);
    static void getFriendsIds(SocialNetwork network);
    static void getUsers(SocialNetwork network, const std::vector<std::string>& ids);
    static void getUser(SocialNetwork network, const std::string& id);

    static void postOnWall(SocialNetwork network, const KSSocialPost& post);
    static void postOnWallDialog(SocialNetwork network, const KSSocialPost& post);
    static void sendInvite(SocialNetwork network, const KSSocialInvite& invite);
    static void facebookOpenGraphTimeline(const KSSocialOpenGraphRequest& request);

    static void twitterGetFollowersIds();
    static void twitterGetFollowingsIds();
    // The device keeps no accounts on this platform.
    static void twitterGetAccounts() {}
    static void twitterLoginWithAccount(KSSocialSystemAccount&) {}

    // These do nothing for any network but GooglePlay.
    static void gamesShowAchievements(SocialNetwork network);
    static void gamesGetAchievementList(SocialNetwork network, bool reload);
    static void gamesAchievementAction(SocialNetwork network, KSSGamesAchievementAction action,
                                       const std::string& achievementId, int steps);
    static void gamesShowLeaderboard(SocialNetwork network, const std::string& leaderboardId);
    static void gamesGetLeaderboardList(SocialNetwork network, bool reload);
    static void gamesGetCurrentPlayerScore(SocialNetwork network, const std::string& leaderboardId,
                                           KSSGamesLeaderboardScoreTimeSpan span,
                                           KSSGamesLeaderboardScoreCollection collection);
    static void gamesSubmitScore(SocialNetwork network, const std::string& leaderboardId, long long score);
    static void gamesGetScores(SocialNetwork network, const std::string& leaderboardId,
                               KSSGamesScoreListType type, KSSGamesLeaderboardScoreTimeSpan span,
                               KSSGamesLeaderboardScoreCollection collection, int count, bool reload);
    static void gamesGetMoreScores(SocialNetwork network, const std::string& leaderboardId, int count,
                                   KSSGamesScoreListDirection direction);
};

}
