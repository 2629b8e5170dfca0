#pragma once

#include <map>
#include <string>
#include <variant>

// While it lives, it is the virtual machine that native code calls. Its static methods are the answers
// given here, by "ru/quorvo/Thing.method()I"; all others are missing.
class FakeJava {
public:
    using Answer = std::variant<int, bool, std::string>;

    explicit FakeJava(std::map<std::string, Answer> methods);
    ~FakeJava();
    FakeJava(const FakeJava&) = delete;
    FakeJava& operator=(const FakeJava&) = delete;
};
