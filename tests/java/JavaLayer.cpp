#include "tests/java/JavaLayer.h"

#include "engine/java/JavaBridge.h"

#include <stdexcept>

static void startVirtualMachine() {
    if (engine::java::virtualMachine()) return;
    char classPath[] = "-Djava.class.path=" JAVA_LAYER;
    char libraryPath[] = "-Djava.library.path=" NATIVE_LIBRARIES;
    char package[] = "-Dtillbrook.package=.";
    JavaVMOption options[] = {{classPath, nullptr}, {libraryPath, nullptr}, {package, nullptr}};
    JavaVMInitArgs arguments{JNI_VERSION_1_8, 3, options, JNI_FALSE};
    JavaVM* machine = nullptr;
    void* env = nullptr;
    if (JNI_CreateJavaVM(&machine, &env, &arguments) != JNI_OK) throw std::runtime_error("no Java here");
    engine::java::setVirtualMachine(machine);
}

JavaLayer::JavaLayer() {
    startVirtualMachine();
    JNIEnv* env = engine::java::environment();
    const jclass files = env->FindClass("java/nio/file/Path");
    const jmethodID toPath =
        env->GetStaticMethodID(files, "of", "(Ljava/lang/String;[Ljava/lang/String;)Ljava/nio/file/Path;");
    const jobjectArray none = env->NewObjectArray(0, env->FindClass("java/lang/String"), nullptr);
    const jobject folder =
        env->CallStaticObjectMethod(files, toPath, engine::java::toJava(env, home().string()), none);
    const engine::java::StaticMethod useHome("ru/quorvo/games/desktop/Device", "useHome",
                                             "(Ljava/nio/file/Path;)V");
    env->CallStaticVoidMethod(useHome.type(), useHome.id(), folder);
}

void JavaLayer::runPostedCalls() const {
    engine::java::callVoid("ru/quorvo/games/android/tillbrook/FrameLoop", "runCalls", "()V");
}

void JavaLayer::setEntry(const char* className, const char* name, const char* signature,
                         void* function) const {
    JNIEnv* env = engine::java::environment();
    const JNINativeMethod entry{const_cast<char*>(name), const_cast<char*>(signature), function};
    if (env->RegisterNatives(env->FindClass(className), &entry, 1) != JNI_OK)
        throw std::runtime_error(std::string("no such entry: ") + name);
}
