/*
 * Forwards both requests to static text constants' one Java class through the bridge, each with
 * its method name and JNI signature.
 */
#include "engine/director/Platform.h"

#include "engine/java/JavaBridge.h"

namespace engine::platform {

static constexpr const char* kServices = "ru/quorvo/games/android/tillbrook/EngineServices";

std::optional<std::string> currentLanguage() {
    return java::callText(kServices, "deviceLanguage", "()Ljava/lang/String;");
}

void terminateProcess() { java::callVoid(kServices, "terminateProcess", "()V"); }

}
