#include "SocialSDK/KSSocial.h"

#include "SocialSDK/KSSConverters.h"
#include "SocialSDK/KSSJavaBridge.h"

namespace kssocial {

using engine::java::Arguments;
using engine::java::Object;

static engine::java::StaticMethod sdkMethod(const char* name, const std::string& signature) {
    return KSSJavaBridge::staticMethod("com/kestronet/kssocial/KSSocialCpp", name, signature);
}

static void ask(const char* method, Arguments arguments = {}) {
    sdkMethod(method, engine::java::signature(arguments, "V")).callVoid(arguments);
}

static void askGamesService(SocialNetwork network, const char* method, Arguments arguments = {}) {
    if (network == SocialNetwork::GooglePlay) ask(method, arguments);
}

// Null when it can't be made.
template <class Record>
static Object toJava(Object (*create)(JNIEnv*, const Record&), const Record& record) {
    JNIEnv* env = nullptr;
    return KSSJavaBridge::getEnv(&env) ? create(env, record) : Object(nullptr, nullptr);
}

static void askToPost(const char* method, SocialNetwork network, const KSSocialPost& post) {
    if (const Object made = toJava(createJavaPost, post)) {
        ask(method, {network, {made.get(), "Lcom/kestronet/kssocial/KSSPost;"}});
    }
}

void KSSocial::login(SocialNetwork network) { ask("login", {network}); }

void KSSocial::logout(SocialNetwork network) { ask("logout", {network}); }

bool KSSocial::isLoggedIn(SocialNetwork network) {
    return sdkMethod("isLoggedIn", "(I)Z").callBool({network}).value_or(false);
}

KSSAuthInfo KSSocial::getAuthInfo(SocialNetwork network) {
    const auto method = sdkMethod("getAuthInfo", "(I)Lcom/kestronet/kssocial/KSSAuthInfo;");
    const Object info(method.env(), method.callObject({network}));
    return {info.callInt("socialId"), info.callText("accessToken"), info.callText("tokenSecret"),
            info.callLong("expirationDate")};
}

void KSSocial::getCurrentUser(SocialNetwork network) { ask("getCurrentUser", {network}); }

void KSSocial::getFriendsIds(SocialNetwork network) { ask("getFriendsIds", {network}); }

void KSSocial::getUsers(SocialNetwork network, const std::vector<std::string>& ids) {
    ask("getUsers", {network, ids});
}

void KSSocial::getUser(SocialNetwork network, const std::string& id) { ask("getUser", {network, id}); }

void KSSocial::postOnWall(SocialNetwork network, const KSSocialPost& post) {
    askToPost("postOnWall", network, post);
}

void KSSocial::postOnWallDialog(SocialNetwork network, const KSSocialPost& post) {
    askToPost("postOnWallDialog", network, post);
}

void KSSocial::sendInvite(SocialNetwork network, const KSSocialInvite& invite) {
    if (const Object made = toJava(createJavaInvite, invite)) {
        ask("sendInvite", {network, {made.get(), "Lcom/kestronet/kssocial/KSSInvite;"}});
    }
}

void KSSocial::facebookOpenGraphTimeline(const KSSocialOpenGraphRequest& request) {
    if (const Object made = toJava(createJavaOpenGraphRequest, request)) {
        ask("facebookOpenGraphTimeline", {{made.get(), "Lcom/kestronet/kssocial/KSSOpenGraphRequest;"}});
    }
}

void KSSocial::twitterGetFollowersIds() { ask("twitterGetFollowersIds"); }

void KSSocial::twitterGetFollowingsIds() { ask("twitterGetFollowingsIds"); }

void KSSocial::gamesShowAchievements(SocialNetwork network) {
    askGamesService(network, "gamesShowAchievements");
}

void KSSocial::gamesGetAchievementList(SocialNetwork network, bool reload) {
    askGamesService(network, "gamesGetAchievementList", {reload});
}

void KSSocial::gamesAchievementAction(SocialNetwork network, KSSGamesAchievementAction action,
                                      const std::string& achievementId, int steps) {
    askGamesService(network, "gamesAchievementAction", {action, achievementId, steps});
}

void KSSocial::gamesShowLeaderboard(SocialNetwork network, const std::string& leaderboardId) {
    askGamesService(network, "gamesShowLeaderboard", {leaderboardId});
}

void KSSocial::gamesGetLeaderboardList(SocialNetwork network, bool reload) {
    askGamesService(network, "gamesGetLeaderboardList", {reload});
}

void KSSocial::gamesGetCurrentPlayerScore(SocialNetwork network, const std::string& leaderboardId,
                                          KSSGamesLeaderboardScoreTimeSpan span,
                                          KSSGamesLeaderboardScoreCollection collection) {
    askGamesService(network, "gamesGetCurrentPlayerScore", {leaderboardId, span, collection});
}

void KSSocial::gamesSubmitScore(SocialNetwork network, const std::string& leaderboardId, long long score) {
    askGamesService(network, "gamesSubmitScore", {leaderboardId, score});
}

void KSSocial::gamesGetScores(SocialNetwork network, const std::string& leaderboardId,
                              KSSGamesScoreListType type, KSSGamesLeaderboardScoreTimeSpan span,
                              KSSGamesLeaderboardScoreCollection collection, int count, bool reload) {
    askGamesService(network, "gamesGetScores", {leaderboardId, type, span, collection, count, reload});
}

void KSSocial::gamesGetMoreScores(SocialNetwork network, const std::string& leaderboardId, int count,
                                  KSSGamesScoreListDirection direction) {
    askGamesService(network, "gamesGetMoreScores", {leaderboardId, count, direction});
}

}
