#pragma once

#include "server/Value.h"

#include <nlohmann/json_fwd.hpp>

namespace server {

// Members stay in the order in which they were written.
using Json = nlohmann::ordered_json;

Value toValue(const Json& json);
// What has no elements becomes an object.
Json toJson(const Value& value);

}
