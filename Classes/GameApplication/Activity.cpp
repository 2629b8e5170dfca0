/*
 * Passes calls by method name and JNI signature to one Java class, and falls back to false or an
 * empty text when the bridge returns no value.
 */
#include "Classes/GameApplication/Activity.h"

#include "engine/java/JavaBridge.h"

static constexpr const char* kActivity = "ru/quorvo/games/android/tillbrook/Tillbrook";

bool activity::isNeedResetCache() {
    // Java answers with a number here, and anything above 0 means yes.
    return engine::java::callInt(kActivity, "isNeedResetCache", "()I").value_or(0) > 0;
}

void activity::removeSplashScreen() { engine::java::callVoid(kActivity, "removeSplashScreen", "()V"); }

bool activity::isOtherMusicPlaying() {
    return engine::java::callBool(kActivity, "getMusicPlaybackState", "()Z").value_or(false);
}

std::string activity::getAuthorizationAddress() {
    return engine::java::callText(kActivity, "getAuthorizationAddress", "()Ljava/lang/String;").value_or("");
}
