#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <cstdint>
#include <map>
#include <optional>
#include <span>

namespace server {

using Value = NQ::NQAmfCpp;
using Members = Value::Members;
using Elements = Value::Elements;

// Counts by id.
using Goods = std::map<int, int>;

// The name of an id's member in a record.
inline std::string keyOf(int id) { return std::to_string(id); }

// None of what is no list.
std::span<const Value> elementsOf(const Value& list);
std::span<Value> elementsOf(Value& list);

// The counts of a record whose members are named by ids.
Goods goodsOf(const Value& counts);

// Stops at the bounds of 32 bits. Unlike +=, it also knows the large integers that AMF3 stores as doubles.
void increase(Value& number, std::int64_t amount);

// Nothing, unless the bytes are exactly one record or list.
std::optional<Value> decodeRecord(std::string_view bytes);

}
