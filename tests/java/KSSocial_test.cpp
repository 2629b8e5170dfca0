/*
 * Runs the C++ social API against its Java counterpart and checks what travels each way. Requests
 * go into Java, and their answers wait as posted calls that reach the delegate, and through it the
 * subscribed fixture, once runPostedCalls is made. A test therefore makes its requests first, runs
 * the posted calls and then looks at the captured log or at what the fixture kept. The last tests
 * leave the delegate aside and check converted records, failed lookups and the attaching of
 * threads.
 */
#include "SocialSDK/KSSocial.h"

#include "SocialSDK/KSSConverters.h"
#include "SocialSDK/KSSJavaBridge.h"
#include "SocialSDK/KSSocialDelegate.h"
#include "SocialSDK/MainSocialDelegate.h"
#include "tests/java/JavaLayer.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <thread>

using namespace kssocial;
using enum SocialNetwork;
using engine::java::Object;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

static constexpr const char* kSdk = "com/kestronet/kssocial/KSSocialCpp";

namespace {

// Hears what a listener of the game hears.
class KSSocialTest : public testing::Test, public KSSocialDelegate {
protected:
    // The members are built before this body runs, so the layer is ready for connectEntries. The
    // delegate is a static pointer that one test sets to null, so it has to be set again for every
    // test.
    KSSocialTest() {
        EXPECT_THAT(layer.connectEntries(kSdk), IsEmpty());
        KSSocial::delegate = MainSocialDelegate::instance();
        MainSocialDelegate::subscribe(this);
    }
    ~KSSocialTest() override { MainSocialDelegate::unsubscribe(this); }

    void onFriendsIdsSuccess(SocialNetwork, const std::vector<std::string>& ids) override { friends = ids; }
    void onUsersSuccess(SocialNetwork, const std::vector<KSSocialUser>& found) override { users = found; }

    // All other results, as the delegate's defaults log them.
    std::string answers() const {
        setenv("TILLBROOK_DEBUG", "1", 1);
        // Capturing starts after the requests were made, so the text holds only what is printed
        // while the posted calls run.
        testing::internal::CaptureStdout();
        layer.runPostedCalls();
        return testing::internal::GetCapturedStdout();
    }

    // The arguments of the constructor, with their types.
    Object make(const std::string& className, engine::java::Arguments arguments) const {
        // Values and signature come from the same list, so they cannot disagree. The C++ type of
        // an argument thus picks the constructor: a Java long is written as 2LL, and an object
        // comes with its type descriptor.
        std::vector<jvalue> values;
        for (const auto& argument : arguments) values.push_back(argument.value(env));
        const jclass type = env->FindClass(("com/kestronet/kssocial/" + className).c_str());
        const jmethodID constructor =
            env->GetMethodID(type, "<init>", engine::java::signature(arguments, "V").c_str());
        return {env, env->NewObjectA(type, constructor, values.data())};
    }

    // Stands before env because members are initialised in the order of declaration, and
    // environment() needs the layer's virtual machine.
    const JavaLayer layer;
    JNIEnv* const env = engine::java::environment();
    std::vector<std::string> friends;
    std::vector<KSSocialUser> users;
};

}

TEST_F(KSSocialTest, EveryOtherAnswerHasItsEntryToo) {
    EXPECT_THAT(layer.connectEntries("com/kestronet/kssocial/KSSocialImageLoader"), IsEmpty());
    EXPECT_THAT(layer.connectEntries("ru/quorvo/games/mobile/webview/WebViewWrapper"), IsEmpty());
}

TEST_F(KSSocialTest, EachNetworkHasAnAccountThatOutlastsALogout) {
    EXPECT_FALSE(KSSocial::isLoggedIn(Facebook));
    EXPECT_EQ(KSSocial::getAuthInfo(Facebook).accessToken, "");
    KSSocial::login(Facebook);
    KSSocial::login(Twitter);
    EXPECT_THAT(answers(), HasSubstr("KSSocialDelegate::onLoginSuccess(2)"));
    const KSSAuthInfo first = KSSocial::getAuthInfo(Facebook);
    EXPECT_EQ(first.socialId, 1);
    EXPECT_THAT(first.accessToken, testing::MatchesRegex("[0-9a-f]{32}"));
    EXPECT_NE(KSSocial::getAuthInfo(Twitter).accessToken, first.accessToken);

    // No posted calls run from here on: the login state and the account can be read straight after
    // a request, and only the delegate's answer has to wait.
    KSSocial::logout(Facebook);
    EXPECT_FALSE(KSSocial::isLoggedIn(Facebook));
    EXPECT_TRUE(KSSocial::isLoggedIn(Twitter));
    KSSocial::login(Facebook);
    EXPECT_EQ(KSSocial::getAuthInfo(Facebook).accessToken, first.accessToken);
}

TEST_F(KSSocialTest, FriendsAreNeighboursOnceThePlayerIsLoggedIn) {
    KSSocial::getUsers(MyQuorvo, {"neighbour-3"});
    EXPECT_THAT(answers(), HasSubstr("onUsersError(4, KSSException, not logged in, 1)"));

    KSSocial::login(MyQuorvo);
    KSSocial::getFriendsIds(MyQuorvo);
    KSSocial::getUsers(MyQuorvo, {"neighbour-12", "stranger", "neighbour-3"});
    layer.runPostedCalls();
    // The order goes by number; sorted as plain text, neighbour-12 would come first.
    EXPECT_THAT(friends, ElementsAre("neighbour-3", "neighbour-5", "neighbour-7", "neighbour-12"));
    // Users come in the order asked for, neighbour-12 first, and the unknown stranger is left out.
    ASSERT_EQ(users.size(), 2u);
    EXPECT_EQ(users[0].fullName, "Rosalind");
    EXPECT_EQ(users[1].userId, "neighbour-3");
    EXPECT_EQ(users[1].birthYear, 0);
}

// Log lines repeat arguments of their request, such as 7 for GooglePlay, action 2 or list type 3,
// so arguments mixed up on the way show in the text. For the games requests an error is the
// expected answer.
TEST_F(KSSocialTest, EveryRequestReachesItsMethodAndItsAnswerTheDelegate) {
    KSSocial::login(Facebook);
    KSSocial::login(Twitter);
    KSSocial::getCurrentUser(Facebook);
    KSSocial::getUser(Facebook, "neighbour-2");
    KSSocial::getUser(Facebook, "stranger");
    KSSocial::postOnWall(Facebook, {});
    KSSocial::postOnWallDialog(Pelmora, {});
    KSSocial::sendInvite(Facebook, {"Come", "", true, {"a", "b"}});
    KSSocial::facebookOpenGraphTimeline({"farm", "sow", {{"crop", "corn"}}});
    KSSocial::twitterGetFollowersIds();
    KSSocial::twitterGetFollowingsIds();
    KSSocial::gamesGetAchievementList(GooglePlay, true);
    KSSocial::gamesAchievementAction(GooglePlay, KSSGamesAchievementAction(2), "baker", 1);
    KSSocial::gamesGetLeaderboardList(GooglePlay, true);
    KSSocial::gamesGetCurrentPlayerScore(GooglePlay, "best", {}, {});
    // Larger than 4,294,967,295, so it comes back whole only if it stays a 64-bit number all the
    // way.
    KSSocial::gamesSubmitScore(GooglePlay, "best", 5'000'000'000);
    KSSocial::gamesGetScores(GooglePlay, "best", KSSGamesScoreListType(3), {}, {}, 10, false);
    KSSocial::gamesGetMoreScores(GooglePlay, "more", 10, {});
    KSSocial::gamesGetMoreScores(GameCenter, "elsewhere", 10, {});

    const std::string heard = answers();
    for (const char* const line :
         {"onCurrentUserSuccess(1, ", "onUserSuccess(1, neighbour-2)",
          "onUserError(1, KSSException, no such user, 2)", "onPostSuccess(1, ", "onPostDialogError(3, ",
          "invited count: 2", "onOpenGraphSuccess(", "onTwitterIdsSuccess(followers). IDs count: 4",
          "onTwitterIdsSuccess(followings)", "onGamesAchievementListError(7, ",
          "onGamesAchievementActionError(7, 2, baker, ", "onGamesLeaderboardListError(7, ",
          "onGamesCurrentPlayerScoreError(7, ", "onGamesSubmitScoreError(7, best, 5000000000, ",
          "onGamesScoreListError(7, best, 3, ", "onGamesScoreListError(7, more, "}) {
        EXPECT_THAT(heard, HasSubstr(line));
    }
    EXPECT_THAT(heard, testing::Not(HasSubstr("elsewhere")));
}

TEST_F(KSSocialTest, AnswersAreDroppedWithoutADelegate) {
    KSSocial::delegate = nullptr;
    KSSocial::login(Facebook);
    EXPECT_EQ(answers(), "");
}

TEST_F(KSSocialTest, ReadsTheRecordsOfTheSdk) {
    // U+1F404 lies beyond the 16-bit range: JNI's modified UTF-8 writes it as two surrogates of
    // three bytes each, standard UTF-8 as four bytes. Passing JNI's bytes on unchanged would fail
    // here.
    const std::string name = "Мейбл \U0001F404";
    const Object date = make("KSSDate", {24, 12, 1990});
    // The Java constructor takes the date as one object and the picture last, whereas the C++
    // struct has 24, 12 and 1990 as separate fields with the picture right after them. FieldsAre
    // goes by the struct's order of declaration.
    const Object user = make("KSSUser", {1,
                                         "id",
                                         "nick",
                                         name,
                                         "first",
                                         "last",
                                         "middle",
                                         "here",
                                         "f",
                                         35,
                                         {date.get(), "Lcom/kestronet/kssocial/KSSDate;"},
                                         "face.png"});
    const auto readScore = [&](jobject player) {
        const Object source =
            make("KSSGamesLeaderboardScore",
                 {"best", 2LL, 5'000'000'000LL, "2nd", "5G", {player, "Lcom/kestronet/kssocial/KSSUser;"}});
        KSSGamesLeaderboardScore score;
        fillLeaderboardScore(env, source.get(), score);
        return score;
    };
    EXPECT_THAT(readScore(user.get()),
                testing::FieldsAre(GooglePlay, "best", 2, 5'000'000'000, "2nd", "5G",
                                   testing::FieldsAre(1, "id", "nick", name, "first", "last", "middle", 24,
                                                      12, 1990, "face.png", "here", "f", 35)));
    // A score may lack its player; the struct is new for each reading, so nothing of the former
    // user can remain.
    EXPECT_EQ(readScore(nullptr).player.userId, "");

    KSSGamesAchievement achievement;
    fillAchievement(env, make("KSSGamesAchievement", {"id", "Baker", "Bake", true, 1, 2, 3}).get(),
                    achievement);
    EXPECT_THAT(achievement, testing::FieldsAre(GooglePlay, "id", "Baker", "Bake", true, 1, 2, 3));
    KSSGamesLeaderboard board;
    fillLeaderboard(env, make("KSSGamesLeaderboard", {"id", "Best", true}).get(), board);
    EXPECT_THAT(board, testing::FieldsAre(GooglePlay, "id", "Best", true));
}

TEST_F(KSSocialTest, APostKeepsEachTextInItsField) {
    // Each text is the name of its own field, so a swapped pair shows at once in the failure.
    const char* const fields[] = {"message", "name", "caption", "description", "link", "imageURL"};
    const Object post =
        createJavaPost(env, {fields[0], fields[1], fields[2], fields[3], fields[4], fields[5]});
    for (const char* const field : fields) {
        const jfieldID id = env->GetFieldID(env->GetObjectClass(post.get()), field, engine::java::kTextType);
        EXPECT_EQ(Object(env, env->GetObjectField(post.get(), id)).text(), field);
    }
}

TEST_F(KSSocialTest, WhatIsMissingIsLoggedAndLeavesNoException) {
    setenv("TILLBROOK_DEBUG", "1", 1);
    testing::internal::CaptureStdout();
    KSSJavaMethodInfo info;
    // JNI leaves an exception pending after a failed lookup and permits few calls until it is
    // cleared. As these lookups follow one another directly, the bridge has to clear it each time.
    EXPECT_FALSE(KSSJavaBridge::getStaticMethodInfo(info, "no/Class", "login", "(I)V"));
    EXPECT_FALSE(KSSJavaBridge::getStaticMethodInfo(info, kSdk, "fly", "()V"));
    EXPECT_FALSE(KSSJavaBridge::getMethodInfo(info, kSdk, "swim", "()V"));
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "D/KSSJavaBridge: Failed to find class of no/Class\n"
              "D/KSSJavaBridge: Failed to find static method id of fly\n"
              "D/KSSJavaBridge: Failed to find method id of swim\n");
    EXPECT_FALSE(env->ExceptionCheck());
}

TEST_F(KSSocialTest, AThreadIsAttachedUntilItEnds) {
    jobject javaThread = nullptr;
    std::thread([&] {
        const auto current =
            KSSJavaBridge::staticMethod("java/lang/Thread", "currentThread", "()Ljava/lang/Thread;");
        // A local reference is valid only in its own thread and until that is detached, so the
        // Java thread is handed out as a global one.
        javaThread = current.env()->NewGlobalRef(current.callObject({}));
        EXPECT_TRUE(Object::view(current.env(), javaThread).callBool("isAlive"));
    }).join();
    // An attached thread stays alive for Java until it is detached, so false after join() shows
    // that the native thread was detached as it ended.
    EXPECT_FALSE(Object::view(env, javaThread).callBool("isAlive"));
}
