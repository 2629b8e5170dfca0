#pragma once

#include <jni.h>

#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

// The way from the render thread into the application's Java layer.
namespace engine::java {

void setVirtualMachine(JavaVM* vm);
JavaVM* virtualMachine();
// The calling thread's environment, attached on first use; null without a virtual machine.
JNIEnv* environment();

// UTF-8 on our side, the virtual machine's own form on the other; also beyond the basic plane.
std::string toText(JNIEnv* env, jstring text);
jstring toJava(JNIEnv* env, const std::string& text);

// What a static method is called with.
class Argument {
public:
    Argument(int value) { value_.i = value; }
    Argument(bool value) { value_.z = value; }
    Argument(float value) { value_.f = value; }
    Argument(double value) { value_.d = value; }
    Argument(const std::string& value) : text_(value) {}
    Argument(const char* value) : text_(value) {}
    Argument(const std::vector<std::string>& value) : texts_(value) {}

    // A text or a list of texts becomes a local reference.
    jvalue value(JNIEnv* env) const;

private:
    jvalue value_{};
    std::optional<std::string> text_;
    std::optional<std::vector<std::string>> texts_;
};
using Arguments = std::initializer_list<Argument>;

// A static method of the Java layer; releases its class when it goes.
class StaticMethod {
public:
    // Looks up "ru/quorvo/Thing", "method", "(I)V". A missing one is false, leaves no exception and goes
    // to the log.
    StaticMethod(const char* className, const char* name, const char* signature);
    ~StaticMethod();
    StaticMethod(const StaticMethod&) = delete;
    StaticMethod& operator=(const StaticMethod&) = delete;

    explicit operator bool() const { return method_ != nullptr; }
    JNIEnv* env() const { return env_; }
    jclass type() const { return type_; }
    jmethodID id() const { return method_; }

    // Without the method, or after an exception in it, these give nothing.
    bool callVoid(Arguments arguments) const;
    std::optional<int> callInt(Arguments arguments) const;
    std::optional<bool> callBool(Arguments arguments) const;
    std::optional<std::string> callText(Arguments arguments) const;

private:
    JNIEnv* env_ = nullptr;
    jclass type_ = nullptr;
    jmethodID method_ = nullptr;
};

// Looks a method up and calls it.
template <class... Values>
bool callVoid(const char* className, const char* name, const char* signature, const Values&... values) {
    return StaticMethod(className, name, signature).callVoid({Argument(values)...});
}
template <class... Values>
std::optional<int> callInt(const char* className, const char* name, const char* signature,
                           const Values&... values) {
    return StaticMethod(className, name, signature).callInt({Argument(values)...});
}
template <class... Values>
std::optional<bool> callBool(const char* className, const char* name, const char* signature,
                             const Values&... values) {
    return StaticMethod(className, name, signature).callBool({Argument(values)...});
}
template <class... Values>
std::optional<std::string> callText(const char* className, const char* name, const char* signature,
                                    const Values&... values) {
    return StaticMethod(className, name, signature).callText({Argument(values)...});
}

}
