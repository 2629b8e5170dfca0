#pragma once

#include "SocialSDK/KSSocialRecords.h"

namespace kssocial {

// Hears the results of the social SDK. What isn't overridden goes to the log.
class KSSocialDelegate {
public:
    virtual ~KSSocialDelegate() = default;

    virtual void onLoginSuccess(SocialNetwork network);
    virtual void onLoginError(SocialNetwork network, const KSSocialException& error);

    virtual void onCurrentUserSuccess(SocialNetwork network, const KSSocialUser& user);
    virtual void onCurrentUserError(SocialNetwork network, const KSSocialException& error);
    virtual void onFriendsIdsSuccess(SocialNetwork network, const std::vector<std::string>& ids);
    virtual void onFriendsIdsError(SocialNetwork network, const KSSocialException& error);
    virtual void onUsersSuccess(SocialNetwork network, const std::vector<KSSocialUser>& users);
    virtual void onUsersError(SocialNetwork network, const KSSocialException& error);
    virtual void onUserSuccess(SocialNetwork network, const KSSocialUser& user);
    virtual void onUserError(SocialNetwork network, const KSSocialException& error);

    virtual void onPostSuccess(SocialNetwork network, const std::string& text);
    virtual void onPostError(SocialNetwork network, const KSSocialException& error);
    virtual void onPostDialogSuccess(SocialNetwork network, const std::string& text);
    virtual void onPostDialogError(SocialNetwork network, const KSSocialException& error);
    virtual void onInviteSuccess(SocialNetwork network, const std::string& text,
                                 const std::vector<std::string>& ids);
    virtual void onInviteError(SocialNetwork network, const KSSocialException& error);
    virtual void onOpenGraphSuccess(const std::string& text);
    virtual void onOpenGraphError(const KSSocialException& error);

    virtual void onTwitterIdsSuccess(bool followers, const std::vector<std::string>& ids);
    virtual void onTwitterIdsError(bool followers, const KSSocialException& error);
    virtual void onTwitterAccountsSuccess(const std::vector<KSSocialSystemAccount>& accounts);
    virtual void onTwitterAccountsError(const KSSocialException& error);

    virtual void onGamesAchievementsClose(SocialNetwork network);
    virtual void onGamesLeaderboardClose(SocialNetwork network);
    virtual void onGamesAchievementListSuccess(SocialNetwork network,
                                               const std::vector<KSSGamesAchievement>& list);
    virtual void onGamesAchievementListError(SocialNetwork network, const KSSocialException& error);
    virtual void onGamesAchievementActionSuccess(SocialNetwork network, KSSGamesAchievementAction action,
                                                 const std::string& achievementId);
    virtual void onGamesAchievementActionError(SocialNetwork network, KSSGamesAchievementAction action,
                                               const std::string& achievementId,
                                               const KSSocialException& error);
    virtual void onGamesLeaderboardListSuccess(SocialNetwork network,
                                               const std::vector<KSSGamesLeaderboard>& list);
    virtual void onGamesLeaderboardListError(SocialNetwork network, const KSSocialException& error);
    virtual void onGamesCurrentPlayerScoreSuccess(SocialNetwork network,
                                                  const KSSGamesLeaderboardScore& score);
    virtual void onGamesCurrentPlayerScoreError(SocialNetwork network, const KSSocialException& error);
    virtual void onGamesSubmitScoreSuccess(SocialNetwork network, const std::string& leaderboardId,
                                           long long score);
    virtual void onGamesSubmitScoreError(SocialNetwork network, const std::string& leaderboardId,
                                         long long score, const KSSocialException& error);
    virtual void onGamesScoreListSuccess(SocialNetwork network, const std::string& leaderboardId,
                                         KSSGamesScoreListType type,
                                         const std::vector<KSSGamesLeaderboardScore>& scores,
                                         const std::string& text);
    virtual void onGamesScoreListError(SocialNetwork network, const std::string& leaderboardId,
                                       KSSGamesScoreListType type, const KSSocialException& error);
};

}
