/*
 * Gives native code a Java virtual machine made of plain function tables. The constructor stores
 * the answers and hands one JavaVM to both bridges; its GetEnv gives an environment whose
 * functions look methods up, note their calls and return the answers. References are addresses of
 * texts and method ids are addresses of found methods. All of this lives in static variables
 * shared by the whole program, so a second instance would replace the answers of the first, and
 * the destructor empties them for the next one.
 */
#include "tests/support/FakeJava.h"

#include "SocialSDK/KSSJavaBridge.h"
#include "engine/java/JavaBridge.h"

#include <cmath>
#include <cstring>
#include <deque>
#include <set>
#include <sstream>
#include <utility>

using Answer = FakeJava::Answer;

namespace {

// The answer points into the map of answers and is null for a method that is known only because
// its class is recorded.
struct Method {
    std::string name;
    std::string signature;
    const Answer* answer;
    bool isRecorded;
};

}

// Classes, strings and byte arrays are texts, and an id of a static method is a Method.
static std::deque<Method> foundMethods;
static std::set<std::string> recordedClasses;
static std::vector<std::string> calls;
static std::map<std::string, Answer> answers;
// A deque, because references are addresses of its elements and adding at the end doesn't move
// them. Nothing is removed before the FakeJava dies.
static std::deque<std::string> texts;

template <class Reference>
static Reference newText(const std::string& text) {
    return reinterpret_cast<Reference>(&texts.emplace_back(text));
}

static std::string& textOf(jobject reference) { return *reinterpret_cast<std::string*>(reference); }

// Walks through the parameter types of the signature and takes one argument for each. With
// "(Ljava/lang/String;Z)V" it starts at 1, behind the bracket, prints the text for 'L', jumps to
// the ';' at 18 and goes on with the 'Z' at 19.
static std::string describe(const Method& method, const jvalue* argument) {
    std::ostringstream text;
    text << method.name << '(';
    const std::string& types = method.signature;
    for (std::size_t i = 1; types[i] != ')'; ++i, ++argument) {
        if (i > 1) text << ", ";
        if (types[i] == 'I') text << argument->i;
        if (types[i] == 'J') text << argument->j;
        // Rounded to two decimals, so that the noted call doesn't depend on float noise: 0.333
        // becomes 33 / 100.0, which prints as 0.33.
        if (types[i] == 'F') text << std::lround(argument->f * 100) / 100.0;
        if (types[i] == 'Z') text << (argument->z ? "true" : "false");
        if (types[i] == 'L') {
            text << textOf(argument->l);
            i = types.find(';', i);
        }
    }
    return text.str() + ')';
}

// Null without an answer.
static const Answer* call(jmethodID id, const jvalue* arguments) {
    const Method& method = *reinterpret_cast<Method*>(id);
    if (method.isRecorded) calls.push_back(describe(method, arguments));
    return method.answer;
}

// The key joins class, name and signature as in the map given to the constructor. Null means that
// the method is missing; a recorded class has whatever method is asked for. Each successful search
// adds a new Method, also for one found before.
static jmethodID findStaticMethod(JNIEnv*, jclass type, const char* name, const char* signature) {
    const std::string key = textOf(type) + "." + name + signature;
    const Method method{name, signature, answers.contains(key) ? &answers.at(key) : nullptr,
                        recordedClasses.contains(textOf(type))};
    if (!method.answer && !method.isRecorded) return nullptr;
    return reinterpret_cast<jmethodID>(&foundMethods.emplace_back(method));
}

static JNINativeInterface_ nativeFunctions() {
    // Functions that aren't set below stay null, so native code that needs a further one can't run
    // until it is added here.
    JNINativeInterface_ f{};
    f.FindClass = [](JNIEnv*, const char* name) { return newText<jclass>(name); };
    f.GetStaticMethodID = findStaticMethod;
    f.CallStaticIntMethodA = [](JNIEnv*, jclass, jmethodID method, const jvalue* arguments) -> jint {
        const Answer* const answer = call(method, arguments);
        // An answer of another type than the method returns makes std::get throw.
        return answer ? std::get<int>(*answer) : 0;
    };
    f.CallStaticBooleanMethodA = [](JNIEnv*, jclass, jmethodID method, const jvalue* arguments) -> jboolean {
        const Answer* const answer = call(method, arguments);
        // std::get_if takes a null answer and gives null for it, so a method without an answer
        // gets to the last line and returns false.
        if (const auto* const function = std::get_if<FakeJava::Function>(answer))
            return (*function)(arguments ? arguments[0].i : 0);
        return answer && std::get<bool>(*answer);
    };
    f.CallStaticVoidMethodA = [](JNIEnv*, jclass, jmethodID method, const jvalue* arguments) {
        if (const Answer* const answer = call(method, arguments))
            std::get<FakeJava::Function> (*answer)(arguments[0].i);
    };
    f.CallStaticObjectMethodA = [](JNIEnv*, jclass, jmethodID method, const jvalue* arguments) {
        const Answer* const answer = call(method, arguments);
        return answer ? newText<jobject>(std::get<std::string>(*answer)) : nullptr;
    };
    f.ExceptionCheck = [](JNIEnv*) -> jboolean { return JNI_FALSE; };
    f.ExceptionClear = [](JNIEnv*) {};
    f.PushLocalFrame = [](JNIEnv*, jint) -> jint { return JNI_OK; };
    // Frames do nothing, as texts outlive them, and the kept reference stays valid as it is.
    f.PopLocalFrame = [](JNIEnv*, jobject kept) { return kept; };
    f.DeleteLocalRef = [](JNIEnv*, jobject) {};

    // What turning a string into UTF-8 takes: its only method gives its bytes.
    f.NewStringUTF = [](JNIEnv*, const char* text) { return newText<jstring>(text); };
    f.GetObjectClass = [](JNIEnv*, jobject) { return newText<jclass>("java/lang/String"); };
    // A null id will do, because the calls of object methods below don't look at it.
    f.GetMethodID = [](JNIEnv*, jclass, const char*, const char*) -> jmethodID { return nullptr; };
    f.CallObjectMethodV = [](JNIEnv*, jobject text, jmethodID, va_list) { return text; };
    f.GetArrayLength = [](JNIEnv*, jarray bytes) { return static_cast<jsize>(textOf(bytes).size()); };
    f.GetByteArrayRegion = [](JNIEnv*, jbyteArray bytes, jsize start, jsize length, jbyte* out) {
        std::memcpy(out, textOf(bytes).data() + start, static_cast<std::size_t>(length));
    };

    // A string is the bytes that it is made of. Lists can be passed, but nobody reads them.
    f.NewByteArray = [](JNIEnv*, jsize) { return newText<jbyteArray>(""); };
    // Replaces the whole text and ignores the start, so the bytes have to come in one piece. The
    // array's length is that of this piece, not the one asked for in NewByteArray.
    f.SetByteArrayRegion = [](JNIEnv*, jbyteArray bytes, jsize, jsize length, const jbyte* source) {
        textOf(bytes).assign(source, source + length);
    };
    // A new string is its first argument, the byte array itself, since both are texts. Other
    // objects are empty texts.
    f.NewObjectV = [](JNIEnv*, jclass type, jmethodID, va_list arguments) {
        return textOf(type) == "java/lang/String" ? va_arg(arguments, jobject) : newText<jobject>("");
    };
    f.CallBooleanMethodV = [](JNIEnv*, jobject, jmethodID, va_list) -> jboolean { return JNI_TRUE; };
    return f;
}

static jint getEnvironment(JavaVM*, void** environment, jint) {
    static const JNINativeInterface_ functions = nativeFunctions();
    static JNIEnv fake{&functions};
    *environment = &fake;
    return JNI_OK;
}

FakeJava::FakeJava(std::map<std::string, Answer> methods) {
    static const JNIInvokeInterface_ functions = [] {
        JNIInvokeInterface_ f{};
        f.GetEnv = getEnvironment;
        return f;
    }();
    // Static like its table, so the pointer given to the bridges stays the same for each FakeJava.
    static JavaVM machine{&functions};
    answers = std::move(methods);
    engine::java::setVirtualMachine(&machine);
    kssocial::KSSJavaBridge::setJavaVM(&machine);
}

// The result is built in the caller's place. No temporary dies here, which would unset the machine
// again.
FakeJava FakeJava::speaking(const std::string& language) {
    std::map<std::string, Answer> methods;
    methods[kDeviceLanguage] = language;
    return FakeJava(std::move(methods));
}

// Takes the machine away from the bridges before the data goes. References and method ids given
// out until now must not be used any more.
FakeJava::~FakeJava() {
    engine::java::setVirtualMachine(nullptr);
    kssocial::KSSJavaBridge::setJavaVM(nullptr);
    answers.clear();
    foundMethods.clear();
    recordedClasses.clear();
    calls.clear();
    texts.clear();
}

void FakeJava::record(const std::string& className) { recordedClasses.insert(className); }

std::vector<std::string> FakeJava::takeCalls() { return std::exchange(calls, {}); }
