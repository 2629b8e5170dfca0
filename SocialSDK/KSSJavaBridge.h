#pragma once

#include "engine/java/JavaBridge.h"

namespace kssocial {

struct KSSJavaMethodInfo {
    JNIEnv* env = nullptr;
    jclass classID = nullptr; // a local reference, for the caller to delete
    jmethodID methodID = nullptr;
};

// The social SDK's way into the Java layer, from any thread. What is missing goes to the log.
class KSSJavaBridge {
public:
    static void setJavaVM(JavaVM* vm) { javaVM = vm; }
    static JavaVM* getJavaVM() { return javaVM; }

    // A thread that the virtual machine doesn't know is attached until it ends, or is detached here.
    static bool getEnv(JNIEnv** out);
    static void detach_current_thread(void*) { javaVM->DetachCurrentThread(); }

    static jclass getClassID(const char* className);
    static bool getStaticMethodInfo(KSSJavaMethodInfo& info, const char* className, const char* methodName,
                                    const char* signature);
    static bool getMethodInfo(KSSJavaMethodInfo& info, const char* className, const char* methodName,
                              const char* signature);
    // Ready to be called; a missing one does nothing.
    static engine::java::StaticMethod staticMethod(const char* className, const char* methodName,
                                                   const std::string& signature);

    // In UTF-8; empty for null.
    static std::string jstring2string(jstring text);

private:
    static inline JavaVM* javaVM = nullptr;
};

}
