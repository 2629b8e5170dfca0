#pragma once

#include <jni.h>

#include <optional>
#include <string>

// The way from the render thread into the application's Java layer.
namespace engine::java {

void setVirtualMachine(JavaVM* vm);
JavaVM* virtualMachine();
// The calling thread's environment, attached on first use; null without a virtual machine.
JNIEnv* environment();

// A static method that exists; releases its class when it goes.
class StaticMethod {
public:
    // Looks up "ru/quorvo/Thing", "method", "(I)V". A missing one is false and leaves no exception.
    StaticMethod(const char* className, const char* name, const char* signature);
    ~StaticMethod();
    StaticMethod(const StaticMethod&) = delete;
    StaticMethod& operator=(const StaticMethod&) = delete;

    explicit operator bool() const { return method_ != nullptr; }
    JNIEnv* env() const { return env_; }
    jclass type() const { return type_; }
    jmethodID id() const { return method_; }

private:
    JNIEnv* env_ = nullptr;
    jclass type_ = nullptr;
    jmethodID method_ = nullptr;
};

// Calls for the common shapes; arguments may be int, bool, float, double, std::string and const char*.
// Without the method, or after an exception in it, they give nothing.
template <class... Arguments>
bool callVoid(const char* className, const char* name, const char* signature, const Arguments&... arguments);
template <class... Arguments>
std::optional<int> callInt(const char* className, const char* name, const char* signature,
                           const Arguments&... arguments);
template <class... Arguments>
std::optional<bool> callBool(const char* className, const char* name, const char* signature,
                             const Arguments&... arguments);
template <class... Arguments>
std::optional<std::string> callText(const char* className, const char* name, const char* signature,
                                    const Arguments&... arguments);

// UTF-8 on our side, the virtual machine's own form on the other; also beyond the basic plane.
std::string toText(JNIEnv* env, jstring text);
jstring toJava(JNIEnv* env, const std::string& text);

}
