#include "SocialSDK/KSSocial.h"

#include "SocialSDK/MainSocialDelegate.h"
#include "engine/java/JavaBridge.h"
#include "tests/java/JavaLayer.h"

#include <gmock/gmock.h>

using kssocial::KSSocial;
using kssocial::SocialNetwork;
using testing::ElementsAre;

// The entries that the Java layer finds in the game's library.
extern "C" {
void Java_com_kestronet_kssocial_KSSocialCpp_onFriendsIdsSuccess(JNIEnv*, jclass, jint, jobject);
void Java_com_kestronet_kssocial_KSSocialCpp_onFriendsIdsError(JNIEnv*, jclass, jint, jobject);
void Java_com_kestronet_kssocial_KSSocialCpp_onUsersSuccess(JNIEnv*, jclass, jint, jobject);
void Java_com_kestronet_kssocial_KSSocialCpp_onUsersError(JNIEnv*, jclass, jint, jobject);
}

namespace {

class Listener : public kssocial::KSSocialDelegate {
public:
    Listener() { MainSocialDelegate::subscribe(this); }
    ~Listener() override { MainSocialDelegate::unsubscribe(this); }

    void onFriendsIdsSuccess(SocialNetwork, const std::vector<std::string>& ids) override { heard = ids; }
    void onFriendsIdsError(SocialNetwork, const kssocial::KSSocialException& error) override {
        heard.push_back("no ids: " + error.type);
    }
    void onUsersSuccess(SocialNetwork, const std::vector<kssocial::KSSocialUser>& users) override {
        for (const auto& user : users) heard.push_back(std::to_string(user.socialId) + " " + user.userId);
    }
    void onUsersError(SocialNetwork, const kssocial::KSSocialException& error) override {
        heard.push_back("no users: " + error.description);
    }

    std::vector<std::string> heard;
};

}

static jobject listOf(JNIEnv* env, std::initializer_list<jobject> elements) {
    const jclass type = env->FindClass("java/util/ArrayList");
    const jobject list = env->NewObject(type, env->GetMethodID(type, "<init>", "()V"));
    const jmethodID add = env->GetMethodID(type, "add", "(Ljava/lang/Object;)Z");
    for (const jobject element : elements) env->CallBooleanMethod(list, add, element);
    return list;
}

static jobject makeUser(JNIEnv* env, int network, const char* id) {
    const jclass type = env->FindClass("com/kestronet/kssocial/KSSUser");
    const jmethodID make = env->GetMethodID(
        type, "<init>",
        "(ILjava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;"
        "Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;ILcom/kestronet/kssocial/KSSDate;"
        "Ljava/lang/String;)V");
    const jstring none = nullptr;
    return env->NewObject(type, make, network, env->NewStringUTF(id), none, none, none, none, none, none,
                          none, 0, nullptr, none);
}

TEST(KSSocial, HearsWhyNothingIsFoundOnADesktop) {
    const JavaLayer layer;
    const char* const sdk = "com/kestronet/kssocial/KSSocialCpp";
    const char* const failure = "(ILcom/kestronet/kssocial/KSSException;)V";
    layer.setEntry(sdk, "onFriendsIdsError", failure,
                   reinterpret_cast<void*>(Java_com_kestronet_kssocial_KSSocialCpp_onFriendsIdsError));
    layer.setEntry(sdk, "onUsersError", failure,
                   reinterpret_cast<void*>(Java_com_kestronet_kssocial_KSSocialCpp_onUsersError));
    const Listener listener;
    EXPECT_FALSE(KSSocial::isLoggedIn(SocialNetwork::Facebook));
    KSSocial::getFriendsIds(SocialNetwork::Facebook);
    KSSocial::getUsers(SocialNetwork::Facebook, {"a", "b"});
    layer.runPostedCalls();
    EXPECT_THAT(listener.heard, ElementsAre("no ids: KSSException", "no users: not available on a desktop"));
}

TEST(KSSocial, HandsAnswersToTheListeners) {
    const JavaLayer layer;
    JNIEnv* const env = engine::java::environment();
    Listener listener;
    Java_com_kestronet_kssocial_KSSocialCpp_onFriendsIdsSuccess(
        env, nullptr, 1, listOf(env, {env->NewStringUTF("a"), env->NewStringUTF("b")}));
    EXPECT_THAT(listener.heard, ElementsAre("a", "b"));
    Java_com_kestronet_kssocial_KSSocialCpp_onFriendsIdsSuccess(env, nullptr, 1, nullptr);
    EXPECT_THAT(listener.heard, testing::IsEmpty());
    Java_com_kestronet_kssocial_KSSocialCpp_onUsersSuccess(
        env, nullptr, 1, listOf(env, {makeUser(env, 1, "a"), makeUser(env, 1, "b")}));
    EXPECT_THAT(listener.heard, ElementsAre("1 a", "1 b"));
}
