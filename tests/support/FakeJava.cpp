#include "tests/support/FakeJava.h"

#include "engine/java/JavaBridge.h"

#include <cstring>
#include <deque>

// Classes, strings and byte arrays are texts, and an id of a static method is its answer.
using Answer = FakeJava::Answer;
static std::map<std::string, Answer> answers;
static std::deque<std::string> texts;

template <class Reference>
static Reference newText(const std::string& text) {
    return reinterpret_cast<Reference>(&texts.emplace_back(text));
}

static const std::string& textOf(jobject reference) { return *reinterpret_cast<std::string*>(reference); }

template <class Value>
static const Value& answerOf(jmethodID method) {
    return std::get<Value>(*reinterpret_cast<Answer*>(method));
}

static JNINativeInterface_ nativeFunctions() {
    JNINativeInterface_ f{};
    f.FindClass = [](JNIEnv*, const char* name) { return newText<jclass>(name); };
    f.GetStaticMethodID = [](JNIEnv*, jclass type, const char* name, const char* signature) {
        const auto found = answers.find(textOf(type) + "." + name + signature);
        return found == answers.end() ? nullptr : reinterpret_cast<jmethodID>(&found->second);
    };
    f.CallStaticIntMethodA = [](JNIEnv*, jclass, jmethodID method, const jvalue*) -> jint {
        return answerOf<int>(method);
    };
    f.CallStaticBooleanMethodA = [](JNIEnv*, jclass, jmethodID method, const jvalue* arguments) -> jboolean {
        const auto* const function = std::get_if<FakeJava::Function>(reinterpret_cast<Answer*>(method));
        return function ? (*function)(arguments[0].i) : answerOf<bool>(method);
    };
    f.CallStaticVoidMethodA = [](JNIEnv*, jclass, jmethodID method, const jvalue* arguments) {
        answerOf<FakeJava::Function>(method)(arguments[0].i);
    };
    f.CallStaticObjectMethodA = [](JNIEnv*, jclass, jmethodID method, const jvalue*) {
        return newText<jobject>(answerOf<std::string>(method));
    };
    f.ExceptionCheck = [](JNIEnv*) -> jboolean { return JNI_FALSE; };
    f.ExceptionClear = [](JNIEnv*) {};
    f.PushLocalFrame = [](JNIEnv*, jint) -> jint { return JNI_OK; };
    f.PopLocalFrame = [](JNIEnv*, jobject kept) { return kept; };
    f.DeleteLocalRef = [](JNIEnv*, jobject) {};

    // What turning a string into UTF-8 takes: its only method gives its bytes.
    f.NewStringUTF = [](JNIEnv*, const char* text) { return newText<jstring>(text); };
    f.GetObjectClass = [](JNIEnv*, jobject) { return newText<jclass>("java/lang/String"); };
    f.GetMethodID = [](JNIEnv*, jclass, const char*, const char*) -> jmethodID { return nullptr; };
    f.CallObjectMethodV = [](JNIEnv*, jobject text, jmethodID, va_list) { return text; };
    f.GetArrayLength = [](JNIEnv*, jarray bytes) { return static_cast<jsize>(textOf(bytes).size()); };
    f.GetByteArrayRegion = [](JNIEnv*, jbyteArray bytes, jsize start, jsize length, jbyte* out) {
        std::memcpy(out, textOf(bytes).data() + start, static_cast<std::size_t>(length));
    };

    // Texts and lists can be passed, but nobody reads them.
    f.NewByteArray = [](JNIEnv*, jsize) { return newText<jbyteArray>(""); };
    f.SetByteArrayRegion = [](JNIEnv*, jbyteArray, jsize, jsize, const jbyte*) {};
    f.NewObjectV = [](JNIEnv*, jclass, jmethodID, va_list) { return newText<jobject>(""); };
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
    static JavaVM machine{&functions};
    answers = std::move(methods);
    engine::java::setVirtualMachine(&machine);
}

FakeJava FakeJava::speaking(const std::string& language) {
    std::map<std::string, Answer> methods;
    methods[kDeviceLanguage] = language;
    return FakeJava(std::move(methods));
}

FakeJava::~FakeJava() {
    engine::java::setVirtualMachine(nullptr);
    answers.clear();
    texts.clear();
}
