/*
 * Opens the database and its clock, and commits any redating together with the corrected clock, so
 * that an interrupted one starts afresh next time.
 */
#include "server/storage/World.h"

#include "server/storage/Transaction.h"

namespace server {

World::World(const std::filesystem::path& databaseFile, const std::filesystem::path& package,
             Clock machineClock, Chance chance)
    : tables_(package), database_(databaseFile), clock_(std::move(machineClock), database_), chance_(chance) {
    if (!clock_.redating()) return;
    Transaction transaction(*this);
    clock_.redating()->apply(transaction);
    transaction.commit();
}

}
