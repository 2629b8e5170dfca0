#include "NQ/AMF/NQAmfTables.h"

#include "NQ/ErrorReport.h"

namespace NQ {

int NQAmfCpp::EncodeEnv::getStrIdx(const std::string& text) {
    if (text.empty()) return -1;
    const auto [entry, isNew] = indexes_.try_emplace(text, static_cast<int>(indexes_.size()));
    return isNew ? -1 : entry->second;
}

NQAmfCpp& NQAmfCpp::DecodeEnv::newMember(Members& members, const std::string& key) {
    if (const auto old = members.find(key); old != members.end()) replaced_.push_back(members.extract(old));
    return members.emplace_hint(members.end(), key, NQAmfCpp())->second;
}

// A few bytes of references can stand for any amount of memory, so what they copy has a limit.
bool NQAmfCpp::DecodeEnv::takeCopiedBytes(std::int64_t count) {
    copiedBytes_ += count;
    if (copiedBytes_ <= maxCopiedBytes) return true;
    reportError("References copy too much");
    return false;
}

bool NQAmfCpp::DecodeEnv::getStr(std::string& out, int index) {
    if (index < 0 || index >= std::ssize(strings_)) return false;
    const std::string& text = strings_[index];
    if (!takeCopiedBytes(std::ssize(text))) return false;
    out = text;
    return true;
}

bool NQAmfCpp::DecodeEnv::canCopy(const NQAmfCpp& value, int depth) {
    switch (value.type()) {
    case StringType:
        return takeCopiedBytes(std::ssize(*value.val().text));
    case ByteArrayType:
        return takeCopiedBytes(std::ssize(*value.val().bytes));
    case ArrayType:
        break;
    default:
        return true;
    }
    if (depth == maxDepth) {
        reportError("References nest arrays too deeply");
        return false;
    }
    const Val::Array& array = *value.val().array;
    for (const auto& [key, member] : array.members) {
        if (!takeCopiedBytes(sizeof(Members::value_type) + key.name.size()) || !canCopy(member, depth + 1)) {
            return false;
        }
    }
    for (const NQAmfCpp& element : array.elements) {
        if (!takeCopiedBytes(sizeof(NQAmfCpp)) || !canCopy(element, depth + 1)) return false;
    }
    return true;
}

bool NQAmfCpp::DecodeEnv::getObj(NQAmfCpp* target, int index) {
    if (index < 0 || index >= std::ssize(objects_)) return false;
    const NQAmfCpp* source = objects_[index];
    if (source == target) return true;
    if (!canCopy(*source, depth_)) return false;
    *target = *source;
    return true;
}

}
