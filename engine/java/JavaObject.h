#pragma once

#include "engine/java/JavaBridge.h"

namespace engine::java {

// An object of the Java layer, or null, for the thread that has it. Methods are found by their name and the
// types of the arguments. On null, without the method or after an exception they give 0, "" or null.
class Object {
public:
    // Takes the local reference over, and deletes it when it goes.
    Object(JNIEnv* env, jobject reference) : env_(env), reference_(reference) {}
    // For a reference that stays its caller's.
    static Object view(JNIEnv* env, jobject reference) { return {env, env->NewLocalRef(reference)}; }
    // Made with the constructor that takes nothing. The class may be null.
    static Object create(JNIEnv* env, jclass type);
    ~Object();
    Object(Object&& other) noexcept;
    Object& operator=(Object&&) = delete;

    explicit operator bool() const { return reference_ != nullptr; }
    jobject get() const { return reference_; }

    void callVoid(const char* method, Arguments arguments = {}) const;
    bool callBool(const char* method, Arguments arguments = {}) const;
    int callInt(const char* method, Arguments arguments = {}) const;
    long long callLong(const char* method, Arguments arguments = {}) const;
    std::string callText(const char* method, Arguments arguments = {}) const;
    // The type of the result as the method declares it: "Ljava/lang/Object;".
    Object callObject(const char* method, const char* resultType, Arguments arguments = {}) const;

    void setField(const char* name, const std::string& text) const;
    void setField(const char* name, bool truth) const;

    Object getClass() const;
    // The text of a Java string.
    std::string text() const { return toText(env_, static_cast<jstring>(reference_)); }
    // The elements of a Java list, as the function reads them. Only one of them is held at a time.
    template <class Read>
    auto readList(Read read) const {
        std::vector<decltype(read(*this))> elements;
        for (int i = 0, count = callInt("size"); i < count; ++i) {
            elements.push_back(read(callObject("get", "Ljava/lang/Object;", {i})));
        }
        return elements;
    }

private:
    template <class Result>
    using Caller = Result (JNIEnv::*)(jobject, jmethodID, const jvalue*);
    template <class Result>
    Result call(Caller<Result> caller, const char* method, const char* resultType, Arguments arguments) const;
    jmethodID findMethod(const char* name, const std::string& type) const;
    jfieldID findField(const char* name, const char* type) const;

    JNIEnv* env_;
    jobject reference_;
};

}
