#pragma once

#include <jni.h>

#include <initializer_list>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

// The way from the render thread into the application's Java layer.
namespace engine::java {

void setVirtualMachine(JavaVM* vm);
JavaVM* virtualMachine();
// The calling thread's environment, attached on first use; null without a virtual machine.
JNIEnv* environment();
// Makes a thread known to the virtual machine until it ends; null if that fails.
JNIEnv* attachThread(JavaVM* vm);

// UTF-8 on our side, the virtual machine's own form on the other; also beyond the basic plane.
std::string toText(JNIEnv* env, jstring text);
jstring toJava(JNIEnv* env, const std::string& text);

// Ends the exception of a failed look-up, and writes to the log what was looked for.
void noteMissing(JNIEnv* env, const std::string& what);

inline constexpr const char* kTextType = "Ljava/lang/String;";

// What a method is called with.
class Argument {
public:
    Argument(int value) : type_("I") { value_.i = value; }
    template <class Enum>
        requires std::is_enum_v<Enum>
    Argument(Enum value) : Argument(static_cast<int>(value)) {}
    Argument(long long value) : type_("J") { value_.j = value; }
    Argument(bool value) : type_("Z") { value_.z = value; }
    Argument(float value) : type_("F") { value_.f = value; }
    Argument(double value) : type_("D") { value_.d = value; }
    Argument(const std::string& value) : type_(kTextType), text_(value) {}
    Argument(const char* value) : Argument(std::string(value)) {}
    Argument(const std::vector<std::string>& value) : type_("Ljava/util/List;"), texts_(value) {}
    Argument(jobject value, const char* declaredType) : type_(declaredType) { value_.l = value; }

    // As a signature names it.
    const char* type() const { return type_; }
    // A text or a list of texts becomes a local reference.
    jvalue value(JNIEnv* env) const;

private:
    const char* type_;
    jvalue value_{};
    std::optional<std::string> text_;
    std::optional<std::vector<std::string>> texts_;
};
using Arguments = std::initializer_list<Argument>;

// The signature of a method that takes these: "(ILjava/lang/String;)V" for the result type "V".
std::string signature(Arguments arguments, const char* resultType);

// A static method of the Java layer; releases its class when it goes.
class StaticMethod {
public:
    // Looks up "ru/quorvo/Thing", "method", "(I)V". A missing one is false, leaves no exception and goes
    // to the log.
    StaticMethod(const char* className, const char* name, const char* signature);
    // One that is looked up already, or all null. Takes the reference to the class over.
    StaticMethod(JNIEnv* env, jclass type, jmethodID method) : env_(env), type_(type), method_(method) {}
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
    // A local reference for the caller to delete, or null.
    jobject callObject(Arguments arguments) const;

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
