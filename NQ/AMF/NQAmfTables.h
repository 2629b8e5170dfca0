#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <unordered_map>

namespace NQ {

// The strings that an encoding has written, each under the index that later uses refer to.
class NQAmfCpp::EncodeEnv {
public:
    // Enters a new string and returns -1 for it. The empty string is never entered.
    int getStrIdx(const std::string& text);

private:
    std::unordered_map<std::string, int> indexes_;
};

// What a decoding has read and references may repeat. Decoded values stay in place while it is used.
class NQAmfCpp::DecodeEnv {
public:
    static constexpr int maxDepth = 256;
    static constexpr std::int64_t maxCopiedBytes = 64 << 20;

    bool getStr(std::string& out, int index);
    void putStr(const std::string& text) { strings_.push_back(text); }

    // Makes the target a copy of an earlier value as far as that is decoded.
    bool getObj(NQAmfCpp* target, int index);
    void putObj(NQAmfCpp* value) { objects_.push_back(value); }

private:
    friend class NQAmfCpp;

    // A member whose key came before is set aside, as references may still lead to it.
    NQAmfCpp& newMember(Members& members, const std::string& key);
    bool takeCopiedBytes(std::int64_t count);
    bool canCopy(const NQAmfCpp& value, int depth);

    std::vector<std::string> strings_;
    std::vector<NQAmfCpp*> objects_;
    std::vector<Members::node_type> replaced_;
    std::int64_t copiedBytes_ = 0;
    int depth_ = 0;           // of the arrays being decoded
    int pendingElements_ = 0; // announced by these arrays and still to come
};

}
