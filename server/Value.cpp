/*
 * Bridges AMF values and plain C++ types. The spans look into the list's own elements, so they
 * last only while those stay in place.
 */
#include "server/Value.h"

#include "Classes/GameData/ById.h"

#include <algorithm>
#include <climits>

namespace server {

std::span<const Value> elementsOf(const Value& list) {
    return list.isArray() ? list.val().array->elements : std::span<const Value>();
}

std::span<Value> elementsOf(Value& list) {
    return list.isArray() ? list.val().array->elements : std::span<Value>();
}

Goods goodsOf(const Value& counts) {
    Goods goods;
    forEachById(counts, [&](int id, const Value& count) { goods[id] = count.intValue(); });
    return goods;
}

void increase(Value& number, std::int64_t amount) {
    // The sum is made in 64 bits and clamped before it is stored: INT_MAX plus 1 stays INT_MAX.
    number = std::clamp<std::int64_t>(number.intValue() + amount, INT_MIN, INT_MAX);
}

std::optional<Value> decodeRecord(std::string_view bytes) {
    Value value;
    const int length = static_cast<int>(bytes.size());
    // A valid value with bytes left over after it fails as well.
    if (value.decode(bytes.data(), length) != length || !value.isArray()) return std::nullopt;
    return value;
}

}
