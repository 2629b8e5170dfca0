/*
 * Keeps two tables of made-up farmers and turns an entry into a stored farm when it is wanted:
 * when the world is filled, at an invitation or at a first visit. These three ways check hasFarm()
 * and then go through settle(), which builds the farm and runs the neighbours' chores on it once.
 * A name is written into the record at settling, so renaming the tables has to come before. From
 * then on tendNeighboursFarm() keeps the farm alive with visits at random intervals.
 */
#include "server/farms/Neighbours.h"

#include "server/farms/FarmPlan.h"
#include "server/rules/Calendar.h"
#include "server/rules/Collections.h"
#include "server/rules/Market.h"
#include "server/rules/Train.h"
#include "server/services/Accounts.h"
#include "server/storage/Transaction.h"

#include <algorithm>

namespace server {

// This is kNeighbourCount + 1, and the two must change together: settleNeighbours() goes by this
// uid, rivals() by the count.
static constexpr int kFirstNewcomerUid = 13;
// Read in the table as the value of isSociable; the rows without it are sociable by default.
static constexpr bool kReserved = false;

// The first is everybody's friend: "superFriendSettings" names her.
static Neighbour neighbours[] = {
    {1, "Granny Tilly", 38, "homestead"},
    {2, "Mabel", 5, "cottage"},
    {3, "Oscar", 8, "cornfields"},
    {4, "Poppy", 10, "flower-garden"},
    {5, "Barnaby", 13, "dairy-farm"},
    {6, "Hazel", 16, "market-garden"},
    {7, "Fergus", 18, "sheep-walk", kReserved},
    {8, "Clover", 21, "orchard"},
    {9, "Wilbur", 24, "workshops"},
    {10, "Juniper", 27, "fir-wood"},
    {11, "Otto", 31, "ranch", kReserved},
    {12, "Rosalind", 35, "park"},
    {13, "Tobias", 6, "clearing"},
    {14, "Marigold", 7, "apple-corner"},
    {15, "Ned", 5, "cottage", kReserved},
};

// They are known from the leagues alone, and are in no social network.
static Neighbour distantFarmers[] = {
    {101, "Agnes", 7, "apple-corner"},   {102, "Basil", 8, "cornfields"},
    {103, "Cora", 9, "flower-garden"},   {104, "Dexter", 9, "flower-garden"},
    {105, "Edith", 10, "flower-garden"}, {106, "Felix", 11, "dairy-farm"},
    {107, "Greta", 12, "dairy-farm"},    {108, "Hugo", 12, "dairy-farm"},
    {109, "Iris", 13, "dairy-farm"},     {110, "Jasper", 14, "market-garden"},
    {111, "Kitty", 15, "market-garden"}, {112, "Linus", 16, "market-garden"},
    {113, "Maud", 18, "sheep-walk"},     {114, "Nigel", 18, "sheep-walk"},
    {115, "Olive", 19, "orchard"},       {116, "Percy", 20, "orchard"},
    {117, "Quincy", 21, "orchard"},      {118, "Ruby", 22, "workshops"},
    {119, "Silas", 23, "workshops"},     {120, "Thea", 24, "workshops"},
    {121, "Ulric", 25, "fir-wood"},      {122, "Vera", 26, "fir-wood"},
    {123, "Walter", 27, "fir-wood"},     {124, "Xenia", 28, "ranch"},
    {125, "Yorick", 29, "ranch"},        {126, "Zelda", 30, "ranch"},
    {127, "Amos", 31, "ranch"},          {128, "Birdie", 32, "park"},
    {129, "Cyril", 33, "park"},          {130, "Dora", 35, "park"},
    {131, "Elmer", 36, "homestead"},     {132, "Flora", 38, "homestead"},
};

// Looks among the near neighbours alone, so null also tells that a uid belongs to a distant farmer
// or a player.
static const Neighbour* findNeighbour(int uid) {
    const auto found = std::ranges::find(neighbours, uid, &Neighbour::uid);
    return found == std::end(neighbours) ? nullptr : found;
}

// Linking and neighbourWithPublicId() both build the id here; with another form, accounts linked
// earlier would no longer be found.
static std::string publicIdOf(const Neighbour& neighbour) { return "neighbour-" + keyOf(neighbour.uid); }

// Expects that the uid has no farm yet; the callers see to that.
static void settle(Transaction& transaction, const Neighbour& neighbour) {
    const FarmPlan plan = FarmPlan::builtIn(neighbour.plan);
    Farm& farm = transaction.addFarm(neighbour.uid,
                                     plan.buildAtLevel(transaction.tables, transaction.now, neighbour.level));
    farm.record["name"] = neighbour.name;
    if (findNeighbour(neighbour.uid)) {
        for (const char* network : {"fb", "tw", "zr", "qv"})
            link(transaction, farm, Account::madeUp(network, publicIdOf(neighbour)));
    }
    // The chores run here at once, so that whoever asked for the farm already finds it tended,
    // with its requests open and its next visit noted.
    tendNeighboursFarm(transaction, farm);
    keepTimetable(transaction, farm);
    stockNeighboursMarket(transaction, farm);
    tendNeighboursRequests(transaction, farm);
}

void renameNeighbours(const std::vector<std::string>& names) {
    if (names.empty()) return;
    // Names repeat when there are fewer of them than farmers. With 10 names, uid 13 gets names[3],
    // and so does uid 103, while uid 10 gets names[0].
    for (Neighbour& neighbour : neighbours) neighbour.name = names[neighbour.uid % names.size()];
    for (Neighbour& farmer : distantFarmers) farmer.name = names[farmer.uid % names.size()];
}

void settleNeighbours(World& world) {
    Transaction transaction(world);
    for (const Neighbour& neighbour : neighbours) {
        // Farms already in the world are skipped, so a further call adds just those that are
        // missing.
        if (neighbour.uid < kFirstNewcomerUid && !transaction.hasFarm(neighbour.uid))
            settle(transaction, neighbour);
    }
    transaction.commit();
}

Farm& settledNeighbour(Transaction& transaction, int uid) {
    const Neighbour* const neighbour = findNeighbour(uid);
    if (neighbour && !transaction.hasFarm(uid)) settle(transaction, *neighbour);
    return transaction.farm(uid);
}

std::vector<Neighbour> rivals() {
    // Taken by position and not by uid, so the newcomers must stay at the end of the table. The
    // result is a copy of 12 + 32 entries, which a later renaming doesn't reach.
    std::vector<Neighbour> all(neighbours, neighbours + kNeighbourCount);
    all.insert(all.end(), std::begin(distantFarmers), std::end(distantFarmers));
    return all;
}

Farm& visitedFarm(Transaction& transaction, int uid) {
    const auto farmer = std::ranges::find(distantFarmers, uid, &Neighbour::uid);
    // A newcomer without a farm isn't settled here, since his uid is not among the distant
    // farmers.
    if (farmer != std::end(distantFarmers) && !transaction.hasFarm(uid)) settle(transaction, *farmer);
    return transaction.farm(uid);
}

bool isSociableNeighbour(int uid) {
    const Neighbour* const neighbour = findNeighbour(uid);
    return neighbour && neighbour->isSociable;
}

int neighbourWithPublicId(const std::string& id) {
    const auto found = std::ranges::find(neighbours, id, publicIdOf);
    return found == std::end(neighbours) ? 0 : found->uid;
}

// So that a visitor has something to do.
static void letFirstTreeAskForWater(Farm& farm) {
    for (FarmObject& tree : farm.objects()) {
        if (!tree.is("tree")) continue;
        tree.setProduct(1, {});
        tree.record["helpMe"] = 1;
        tree.record.unset("helped");
        // One thirsty tree is enough, and a farm without trees stays as it is.
        return;
    }
}

void tendNeighboursFarm(Transaction& transaction, Farm& farm) {
    if (farm.uid() >= kFirstPlayerUid) return;
    const int now = transaction.now;
    if (farm.notes().at("nextVisit").intValue() <= now) {
        farm.record["login_time"] = now;
        // A sociable neighbour comes again after 1 to 4 hours, the others, distant farmers
        // included, after 8 to 32. A roll of 5400 seconds makes 12 hours for them.
        const int rarity = isSociableNeighbour(farm.uid()) ? 1 : 8;
        farm.notes()["nextVisit"] = now + rarity * transaction.chance.between(kHour, 4 * kHour);
        letFirstTreeAskForWater(farm);
        for (FarmObject& bed : farm.objects()) {
            if (!bed.is("bed")) continue;
            const Product crop = bed.product(1);
            // An empty bed stays empty, and a crop still growing is left alone. A ripe one starts
            // again with the same recipe, its time counted from now.
            if (crop.recipeId != 0 && crop.readyAt < now)
                bed.setProduct(1,
                               {crop.recipeId, now + bed.timeFor(transaction.tables.recipe(crop.recipeId))});
        }
    }
    // Asked for on each call, visit or not, because doChores() forgets the old time before the
    // chores run.
    farm.wakeAt(farm.notes().at("nextVisit").intValue());
}

}
