/*
 * Converts JSON text into an NQAmfCpp tree: the parser's callback drops what is nested too deep,
 * then each array or object is rebuilt recursively.
 */
#include "NQ/NQGSCpp/NQGSCpp.h"

#include <nlohmann/json.hpp>

using nlohmann::json;
using NQ::NQAmfCpp;

// Values are converted, copied and freed by recursion. What lies deeper is left out.
static constexpr int kDeepestLevel = 64;

NQAmfCpp NQGSCpp::createAmfFromJson(const std::string& text) {
    const auto isShallow = [](int depth, json::parse_event_t, json&) { return depth <= kDeepestLevel; };
    // With false as its last argument, parse() answers bad text with a discarded value, which
    // passes every test below and ends as undefined.
    return createAmfFromJsonValue(json::parse(text, isShallow, false));
}

NQAmfCpp NQGSCpp::createAmfFromJsonValue(const json& value) {
    if (value.is_boolean()) return value.get<bool>();
    // Must precede is_number(), which also holds for floats and would cut 1.5 to 1.
    if (value.is_number_float()) return value.get<double>();
    if (value.is_number()) return value.get<std::int64_t>();
    if (value.is_string()) return value.get<std::string>();
    if (!value.is_structured()) return {};

    NQAmfCpp array = NQAmfCpp::ArrayType;
    for (auto member = value.begin(); member != value.end(); ++member) {
        (value.is_object() ? array[member.key()] : array.add()) = createAmfFromJsonValue(*member);
    }
    return array;
}
