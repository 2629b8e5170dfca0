#include "SocialSDK/KSSocialDelegate.h"

#include "NQ/FormatString.h"
#include "engine/log/Log.h"

namespace kssocial {

template <class... Values>
static void KSSLOG(const char* format, const Values&... values) {
    engine::log::debug("KSSocial_android", formatString(format, values...));
}

static std::string describe(const KSSocialException& error) {
    return formatString("%s, %s, %d", error.type, error.description, error.code);
}

static void logError(const char* result, SocialNetwork network, const KSSocialException& error) {
    KSSLOG("KSSocialDelegate::%s(%d, %s)", result, int(network), describe(error));
}

static const char* kindOfIds(bool followers) { return followers ? "followers" : "followings"; }

void KSSocialDelegate::onLoginSuccess(SocialNetwork network) {
    KSSLOG("KSSocialDelegate::onLoginSuccess(%d)", int(network));
}

void KSSocialDelegate::onLoginError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onCurrentUserSuccess(SocialNetwork network, const KSSocialUser& user) {
    KSSLOG("KSSocialDelegate::onCurrentUserSuccess(%d, %s)", int(network), user.userId);
}

void KSSocialDelegate::onCurrentUserError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onFriendsIdsSuccess(SocialNetwork network, const std::vector<std::string>& ids) {
    KSSLOG("KSSocialDelegate::onFriendsIdsSuccess(%d); friends count: %d", int(network), ids.size());
}

void KSSocialDelegate::onFriendsIdsError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onUsersSuccess(SocialNetwork network, const std::vector<KSSocialUser>& users) {
    KSSLOG("KSSocialDelegate::onUsersSuccess(%d); users count: %d", int(network), users.size());
}

void KSSocialDelegate::onUsersError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onUserSuccess(SocialNetwork network, const KSSocialUser& user) {
    KSSLOG("KSSocialDelegate::onUserSuccess(%d, %s)", int(network), user.userId);
}

void KSSocialDelegate::onUserError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onPostSuccess(SocialNetwork network, const std::string& text) {
    KSSLOG("KSSocialDelegate::onPostSuccess(%d, %s)", int(network), text);
}

void KSSocialDelegate::onPostError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onPostDialogSuccess(SocialNetwork network, const std::string& text) {
    KSSLOG("KSSocialDelegate::onPostDialogSuccess(%d, %s)", int(network), text);
}

void KSSocialDelegate::onPostDialogError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onInviteSuccess(SocialNetwork network, const std::string& text,
                                       const std::vector<std::string>& ids) {
    KSSLOG("KSSocialDelegate::onInviteSuccess(%d, %s); invited count: %d", int(network), text, ids.size());
}

void KSSocialDelegate::onInviteError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onOpenGraphSuccess(const std::string& text) {
    KSSLOG("KSSocialDelegate::onOpenGraphSuccess(%s)", text);
}

void KSSocialDelegate::onOpenGraphError(const KSSocialException& error) {
    logError(__func__, error.socialNetwork, error);
}

void KSSocialDelegate::onTwitterIdsSuccess(bool followers, const std::vector<std::string>& ids) {
    KSSLOG("KSSocialDelegate.onTwitterIdsSuccess(%s). IDs count: %d", kindOfIds(followers), ids.size());
}

void KSSocialDelegate::onTwitterIdsError(bool followers, const KSSocialException& error) {
    KSSLOG("KSSocialDelegate::onTwitterIdsError(%s, %s)", kindOfIds(followers), describe(error));
}

void KSSocialDelegate::onTwitterAccountsSuccess(const std::vector<KSSocialSystemAccount>& accounts) {
    KSSLOG("KSSocialDelegate::onTwitterAccountsSuccess(); accounts count: %d", accounts.size());
}

void KSSocialDelegate::onTwitterAccountsError(const KSSocialException& error) {
    logError(__func__, error.socialNetwork, error);
}

void KSSocialDelegate::onGamesAchievementsClose(SocialNetwork network) {
    KSSLOG("KSSocialDelegate::onGamesAchievementsClose(%d)", int(network));
}

void KSSocialDelegate::onGamesLeaderboardClose(SocialNetwork network) {
    KSSLOG("KSSocialDelegate::onGamesLeaderboardClose(%d)", int(network));
}

void KSSocialDelegate::onGamesAchievementListSuccess(SocialNetwork network,
                                                     const std::vector<KSSGamesAchievement>& list) {
    KSSLOG("KSSocialDelegate::onGamesAchievementListSuccess(%d); list size: %d", int(network), list.size());
}

void KSSocialDelegate::onGamesAchievementListError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onGamesAchievementActionSuccess(SocialNetwork network,
                                                       KSSGamesAchievementAction action,
                                                       const std::string& achievementId) {
    KSSLOG("KSSocialDelegate::onGamesAchievementActionSuccess(%d, %d, %s)", int(network), int(action),
           achievementId);
}

void KSSocialDelegate::onGamesAchievementActionError(SocialNetwork network, KSSGamesAchievementAction action,
                                                     const std::string& achievementId,
                                                     const KSSocialException& error) {
    KSSLOG("KSSocialDelegate::onGamesAchievementActionError(%d, %d, %s, %s)", int(network), int(action),
           achievementId, describe(error));
}

void KSSocialDelegate::onGamesLeaderboardListSuccess(SocialNetwork network,
                                                     const std::vector<KSSGamesLeaderboard>& list) {
    KSSLOG("KSSocialDelegate::onGamesLeaderboardListSuccess(%d); list size: %d", int(network), list.size());
}

void KSSocialDelegate::onGamesLeaderboardListError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onGamesCurrentPlayerScoreSuccess(SocialNetwork network,
                                                        const KSSGamesLeaderboardScore& score) {
    KSSLOG("KSSocialDelegate::onGamesCurrentPlayerScoreSuccess(%d); score: {rank: %lld, score: %lld, "
           "display_rank: %s, display:score: %s, player: %s}",
           int(network), score.rank, score.rawScore, score.displayRank, score.displayScore,
           score.player.fullName);
}

void KSSocialDelegate::onGamesCurrentPlayerScoreError(SocialNetwork network, const KSSocialException& error) {
    logError(__func__, network, error);
}

void KSSocialDelegate::onGamesSubmitScoreSuccess(SocialNetwork network, const std::string& leaderboardId,
                                                 long long score) {
    KSSLOG("KSSocialDelegate::onGamesSubmitScoreSuccess(%d, %s, %lld)", int(network), leaderboardId, score);
}

void KSSocialDelegate::onGamesSubmitScoreError(SocialNetwork network, const std::string& leaderboardId,
                                               long long score, const KSSocialException& error) {
    KSSLOG("KSSocialDelegate::onGamesSubmitScoreError(%d, %s, %lld, %s)", int(network), leaderboardId, score,
           describe(error));
}

void KSSocialDelegate::onGamesScoreListSuccess(SocialNetwork network, const std::string& leaderboardId,
                                               KSSGamesScoreListType type,
                                               const std::vector<KSSGamesLeaderboardScore>& scores,
                                               const std::string& text) {
    KSSLOG("KSSocialDelegate::onGamesScoreListSuccess(%d, %s, %d, score.count = %d, %s)", int(network),
           leaderboardId, int(type), scores.size(), text);
}

void KSSocialDelegate::onGamesScoreListError(SocialNetwork network, const std::string& leaderboardId,
                                             KSSGamesScoreListType type, const KSSocialException& error) {
    KSSLOG("KSSocialDelegate::onGamesScoreListError(%d, %s, %d, %s)", int(network), leaderboardId, int(type),
           describe(error));
}

}
