/*
 * Gives one caller at a time the world, as a single SQLite transaction. farm() reads a record,
 * checks it and keeps it open; callers change it through the reference, and commit() writes back
 * what differs. Without commit() the destructor rolls everything back. A thread must not begin a
 * second Transaction while it has one, as the mutex can't be locked twice.
 */
#include "server/storage/Transaction.h"

#include "server/rules/Refusal.h"

#include <zlib.h>

namespace server {

static constexpr std::size_t kChecksumLength = 4;

// The highest byte comes first, whatever the machine's byte order.
static std::string checksumOf(std::string_view bytes) {
    const uLong sum = crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
    return {static_cast<char>(sum >> 24), static_cast<char>(sum >> 16), static_cast<char>(sum >> 8),
            static_cast<char>(sum)};
}

// A record is kept behind its checksum, as SQLite notices only damage to its own structures.
static std::string seal(const Value& record) {
    const std::string bytes = record.serializeAmf();
    return checksumOf(bytes) + bytes;
}

static bool isIntact(std::string_view sealed) {
    return sealed.size() > kChecksumLength && sealed.starts_with(checksumOf(sealed.substr(kChecksumLength)));
}

// lock_ is declared first, so the clock is read under the lock, and the rollback comes before the
// unlocking.
Transaction::Transaction(World& world)
    : lock_(world.mutex_), tables(world.tables_), database(world.database_), chance(world.chance_),
      now(world.clock_.now()), clock_(world.clock_) {
    database.run("BEGIN IMMEDIATE");
}

void Transaction::verifyFarms() const {
    for (const Database::Row& row : database.run("SELECT record FROM farms")) {
        if (!isIntact(row.text(0))) database.failAsDamaged();
    }
}

bool Transaction::hasFarm(int uid) const {
    return !database.run("SELECT 1 FROM farms WHERE uid = ?", {uid}).empty();
}

Farm& Transaction::farm(int uid) {
    // A farm is opened once, so that all callers change the same object.
    if (const auto open = farms_.find(uid); open != farms_.end()) return open->second.farm;
    const auto rows = database.run("SELECT record FROM farms WHERE uid = ?", {uid});
    require(!rows.empty(), "no such farm");
    const std::string& sealed = rows[0].text(0);
    std::optional<Value> record =
        isIntact(sealed) ? decodeRecord(sealed.substr(kChecksumLength)) : std::nullopt;
    if (!record) database.failAsDamaged();
    return farms_.emplace(uid, OpenFarm{{std::move(*record), tables, now}, sealed}).first->second.farm;
}

Farm& Transaction::addFarm(int uid, Value record) {
    record["uid"] = uid;
    record["registerTime"] = now;
    // A uid that is already taken breaks the primary key and throws.
    database.run("INSERT INTO farms VALUES (?, 0, ?)", {uid, seal(record)});
    return farm(uid);
}

Transaction::EventsByFarm Transaction::commit() {
    EventsByFarm events;
    for (auto& [uid, open] : farms_) {
        const std::string bytes = seal(open.farm.record);
        // due_at is written only together with a changed record.
        if (bytes != open.saved)
            database.run("UPDATE farms SET record = ?, due_at = ? WHERE uid = ?",
                         {bytes, open.farm.dueAt(), uid});
        if (!open.farm.events.empty()) events[uid] = std::move(open.farm.events);
    }
    // Goes into the same COMMIT as the farms, and events are returned only after it has succeeded.
    clock_.save();
    database.run("COMMIT");
    return events;
}

}
