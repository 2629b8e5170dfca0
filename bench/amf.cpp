// Encodes and decodes a full player record as AMF3, and the same data as MessagePack for comparison.

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/Strap.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <limits>

using NQ::NQAmfCpp;

static NQAmfCpp placedObject(int id) {
    NQAmfCpp object;
    object["id"] = id;
    object["artikulId"] = 100 + id % 300;
    object["x"] = id % 60;
    object["y"] = id / 60;
    object["flags"] = id % 2;
    object["productionTime"] = 3600;
    object["produced"]["1"] = 17;
    for (int slot = 1; slot <= 8; ++slot) {
        NQAmfCpp& production = object["production"][std::to_string(slot)];
        production["hTime"] = 1450000000 + id * slot;
        production["recipeId"] = id % 200;
        production["rainGrowEffectLeft"] = -1;
    }
    return object;
}

static NQAmfCpp friendOfPlayer(int uid) {
    NQAmfCpp record;
    record["uid"] = 1000000 + uid;
    record["level"] = uid % 90;
    record["exp"] = uid * 12345;
    record["name"] = "The green farm of player " + std::to_string(uid);
    record["socialid"]["fb"] = "10000" + std::to_string(7654321 * static_cast<long>(uid));
    record["login_time"] = 1450000000 + uid;
    record["weather"] = uid / 7.0;
    return record;
}

static NQAmfCpp playerRecord() {
    NQAmfCpp record;
    for (int id = 1; id <= 2000; ++id) record["objects"].add(placedObject(id));
    for (int id = 1; id <= 500; ++id) record["resources"][std::to_string(id)] = id * 3;
    for (int uid = 1; uid <= 300; ++uid) record["friends"].add(friendOfPlayer(uid));
    return record;
}

static nlohmann::json toJson(const NQAmfCpp& value) {
    switch (value.type()) {
    case NQAmfCpp::IntegerType:
        return value.longValue();
    case NQAmfCpp::DoubleType:
        return value.doubleValue();
    case NQAmfCpp::StringType:
        return value.toStr();
    default:
        break;
    }
    nlohmann::json json;
    for (const auto& [key, member] : value) json[key] = toJson(member);
    for (const NQAmfCpp& element : value.val().array->elements) json.push_back(toJson(element));
    return json;
}

static NQAmfCpp decoded(const std::string& amf) {
    NQAmfCpp value;
    value.decode(amf.data(), static_cast<int>(amf.size()));
    return value;
}

// Milliseconds of the fastest run, with the time to free what it made. Other runs may have shared the
// machine.
template <typename Work>
static double fastest(Work work) {
    double best = std::numeric_limits<double>::max();
    for (int run = 0; run < 100; ++run) {
        const auto start = std::chrono::steady_clock::now();
        {
            [[maybe_unused]] const auto result = work();
        }
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        best = std::min(best, time.count());
    }
    return best;
}

// One after the other, not in turns: the allocator puts off work, which the other one would then pay for.
template <typename Amf, typename MessagePack>
static void compare(const char* name, Amf amf, MessagePack messagePack) {
    const double amfTime = fastest(amf);
    const double messagePackTime = fastest(messagePack);
    std::printf("%s, ms %10.2f %12.2f  %.1f times as fast\n", name, amfTime, messagePackTime,
                messagePackTime / amfTime);
}

int main() {
    // Both are as the game gets them: decoded from what was received.
    const std::string amf = playerRecord().serializeAmf();
    const NQAmfCpp record = decoded(amf);
    std::vector<std::uint8_t> messagePack = nlohmann::json::to_msgpack(toJson(record));
    const nlohmann::json json = nlohmann::json::from_msgpack(messagePack);

    std::printf("                   AMF3  MessagePack\n");
    std::printf("size, bytes  %10zu %12zu\n", amf.size(), messagePack.size());
    compare(
        "decoding", [&] { return decoded(amf); }, [&] { return nlohmann::json::from_msgpack(messagePack); });
    const auto encode = [&] {
        NQ::Strap out;
        record.encode(out);
        return out.size();
    };
    // Into memory that is there already, as the buffer above doesn't move its bytes either.
    const auto encodeMessagePack = [&] {
        messagePack.clear();
        nlohmann::json::to_msgpack(json, messagePack);
        return messagePack.size();
    };
    compare("encoding", encode, encodeMessagePack);
}
