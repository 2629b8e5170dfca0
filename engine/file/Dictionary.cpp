/*
 * Looks members up by key and converts them on reading. The typed getters all go through get and
 * test the kind with a dynamic cast, so a missing key and a member of another kind end alike.
 */
#include "engine/file/Dictionary.h"

#include "engine/text/Numbers.h"

#include <cstdlib>

namespace engine {

Object* Dictionary::get(const std::string& key) const {
    const auto found = members_.find(key);
    return found == members_.end() ? nullptr : found->second.get();
}

Dictionary* Dictionary::dictionary(const std::string& key) const {
    return dynamic_cast<Dictionary*>(get(key));
}

Array<>* Dictionary::array(const std::string& key) const { return dynamic_cast<Array<>*>(get(key)); }

std::string Dictionary::text(const std::string& key) const {
    const auto* const string = dynamic_cast<const String*>(get(key));
    return string ? string->value : std::string();
}

int Dictionary::integer(const std::string& key) const {
    // strtol stops at the first character it can't use: "12.7" gives 12 and "abc" gives 0.
    return static_cast<int>(std::strtol(text(key).c_str(), nullptr, 10));
}

float Dictionary::number(const std::string& key) const {
    const std::string digits = text(key);
    std::string_view rest = digits;
    return readNumber(rest).value_or(0);
}

}
