#include "engine/java/JavaObject.h"

#include "engine/java/Perform.h"

#include <utility>

namespace engine::java {

Object Object::create(JNIEnv* env, jclass type) {
    if (!type) return {env, nullptr};
    const jmethodID constructor = env->GetMethodID(type, "<init>", "()V");
    if (!constructor) {
        noteMissing(env, "a plain constructor");
        return {env, nullptr};
    }
    const auto construct = [&](const jvalue* values) { return env->NewObjectA(type, constructor, values); };
    return {env, perform(env, {}, construct).value_or(nullptr)};
}

Object::Object(Object&& other) noexcept
    : env_(other.env_), reference_(std::exchange(other.reference_, nullptr)) {}

Object::~Object() {
    if (reference_) env_->DeleteLocalRef(reference_);
}

Object Object::getClass() const { return {env_, reference_ ? env_->GetObjectClass(reference_) : nullptr}; }

jmethodID Object::findMethod(const char* name, const std::string& type) const {
    if (!reference_) return nullptr;
    const jmethodID method = env_->GetMethodID(static_cast<jclass>(getClass().get()), name, type.c_str());
    if (!method) noteMissing(env_, name + type);
    return method;
}

jfieldID Object::findField(const char* name, const char* type) const {
    if (!reference_) return nullptr;
    const jfieldID field = env_->GetFieldID(static_cast<jclass>(getClass().get()), name, type);
    if (!field) noteMissing(env_, name);
    return field;
}

template <class Result>
Result Object::call(Caller<Result> caller, const char* method, const char* resultType,
                    Arguments arguments) const {
    const jmethodID id = findMethod(method, signature(arguments, resultType));
    if (!id) return {};
    const auto invoke = [&](const jvalue* values) { return (env_->*caller)(reference_, id, values); };
    return perform(env_, arguments, invoke).value_or(Result{});
}

void Object::callVoid(const char* method, Arguments arguments) const {
    const jmethodID id = findMethod(method, signature(arguments, "V"));
    if (!id) return;
    perform(env_, arguments, [&](const jvalue* values) {
        env_->CallVoidMethodA(reference_, id, values);
        return true;
    });
}

bool Object::callBool(const char* method, Arguments arguments) const {
    return call(&JNIEnv::CallBooleanMethodA, method, "Z", arguments) == JNI_TRUE;
}

int Object::callInt(const char* method, Arguments arguments) const {
    return call(&JNIEnv::CallIntMethodA, method, "I", arguments);
}

long long Object::callLong(const char* method, Arguments arguments) const {
    return call(&JNIEnv::CallLongMethodA, method, "J", arguments);
}

std::string Object::callText(const char* method, Arguments arguments) const {
    return callObject(method, kTextType, arguments).text();
}

Object Object::callObject(const char* method, const char* resultType, Arguments arguments) const {
    return {env_, call(&JNIEnv::CallObjectMethodA, method, resultType, arguments)};
}

void Object::setField(const char* name, const std::string& text) const {
    if (const jfieldID field = findField(name, kTextType)) {
        env_->SetObjectField(reference_, field, Object(env_, toJava(env_, text)).get());
    }
}

void Object::setField(const char* name, bool truth) const {
    if (const jfieldID field = findField(name, "Z")) env_->SetBooleanField(reference_, field, truth);
}

}
