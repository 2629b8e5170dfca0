/*
 * Carries calls for full-screen advertisements to a Java helper, and brings their outcome back
 * through the two native functions at the end. These hand it to the delegate and drop it when none
 * is set.
 */
#include "Ads/JWSupersonic.h"

#include "engine/java/JavaBridge.h"

using engine::java::callVoid;

static constexpr const char* kHelper = "ru/quorvo/games/android/tillbrook/JWSupersonicCpp";

void JWSupersonic::init() { callVoid(kHelper, "init", "()V"); }

void JWSupersonic::loadInterstitial() { callVoid(kHelper, "loadInterstitial", "()V"); }

bool JWSupersonic::isInterstitialAvailable() {
    // A call that yields no value counts as no advertisement, so the caller goes on as if nothing
    // were loaded.
    return engine::java::callBool(kHelper, "isInterstitialAvailable", "()Z").value_or(false);
}

void JWSupersonic::showInterstitial() { callVoid(kHelper, "showInterstitial", "()V"); }

extern "C" {

// The Java virtual machine finds this function by its name, which must match the package, class
// and method there.
JNIEXPORT void JNICALL
Java_ru_quorvo_games_android_tillbrook_SupersonicInterstitialListener_onInterstitialEnded(JNIEnv*, jclass) {
    if (JWSupersonic::delegate) JWSupersonic::delegate->onInterstitialEnded();
}

JNIEXPORT void JNICALL
Java_ru_quorvo_games_android_tillbrook_SupersonicInterstitialListener_onInterstitialError(JNIEnv* env, jclass,
                                                                                          jint code,
                                                                                          jstring message) {
    if (JWSupersonic::delegate)
        JWSupersonic::delegate->onInterstitialError(code, engine::java::toText(env, message));
}
}
