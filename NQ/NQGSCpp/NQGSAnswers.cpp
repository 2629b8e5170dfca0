// What the game services of the Java layer tell the game, on the render thread.
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQGSCpp/NQGSProtocol.h"
#include "engine/java/JavaBridge.h"

using engine::java::toText;

static void promoCodesArrived(JNIEnv* env, jstring json) {
    NQGSCpp::promoCodeDidArrive(NQGSCpp::createAmfFromJson(toText(env, json)));
}

// A static native method of NQGSHelper.
#define ANSWER(name) extern "C" JNIEXPORT void JNICALL Java_ru_quorvo_nqgservice_NQGSHelper_##name

ANSWER(onNqgsAdvertisingLoaded)(JNIEnv*, jclass) {
    Observer<NQGSProtocol>::notify(nullptr, &NQGSProtocol::onNqgsAdvertisingLoaded);
}

ANSWER(onNqgsAdvertisingFinished)(JNIEnv*, jclass) {
    Observer<NQGSProtocol>::notify(nullptr, &NQGSProtocol::onNqgsAdvertisingFinished);
}

ANSWER(onBannetLoadComplete)(JNIEnv*, jclass) {}

ANSWER(onBannetViewComplete)(JNIEnv*, jclass, jint type) { NQGSCpp::release(BannetEntityType(type)); }

ANSWER(onBannetNoAd)(JNIEnv*, jclass) {}

ANSWER(onFocusChanged)(JNIEnv*, jclass) {}

ANSWER(serverData)(JNIEnv* env, jclass, jstring json) {
    NQGSCpp::loadServerDataDidFinished(toText(env, json));
}

ANSWER(promoBanners)(JNIEnv* env, jclass, jstring json) {
    NQGSCpp::loadPromoBannersDidFinish(toText(env, json));
}

ANSWER(createPromoCodeSuccessful)(JNIEnv* env, jclass, jstring json) { promoCodesArrived(env, json); }

ANSWER(getAllPromoCodesSuccessful)(JNIEnv* env, jclass, jstring json) { promoCodesArrived(env, json); }

ANSWER(createPromoCodeFailed)(JNIEnv* env, jclass, jstring reason) {
    NQ::NQAmfCpp failure;
    failure["error"] = toText(env, reason);
    NQGSCpp::promoCodeDidArrive(failure);
}
