#include "engine/java/JavaBridge.h"

#include "engine/java/Perform.h"
#include "engine/log/Log.h"

namespace engine::java {

static JavaVM* machine = nullptr;

void setVirtualMachine(JavaVM* vm) { machine = vm; }
JavaVM* virtualMachine() { return machine; }

// Ends with its thread, which then leaves the virtual machine.
struct Attachment {
    JavaVM* vm = nullptr;
    ~Attachment() {
        if (vm) vm->DetachCurrentThread();
    }
};

JNIEnv* attachThread(JavaVM* vm) {
    void* env = nullptr;
    if (vm->AttachCurrentThread(&env, nullptr) != JNI_OK) return nullptr;
    static thread_local Attachment attachment;
    attachment.vm = vm;
    return static_cast<JNIEnv*>(env);
}

JNIEnv* environment() {
    if (!machine) return nullptr;
    void* env = nullptr;
    if (machine->GetEnv(&env, JNI_VERSION_1_4) == JNI_OK) return static_cast<JNIEnv*>(env);
    return attachThread(machine);
}

// The virtual machine converts texts itself: its shortcut for native code is no real UTF-8.
std::string toText(JNIEnv* env, jstring text) {
    if (!text) return {};
    const jclass type = env->GetObjectClass(text);
    const jmethodID getBytes = env->GetMethodID(type, "getBytes", "(Ljava/lang/String;)[B");
    const jstring encoding = env->NewStringUTF("UTF-8");
    const auto bytes = static_cast<jbyteArray>(env->CallObjectMethod(text, getBytes, encoding));

    std::string result(static_cast<std::size_t>(env->GetArrayLength(bytes)), '\0');
    env->GetByteArrayRegion(bytes, 0, static_cast<jsize>(result.size()),
                            reinterpret_cast<jbyte*>(result.data()));
    for (const jobject used :
         {static_cast<jobject>(type), static_cast<jobject>(encoding), static_cast<jobject>(bytes)})
        env->DeleteLocalRef(used);
    return result;
}

jstring toJava(JNIEnv* env, const std::string& text) {
    const auto size = static_cast<jsize>(text.size());
    const jclass type = env->FindClass("java/lang/String");
    const jmethodID fromBytes = env->GetMethodID(type, "<init>", "([BLjava/lang/String;)V");
    const jstring encoding = env->NewStringUTF("UTF-8");
    const jbyteArray bytes = env->NewByteArray(size);
    env->SetByteArrayRegion(bytes, 0, size, reinterpret_cast<const jbyte*>(text.data()));

    const auto result = static_cast<jstring>(env->NewObject(type, fromBytes, bytes, encoding));
    for (const jobject used :
         {static_cast<jobject>(type), static_cast<jobject>(encoding), static_cast<jobject>(bytes)})
        env->DeleteLocalRef(used);
    return result;
}

static jobject toJava(JNIEnv* env, const std::vector<std::string>& texts) {
    const jclass type = env->FindClass("java/util/ArrayList");
    const jobject list = env->NewObject(type, env->GetMethodID(type, "<init>", "()V"));
    const jmethodID add = env->GetMethodID(type, "add", "(Ljava/lang/Object;)Z");
    for (const std::string& text : texts) {
        const jstring element = toJava(env, text);
        env->CallBooleanMethod(list, add, element);
        env->DeleteLocalRef(element);
    }
    env->DeleteLocalRef(type);
    return list;
}

jvalue Argument::value(JNIEnv* env) const {
    jvalue value = value_;
    if (text_) value.l = toJava(env, *text_);
    if (texts_) value.l = toJava(env, *texts_);
    return value;
}

std::string signature(Arguments arguments, const char* resultType) {
    std::string text = "(";
    for (const Argument& argument : arguments) text += argument.type();
    return text + ")" + resultType;
}

void noteMissing(JNIEnv* env, const std::string& what) {
    env->ExceptionClear();
    log::warn("java", "missing: " + what);
}

StaticMethod::StaticMethod(const char* className, const char* name, const char* signature)
    : env_(environment()) {
    if (!env_) return;
    type_ = env_->FindClass(className);
    if (type_) method_ = env_->GetStaticMethodID(type_, name, signature);
    if (!method_) noteMissing(env_, std::string(className) + "." + name + signature);
}

StaticMethod::~StaticMethod() {
    if (type_) env_->DeleteLocalRef(type_);
}

bool StaticMethod::callVoid(Arguments arguments) const {
    return method_ && perform(env_, arguments, [this](const jvalue* values) {
               env_->CallStaticVoidMethodA(type_, method_, values);
               return true;
           });
}

std::optional<int> StaticMethod::callInt(Arguments arguments) const {
    if (!method_) return std::nullopt;
    return perform(env_, arguments, [this](const jvalue* values) -> int {
        return env_->CallStaticIntMethodA(type_, method_, values);
    });
}

std::optional<bool> StaticMethod::callBool(Arguments arguments) const {
    if (!method_) return std::nullopt;
    return perform(env_, arguments, [this](const jvalue* values) {
        return env_->CallStaticBooleanMethodA(type_, method_, values) == JNI_TRUE;
    });
}

std::optional<std::string> StaticMethod::callText(Arguments arguments) const {
    if (!method_) return std::nullopt;
    return perform(env_, arguments, [this](const jvalue* values) {
        const jobject text = env_->CallStaticObjectMethodA(type_, method_, values);
        return env_->ExceptionCheck() ? std::string() : toText(env_, static_cast<jstring>(text));
    });
}

jobject StaticMethod::callObject(Arguments arguments) const {
    if (!method_) return nullptr;
    const auto call = [this](const jvalue* values) {
        return env_->CallStaticObjectMethodA(type_, method_, values);
    };
    return perform(env_, arguments, call).value_or(nullptr);
}

}
