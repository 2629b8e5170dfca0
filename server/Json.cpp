/*
 * Converts between nlohmann's JSON and the server's Value, both ways by recursion. Value has one
 * array type for lists and keyed members, so toValue fills it from either, and toJson must choose
 * between the two by whether there are elements.
 */
#include "server/Json.h"

#include <nlohmann/json.hpp>

#include <cmath>

namespace server {

Value toValue(const Json& json) {
    if (json.is_string()) return json.get<std::string>();
    if (json.is_boolean()) return json.get<bool>();
    // Comes before is_number, which holds for floats as well.
    if (json.is_number_float()) return json.get<double>();
    if (json.is_number()) return json.get<std::int64_t>();
    if (json.is_null()) return Value::NullType;
    Value value = Value::ArrayType;
    for (const auto& member : json.items())
        (json.is_array() ? value.add() : value[member.key()]) = toValue(member.value());
    return value;
}

Json toJson(const Value& value) {
    switch (value.type()) {
    case Value::FalseType:
    case Value::TrueType:
        return value.intValue() != 0;
    case Value::IntegerType:
    case Value::DoubleType:
        // Whole doubles are written as integers, 3.0 as 3; only those with a fraction stay
        // doubles.
        return std::trunc(value.doubleValue()) == value.doubleValue() ? Json(value.longValue())
                                                                      : Json(value.doubleValue());
    case Value::StringType:
        return value.toStr();
    case Value::ArrayType:
        break;
    default:
        return nullptr;
    }
    Json json = elementsOf(value).empty() ? Json::object() : Json::array();
    for (const Value& element : elementsOf(value)) json.push_back(toJson(element));
    if (json.is_object()) {
        for (const auto& [key, member] : value) json[key] = toJson(member);
    }
    return json;
}

}
