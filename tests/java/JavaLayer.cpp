/*
 * Starts one Java virtual machine for the process and points the application's Java layer at a
 * fresh home folder for each JavaLayer. Native methods, which would normally be found in a loaded
 * library, are bound one by one: setEntry() takes any function, and connectEntries() finds the
 * real ones by their JNI names. Calls posted by Java wait until a test runs them with
 * runPostedCalls().
 */
#include "tests/java/JavaLayer.h"

#include "NQ/Text.h"
#include "SocialSDK/KSSJavaBridge.h"
#include "engine/java/JavaObject.h"

#include <dlfcn.h>

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <stdexcept>

// Does nothing when a machine is already there, as a process can have only one. Its options
// therefore hold for all later tests too.
static void startVirtualMachine() {
    if (engine::java::virtualMachine()) return;
    // The options are writable arrays because JNI takes them as plain char pointers. They must
    // live until the machine is created.
    char classPath[] = "-Djava.class.path=" JAVA_LAYER;
    char libraryPath[] = "-Djava.library.path=" NATIVE_LIBRARIES;
    char package[] = "-Dtillbrook.package=.";
    // A German game on a system that writes its numbers in English.
    char language[] = "-Duser.language=de";
    char numbers[] = "-Duser.language.format=en";
    JavaVMOption options[] = {{classPath, nullptr},
                              {libraryPath, nullptr},
                              {package, nullptr},
                              {language, nullptr},
                              {numbers, nullptr}};
    // With JNI_FALSE an option that the machine does not know makes the start fail instead of
    // being skipped.
    JavaVMInitArgs arguments{JNI_VERSION_1_8, std::size(options), options, JNI_FALSE};
    JavaVM* machine = nullptr;
    void* env = nullptr;
    if (JNI_CreateJavaVM(&machine, &env, &arguments) != JNI_OK) throw std::runtime_error("no Java here");
    engine::java::setVirtualMachine(machine);
    kssocial::KSSJavaBridge::setJavaVM(machine);
}

JavaLayer::JavaLayer() {
    startVirtualMachine();
    JNIEnv* env = engine::java::environment();
    const jclass files = env->FindClass("java/nio/file/Path");
    const jmethodID toPath =
        env->GetStaticMethodID(files, "of", "(Ljava/lang/String;[Ljava/lang/String;)Ljava/nio/file/Path;");
    // Path.of takes further parts as a variable list. Through JNI that is a real array, which has
    // to be passed even when empty.
    const jobjectArray none = env->NewObjectArray(0, env->FindClass("java/lang/String"), nullptr);
    const jobject folder =
        env->CallStaticObjectMethod(files, toPath, engine::java::toJava(env, home().string()), none);
    const engine::java::StaticMethod useHome("ru/quorvo/games/desktop/Device", "useHome",
                                             "(Ljava/nio/file/Path;)V");
    // The machine outlives the folders, so each new object has to hand over its own.
    env->CallStaticVoidMethod(useHome.type(), useHome.id(), folder);
    engine::java::callVoid("ru/quorvo/games/desktop/Links", "leaveDesktopAlone", "()V");
    engine::java::callVoid("ru/quorvo/games/desktop/Errands", "runAtOnce", "()V");
}

void JavaLayer::useProgram(const char* name, const std::string& script) const {
    const std::filesystem::path program = home() / name;
    // The stream is a temporary and closes at the end of this line. A script still open for
    // writing could not be run.
    std::ofstream(program) << "#!/bin/sh\n" << script << '\n';
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    // Replaces the whole search path, so programs of the system are no longer found by name. The
    // script itself can count only on what the shell has built in, such as "exit 3".
    setenv("PATH", home().c_str(), 1);
    JNIEnv* env = engine::java::environment();
    const jclass links = env->FindClass("ru/quorvo/games/desktop/Links");
    env->SetStaticBooleanField(links, env->GetStaticFieldID(links, "withoutDesktop", "Z"), JNI_FALSE);
}

void JavaLayer::runPostedCalls() const {
    engine::java::callVoid("ru/quorvo/games/android/tillbrook/FrameLoop", "runCalls", "()V");
}

void JavaLayer::setEntry(const char* className, const char* name, const char* signature,
                         void* function) const {
    JNIEnv* env = engine::java::environment();
    const JNINativeMethod entry{const_cast<char*>(name), const_cast<char*>(signature), function};
    // Binding a method again replaces its earlier function. It fails when the class has no native
    // method of that name and signature.
    if (env->RegisterNatives(env->FindClass(className), &entry, 1) != JNI_OK)
        throw std::runtime_error(std::string("no such entry: ") + name);
}

// Goes through the declared methods by reflection and builds each signature from the descriptors
// of its types. A method that takes two Strings and an int and returns a boolean gives
// "(Ljava/lang/String;Ljava/lang/String;I)Z".
std::vector<std::string> JavaLayer::connectEntries(const char* className) const {
    using engine::java::Object;
    static constexpr int kNativeModifier = 0x100;
    JNIEnv* env = engine::java::environment();
    const Object methods = Object(env, env->FindClass(className))
                               .callObject("getDeclaredMethods", "[Ljava/lang/reflect/Method;");
    const auto array = static_cast<jobjectArray>(methods.get());
    std::vector<std::string> missing;
    for (int i = 0; i < env->GetArrayLength(array); ++i) {
        const Object method(env, env->GetObjectArrayElement(array, i));
        // The modifiers are a set of bits, and methods without the native one have a body in Java
        // and need no entry.
        if (!(method.callInt("getModifiers") & kNativeModifier)) continue;
        const std::string name = method.callText("getName");
        const Object parameters = method.callObject("getParameterTypes", "[Ljava/lang/Class;");
        const auto types = static_cast<jobjectArray>(parameters.get());
        std::string signature = "(";
        for (int k = 0; k < env->GetArrayLength(types); ++k) {
            signature += Object(env, env->GetObjectArrayElement(types, k)).callText("descriptorString");
        }
        signature +=
            ")" + method.callObject("getReturnType", "Ljava/lang/Class;").callText("descriptorString");

        // For nativeShow of Cards this gives
        // "Java_ru_quorvo_games_android_tillbrook_Cards_nativeShow". It is JNI's short form, which
        // fits names that have no underscore of their own and are not overloaded.
        const std::string symbol = "Java_" + stringReplace(className, "/", "_") + "_" + name;
        // Searches what is already loaded into the process, so the entries must be linked into the
        // test with their symbols visible.
        if (void* const entry = dlsym(RTLD_DEFAULT, symbol.c_str())) {
            setEntry(className, name.c_str(), signature.c_str(), entry);
        } else {
            missing.push_back(name);
        }
    }
    return missing;
}
