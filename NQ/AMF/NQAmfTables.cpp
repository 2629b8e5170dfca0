/*
 * Keeps the tables that let encoded data refer back to earlier strings and values. When encoding,
 * getStrIdx looks a string up and enters it if it is new. When decoding, getStr and getObj find
 * earlier entries by index and charge their size to budgets shared by the whole decoding; false
 * means a bad index or a refused copy.
 */
#include "NQ/AMF/NQAmfTables.h"

#include "NQ/ErrorReport.h"

#include <algorithm>
#include <iterator>

namespace NQ {

int NQAmfCpp::EncodeEnv::getStrIdx(const std::string& text) {
    if (text.empty()) return -1;
    // Records repeat their keys in the same order, which saves most searches.
    if (!entries_.empty()) {
        // After a, b, a the entry of a names b as its successor, so the next b is found by one
        // comparison, without hashing.
        const int guess = entries_[last_].next;
        if (entries_[guess].text == text) return last_ = guess;
    }
    const int newIndex = static_cast<int>(entries_.size());
    const auto [found, isNew] = indexes_.try_emplace(text, newIndex);
    // The view stays valid because an unordered_map never moves its keys. The push must precede
    // the next line, which for the first string indexes this very entry.
    if (isNew) entries_.push_back({found->first, newIndex});
    entries_[last_].next = found->second;
    last_ = found->second;
    return isNew ? -1 : last_;
}

void NQAmfCpp::DecodeEnv::settle(Members& members) {
    std::vector<NQAmfCpp> replaced = members.settle();
    // objects_ holds bare payload pointers, so values that drop out must live on here.
    std::ranges::move(replaced, std::back_inserter(replaced_));
}

bool NQAmfCpp::DecodeEnv::takeMemory(std::size_t count) {
    const bool isFree = count <= freeMemory_;
    // Subtracting only after the comparison keeps the unsigned budget from wrapping round.
    if (isFree) freeMemory_ -= count;
    return isFree;
}

// A few bytes of references can stand for any amount of memory, so what they copy has a limit.
bool NQAmfCpp::DecodeEnv::takeCopiedBytes(std::size_t count) {
    copiedBytes_ += count;
    if (copiedBytes_ <= maxCopiedBytes && takeMemory(count)) return true;
    reportError("References copy too much");
    return false;
}

bool NQAmfCpp::DecodeEnv::getStr(std::string_view& out, int index) {
    if (index < 0 || index >= std::ssize(strings_)) return false;
    out = strings_[index];
    return takeCopiedBytes(out.size());
}

bool NQAmfCpp::DecodeEnv::canCopy(Type type, const Val& payload, int depth) {
    switch (type) {
    case StringType:
        return takeCopiedBytes(payload.text->size());
    case ByteArrayType:
        return takeCopiedBytes(payload.bytes->size());
    case ArrayType:
        break;
    default:
        return true;
    }
    // Starts from the arrays already open around the target, so a copy cannot exceed the limit by
    // being placed deep down.
    if (depth == maxDepth) {
        reportError("References nest arrays too deeply");
        return false;
    }
    const auto& [members, elements] = *payload.array;
    std::size_t bytes = sizeof(Val::Array) + members.size() * sizeof(Members::value_type) +
                        elements.size() * sizeof(NQAmfCpp);
    for (const auto& [key, member] : members) bytes += key.size();
    if (!takeCopiedBytes(bytes)) return false;
    for (const auto& [key, member] : members) {
        if (!canCopy(member.type_, member.val_, depth + 1)) return false;
    }
    return std::ranges::all_of(
        elements, [&](const NQAmfCpp& element) { return canCopy(element.type_, element.val_, depth + 1); });
}

bool NQAmfCpp::DecodeEnv::getObj(NQAmfCpp* target, int index) {
    if (index < 0 || index >= std::ssize(objects_)) return false;
    const auto& [type, payload] = objects_[index];
    // Checked before the target is touched, so a refusal leaves it as it was. setType must then
    // precede val, which copies according to the target's type.
    if (!canCopy(type, payload, depth_)) return false;
    target->setType(type);
    target->val(payload);
    return true;
}

}
