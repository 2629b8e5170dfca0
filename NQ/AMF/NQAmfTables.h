#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <forward_list>
#include <limits>
#include <unordered_map>

namespace NQ {

// The strings that an encoding has written, each under the index that later uses refer to.
class NQAmfCpp::EncodeEnv {
public:
    // Enters a new string and returns -1 for it. The empty string is never entered.
    int getStrIdx(const std::string& text);

private:
    struct Entry {
        std::string_view text;
        int next; // the string that was written after this one the last time
    };

    std::unordered_map<std::string, int> indexes_;
    std::vector<Entry> entries_;
    int last_ = 0;
};

// What a decoding has read and references may repeat.
class NQAmfCpp::DecodeEnv {
public:
    static constexpr int maxDepth = 256;
    static constexpr std::size_t maxCopiedBytes = 64 << 20;

    DecodeEnv() = default;
    // Decoding fails where the values would take much more memory than this.
    explicit DecodeEnv(std::size_t mostMemory) : freeMemory_(mostMemory) {}

    bool getStr(std::string_view& out, int index);
    void putStr(const std::string& text) { putStrInPlace(copiedStrings_.emplace_front(text)); }
    // Makes no copy: for a text that lies in the bytes that are decoded.
    void putStrInPlace(std::string_view text) { strings_.push_back(text); }

    // Makes the target a copy of an earlier value as far as that is decoded.
    bool getObj(NQAmfCpp* target, int index);
    void putObj(const NQAmfCpp* value) { objects_.push_back({value->type_, value->val_}); }

private:
    friend class NQAmfCpp;

    // A value by its payload, which stays where it is when the value moves.
    struct Entry {
        Type type;
        Val payload;
    };

    void settle(Members& members);
    bool takeMemory(std::size_t count);
    bool takeCopiedBytes(std::size_t count);
    bool canCopy(Type type, const Val& payload, int depth);

    std::vector<std::string_view> strings_;
    std::forward_list<std::string> copiedStrings_;
    std::vector<Entry> objects_;
    std::vector<NQAmfCpp> replaced_; // by members of the same key; references may still lead to them
    std::size_t copiedBytes_ = 0;
    std::size_t freeMemory_ = std::numeric_limits<std::size_t>::max();
    int depth_ = 0;           // of the arrays being decoded
    int pendingElements_ = 0; // announced by these arrays and still to come
};

}
