// Answers of the Java layer's social SDK. They go to its delegate, on the thread that brings them.
#include "SocialSDK/KSSConverters.h"
#include "SocialSDK/KSSJavaBridge.h"
#include "SocialSDK/KSSocial.h"
#include "SocialSDK/KSSocialDelegate.h"
#include "SocialSDK/KSSocialImageLoader.h"

using namespace kssocial;
using engine::java::Object;

static constexpr SocialNetwork kGames = SocialNetwork::GooglePlay;

template <class Result, class... Values>
static void deliver(Result result, const Values&... values) {
    if (KSSocial::delegate) (KSSocial::delegate->*result)(values...);
}

static std::string readText(jstring text) { return KSSJavaBridge::jstring2string(text); }

static std::vector<std::string> readTexts(JNIEnv* env, jobject list) {
    return Object::view(env, list).readList([](const Object& element) { return element.text(); });
}

template <class Record>
static Record readRecord(JNIEnv* env, jobject object, void (*fill)(JNIEnv*, jobject, Record&)) {
    Record record;
    fill(env, object, record);
    return record;
}

template <class Record>
static std::vector<Record> readRecords(JNIEnv* env, jobject list, void (*fill)(JNIEnv*, jobject, Record&)) {
    return Object::view(env, list).readList(
        [&](const Object& element) { return readRecord(env, element.get(), fill); });
}

static KSSocialException readError(JNIEnv* env, SocialNetwork network, jobject exception) {
    KSSocialException error;
    fillException(env, network, exception, error);
    return error;
}

// A static native method of KSSocialCpp, with its parameters.
#define ANSWER(name, ...)                                                                                    \
    extern "C" JNIEXPORT void JNICALL Java_com_kestronet_kssocial_KSSocialCpp_##name(                        \
        [[maybe_unused]] JNIEnv* env, jclass, __VA_ARGS__)

// One that only tells why a request to a network, or to the games service, has failed.
#define NETWORK_ERROR(name)                                                                                  \
    ANSWER(name, jint network, jobject error) {                                                              \
        deliver(&KSSocialDelegate::name, SocialNetwork(network),                                             \
                readError(env, SocialNetwork(network), error));                                              \
    }
#define GAMES_ERROR(name)                                                                                    \
    ANSWER(name, jobject error) { deliver(&KSSocialDelegate::name, kGames, readError(env, kGames, error)); }

NETWORK_ERROR(onLoginError)
NETWORK_ERROR(onCurrentUserError)
NETWORK_ERROR(onFriendsIdsError)
NETWORK_ERROR(onUsersError)
NETWORK_ERROR(onUserError)
NETWORK_ERROR(onPostError)
NETWORK_ERROR(onPostDialogError)
NETWORK_ERROR(onInviteError)
GAMES_ERROR(onGamesAchievementListError)
GAMES_ERROR(onGamesLeaderboardListError)
GAMES_ERROR(onGamesCurrentPlayerScoreError)

ANSWER(onLoginSuccess, jint network) { deliver(&KSSocialDelegate::onLoginSuccess, SocialNetwork(network)); }

ANSWER(onCurrentUserSuccess, jint network, jobject user) {
    deliver(&KSSocialDelegate::onCurrentUserSuccess, SocialNetwork(network), readRecord(env, user, fillUser));
}

ANSWER(onFriendsIdsSuccess, jint network, jobject ids) {
    deliver(&KSSocialDelegate::onFriendsIdsSuccess, SocialNetwork(network), readTexts(env, ids));
}

ANSWER(onUsersSuccess, jint network, jobject users) {
    deliver(&KSSocialDelegate::onUsersSuccess, SocialNetwork(network), readRecords(env, users, fillUser));
}

ANSWER(onUserSuccess, jint network, jobject user) {
    deliver(&KSSocialDelegate::onUserSuccess, SocialNetwork(network), readRecord(env, user, fillUser));
}

ANSWER(onPostSuccess, jint network, jstring text) {
    deliver(&KSSocialDelegate::onPostSuccess, SocialNetwork(network), readText(text));
}

ANSWER(onPostDialogSuccess, jint network, jstring text) {
    deliver(&KSSocialDelegate::onPostDialogSuccess, SocialNetwork(network), readText(text));
}

ANSWER(onInviteSuccess, jint network, jstring text, jobject ids) {
    deliver(&KSSocialDelegate::onInviteSuccess, SocialNetwork(network), readText(text), readTexts(env, ids));
}

ANSWER(onFacebookOpenGraphSuccess, jstring text) {
    deliver(&KSSocialDelegate::onOpenGraphSuccess, readText(text));
}

ANSWER(onFacebookOpenGraphError, jobject error) {
    deliver(&KSSocialDelegate::onOpenGraphError, readError(env, SocialNetwork::Facebook, error));
}

ANSWER(onTwitterIdsSuccess, jboolean followers, jobject ids) {
    deliver(&KSSocialDelegate::onTwitterIdsSuccess, followers == JNI_TRUE, readTexts(env, ids));
}

ANSWER(onTwitterIdsError, jboolean followers, jobject error) {
    deliver(&KSSocialDelegate::onTwitterIdsError, followers == JNI_TRUE,
            readError(env, SocialNetwork::Twitter, error));
}

ANSWER(onGamesAchievementListSuccess, jobject list) {
    deliver(&KSSocialDelegate::onGamesAchievementListSuccess, kGames,
            readRecords(env, list, fillAchievement));
}

ANSWER(onGamesAchievementActionSuccess, jint action, jstring id) {
    deliver(&KSSocialDelegate::onGamesAchievementActionSuccess, kGames, KSSGamesAchievementAction(action),
            readText(id));
}

ANSWER(onGamesAchievementActionError, jint action, jstring id, jobject error) {
    deliver(&KSSocialDelegate::onGamesAchievementActionError, kGames, KSSGamesAchievementAction(action),
            readText(id), readError(env, kGames, error));
}

ANSWER(onGamesLeaderboardListSuccess, jobject list) {
    deliver(&KSSocialDelegate::onGamesLeaderboardListSuccess, kGames,
            readRecords(env, list, fillLeaderboard));
}

ANSWER(onGamesCurrentPlayerScoreSuccess, jobject score) {
    deliver(&KSSocialDelegate::onGamesCurrentPlayerScoreSuccess, kGames,
            readRecord(env, score, fillLeaderboardScore));
}

ANSWER(onGamesSubmitScoreSuccess, jstring id, jlong score) {
    deliver(&KSSocialDelegate::onGamesSubmitScoreSuccess, kGames, readText(id), score);
}

ANSWER(onGamesSubmitScoreError, jstring id, jlong score, jobject error) {
    deliver(&KSSocialDelegate::onGamesSubmitScoreError, kGames, readText(id), score,
            readError(env, kGames, error));
}

ANSWER(onGamesScoreListSuccess, jstring id, jint type, jobject scores, jstring text) {
    deliver(&KSSocialDelegate::onGamesScoreListSuccess, kGames, readText(id), KSSGamesScoreListType(type),
            readRecords(env, scores, fillLeaderboardScore), readText(text));
}

ANSWER(onGamesScoreListError, jstring id, jint type, jobject error) {
    deliver(&KSSocialDelegate::onGamesScoreListError, kGames, readText(id), KSSGamesScoreListType(type),
            readError(env, kGames, error));
}

extern "C" JNIEXPORT void JNICALL Java_com_kestronet_kssocial_KSSocialImageLoader_onImageDownloaded(
    JNIEnv*, jclass, jint network, jstring url, jstring data) {
    KSSocialImageLoader::invokeCallbacks(SocialNetwork(network), readText(url), readText(data));
}
