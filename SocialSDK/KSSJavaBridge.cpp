#include "SocialSDK/KSSJavaBridge.h"

#include "engine/log/Log.h"

namespace kssocial {

static bool fail(const std::string& message) {
    engine::log::debug("KSSJavaBridge", message);
    return false;
}

using Lookup = jmethodID (JNIEnv::*)(jclass, const char*, const char*);

static bool findMethod(KSSJavaMethodInfo& info, Lookup lookup, const char* className, const char* methodName,
                       const char* signature, const std::string& failure) {
    JNIEnv* env = nullptr;
    if (!KSSJavaBridge::getEnv(&env)) return false;
    const jclass type = KSSJavaBridge::getClassID(className);
    if (!type) return false;
    const jmethodID method = (env->*lookup)(type, methodName, signature);
    if (!method) {
        env->ExceptionClear();
        env->DeleteLocalRef(type);
        return fail(failure + methodName);
    }
    info = {env, type, method};
    return true;
}

bool KSSJavaBridge::getEnv(JNIEnv** out) {
    void* env = nullptr;
    const jint answer = javaVM ? javaVM->GetEnv(&env, JNI_VERSION_1_4) : JNI_ERR;
    if (answer == JNI_EDETACHED) {
        env = engine::java::attachThread(javaVM);
        if (!env) return fail("Failed to get the environment using AttachCurrentThread()");
    } else if (answer != JNI_OK) {
        return fail("Failed to get the environment using GetEnv()");
    }
    *out = static_cast<JNIEnv*>(env);
    return true;
}

jclass KSSJavaBridge::getClassID(const char* className) {
    JNIEnv* env = nullptr;
    if (!getEnv(&env)) return nullptr;
    const jclass type = env->FindClass(className);
    if (!type) {
        env->ExceptionClear();
        fail(std::string("Failed to find class of ") + className);
    }
    return type;
}

bool KSSJavaBridge::getStaticMethodInfo(KSSJavaMethodInfo& info, const char* className,
                                        const char* methodName, const char* signature) {
    return findMethod(info, &JNIEnv::GetStaticMethodID, className, methodName, signature,
                      "Failed to find static method id of ");
}

bool KSSJavaBridge::getMethodInfo(KSSJavaMethodInfo& info, const char* className, const char* methodName,
                                  const char* signature) {
    return findMethod(info, &JNIEnv::GetMethodID, className, methodName, signature,
                      "Failed to find method id of ");
}

engine::java::StaticMethod KSSJavaBridge::staticMethod(const char* className, const char* methodName,
                                                       const std::string& signature) {
    KSSJavaMethodInfo info;
    getStaticMethodInfo(info, className, methodName, signature.c_str());
    return {info.env, info.classID, info.methodID};
}

std::string KSSJavaBridge::jstring2string(jstring text) {
    JNIEnv* env = nullptr;
    return getEnv(&env) ? engine::java::toText(env, text) : std::string();
}

}
