// Answers of the Java layer's social SDK. They go to the game's listeners.
#include "SocialSDK/MainSocialDelegate.h"
#include "engine/java/JavaBridge.h"

using kssocial::KSSocialException;
using kssocial::KSSocialUser;
using kssocial::SocialNetwork;

static std::string callText(JNIEnv* env, jobject object, const char* method) {
    const jclass type = env->GetObjectClass(object);
    const jmethodID id = env->GetMethodID(type, method, "()Ljava/lang/String;");
    const auto text = static_cast<jstring>(env->CallObjectMethod(object, id));
    const std::string result = engine::java::toText(env, text);
    env->DeleteLocalRef(text);
    env->DeleteLocalRef(type);
    return result;
}

static int callInt(JNIEnv* env, jobject object, const char* method) {
    const jclass type = env->GetObjectClass(object);
    const int result = env->CallIntMethod(object, env->GetMethodID(type, method, "()I"));
    env->DeleteLocalRef(type);
    return result;
}

static KSSocialException readException(JNIEnv* env, SocialNetwork network, jobject exception) {
    return {network, callInt(env, exception, "getCode"),
            callText(env, env->GetObjectClass(exception), "getSimpleName"),
            callText(env, exception, "getDescription")};
}

// A null list is empty.
template <class Read>
static auto readList(JNIEnv* env, jobject list, Read read) {
    std::vector<decltype(read(list))> elements;
    if (!list) return elements;
    const jmethodID get = env->GetMethodID(env->GetObjectClass(list), "get", "(I)Ljava/lang/Object;");
    const int count = callInt(env, list, "size");
    for (int i = 0; i < count; ++i) {
        const jobject element = env->CallObjectMethod(list, get, i);
        elements.push_back(read(element));
        env->DeleteLocalRef(element);
    }
    return elements;
}

static MainSocialDelegate& listeners() { return *MainSocialDelegate::instance(); }

extern "C" {

JNIEXPORT void JNICALL Java_com_kestronet_kssocial_KSSocialCpp_onFriendsIdsSuccess(JNIEnv* env, jclass,
                                                                                   jint network,
                                                                                   jobject ids) {
    const auto readId = [env](jobject id) { return engine::java::toText(env, static_cast<jstring>(id)); };
    listeners().onFriendsIdsSuccess(SocialNetwork(network), readList(env, ids, readId));
}

JNIEXPORT void JNICALL Java_com_kestronet_kssocial_KSSocialCpp_onFriendsIdsError(JNIEnv* env, jclass,
                                                                                 jint network,
                                                                                 jobject exception) {
    listeners().onFriendsIdsError(SocialNetwork(network),
                                  readException(env, SocialNetwork(network), exception));
}

JNIEXPORT void JNICALL Java_com_kestronet_kssocial_KSSocialCpp_onUsersSuccess(JNIEnv* env, jclass,
                                                                              jint network, jobject users) {
    const auto readUser = [env](jobject user) {
        return KSSocialUser{callInt(env, user, "socialId"), callText(env, user, "userId")};
    };
    listeners().onUsersSuccess(SocialNetwork(network), readList(env, users, readUser));
}

JNIEXPORT void JNICALL Java_com_kestronet_kssocial_KSSocialCpp_onUsersError(JNIEnv* env, jclass, jint network,
                                                                            jobject exception) {
    listeners().onUsersError(SocialNetwork(network), readException(env, SocialNetwork(network), exception));
}
}
