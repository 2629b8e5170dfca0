// What the virtual machine and the main activity call when the library is loaded.
#include "SocialSDK/KSSJavaBridge.h"
#include "engine/java/JavaBridge.h"

extern "C" {

JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
    engine::java::setVirtualMachine(vm);
    kssocial::KSSJavaBridge::setJavaVM(vm);
    return JNI_VERSION_1_4;
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_Tillbrook_nativeCheckLibrary(JNIEnv*, jclass) {}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_Tillbrook_resetTextureCache(JNIEnv*, jclass) {}
}
