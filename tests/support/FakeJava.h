#pragma once

#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

// The method that tells the device's language.
inline const std::string kDeviceLanguage =
    "ru/quorvo/games/android/tillbrook/EngineServices.deviceLanguage()Ljava/lang/String;";

// While it lives, it is the virtual machine that native code calls. Its static methods are the answers
// given here, by "ru/quorvo/Thing.method()I"; all others are missing. A function is called with a method's
// number, and gives its truth value.
class FakeJava {
public:
    using Function = std::function<bool(int)>;
    using Answer = std::variant<int, bool, std::string, Function>;

    explicit FakeJava(std::map<std::string, Answer> methods);
    // Tells the device's language and nothing else.
    static FakeJava speaking(const std::string& language);
    ~FakeJava();
    FakeJava(const FakeJava&) = delete;
    FakeJava& operator=(const FakeJava&) = delete;

    // From now on that class has every static method, and their calls are noted. Those without an answer
    // give 0, false or null.
    void record(const std::string& className);
    // The calls since the last time: "playEffect(Moo.ogg, false)".
    std::vector<std::string> takeCalls();
};
