/*
 * Starts, harvests and speeds up production, in two kinds of objects. A factory has one queue,
 * where a product starts behind the one before it, and a list of finished recipes that have left
 * the queue but are not yet collected. Other objects have independent slots, each with one
 * product. Both kinds share the check of recipe and level at the start, and bringIn for storing,
 * counting and scoring the harvest. Recipe 0 stands for an empty slot.
 */
#include "Classes/GameData/ProductionRules.h"
#include "Classes/Tutorial/Lessons.h"
#include "server/commands/Handlers.h"
#include "server/commands/Scoring.h"

#include <algorithm>

// The client moves a factory's finished products out of its queue whenever it likes, and doesn't say so.
// Here they stay in the queue until a command shows that they have left it.
namespace server {

static bool isFactory(const FarmObject& object) { return object.is("manufacture"); }

static Goods yieldOf(const Value& recipe) {
    Goods goods;
    for (const Value& product : elementsOf(recipe.at("production").at("resources")))
        goods.emplace(product.at("id").intValue(), product.at("count").intValue());
    return goods;
}

static Product begin(const Command& command, const FarmObject& object, int recipeId, int time) {
    return {recipeId, time + object.timeFor(command.tables.recipe(recipeId))};
}

static int startInQueue(const Command& command, const std::vector<Product>& queue) {
    // An empty queue starts now; otherwise the end of the last product decides, through
    // startBehind.
    if (queue.empty()) return command.time;
    return startBehind(queue.back().readyAt, command.time, command.tables.setting("quickReloadPeriod"));
}

static void enqueue(Command& command, FarmObject factory, int slot, int recipeId, const Goods& costs) {
    std::vector<Product> queue = factory.queue();
    std::vector<int> finished = factory.finished();
    require(slot >= 1 && slot <= factory.slotsCount(), "no such slot");
    // The slot asked for tells how many products the client has moved out. With 3 in the queue and
    // slot 2 asked for, the two at the front must be ready and go to the finished list, and the
    // new one becomes the second.
    while (std::ssize(queue) >= slot) {
        require(command.hasCome(queue.front().readyAt), "the slot is taken");
        finished.push_back(queue.front().recipeId);
        queue.erase(queue.begin());
    }
    // Comes after the loop above, since the start depends on which product is now the last.
    queue.push_back(begin(command, factory, recipeId, startInQueue(command, queue)));

    command.farm.take(costs);
    // Queue and finished list are changed as local lists and written back together, so that a
    // product which left one is in the other.
    factory.setQueue(queue);
    factory.setFinished(finished);
}

static void start(Command& command, FarmObject object, int slot) {
    const int recipeId = command.number("recipeId");
    const Value& recipe = command.tables.recipe(recipeId);
    const Goods costs = goodsOf(recipe.at("costs"));
    // The recipe number comes from the command, so it must be one that this type of object lists.
    require(std::ranges::count(elementsOf(object.typeInfo("recipes")), recipeId, &Value::intValue) > 0,
            "that isn't made there");
    require(command.hasCome(object.record.at("buildingTime").intValue()), "not yet built");
    command.farm.requireLevelOf(recipe);

    if (isFactory(object)) {
        enqueue(command, object, slot, recipeId, costs);
    } else {
        require(object.product(slot).recipeId == 0, "the slot is taken");
        command.farm.take(costs);
        // The tutorial step can change the time in yards; factories take theirs from begin without
        // it.
        const int step = command.farm.record.at("tutorialStep").intValue();
        object.setProduct(slot,
                          {recipeId, command.time + lesson::secondsInYard(step, object.timeFor(recipe))});
        hideEggs(command, object, slot);
    }
    command.farm.count("RECIPE_START", recipeId);
}

static void bringIn(Command& command, Product product) {
    require(product.recipeId != 0, "nothing to harvest");
    require(command.hasCome(product.readyAt), "not yet ripe");
    const Value& recipe = command.tables.recipe(product.recipeId);
    const Goods goods = yieldOf(recipe);
    require(command.farm.hasRoomFor(goods), "the storage is full");

    command.farm.give(goods);
    for (const auto& [id, count] : goods) command.farm.count("RESOURCE_COLLECTED", id, count);
    scoreHarvest(command, recipe);
    command.farm.gainExp(recipe.at("harvestExp").intValue());
}

static void takeFromFactory(Command& command, FarmObject factory) {
    std::vector<Product> queue = factory.queue();
    std::vector<int> finished = factory.finished();
    Product oldest;
    // Finished products left the queue from its front, so they are older than what is still in it.
    if (!finished.empty()) {
        oldest.recipeId = finished.front();
        finished.erase(finished.begin());
    } else if (!queue.empty()) {
        oldest = queue.front();
        queue.erase(queue.begin());
    }

    // If both lists were empty, the recipe is still 0 and is refused here. The shortened lists are
    // written back after this, so a refusal for time or room leaves the factory as it was.
    bringIn(command, oldest);
    factory.setQueue(queue);
    factory.setFinished(finished);
    increase(factory.record["productionTime"], factory.timeFor(command.tables.recipe(oldest.recipeId)));
}

// A tree goes through its stages by itself. Everything else is empty after a harvest.
static Product nextStage(const Command& command, const FarmObject& object, int recipeId) {
    const auto stages = elementsOf(object.typeInfo("stages"));
    auto stage = std::ranges::find(stages, recipeId, &Value::intValue);
    // With stages 11, 12 and 13, a harvest of 12 leads to 13, while 13 or a recipe outside the
    // list leaves the slot empty. The next stage's time runs from the harvest, not from when the
    // last one was ripe.
    if (stage == stages.end() || ++stage == stages.end()) return {};
    return begin(command, object, stage->intValue(), command.time);
}

static void harvest(Command& command, FarmObject object, int slot) {
    if (isFactory(object)) return takeFromFactory(command, object);
    const Product ripe = object.product(slot);
    const Product next = nextStage(command, object, ripe.recipeId);
    bringIn(command, ripe);
    collectEggs(command, object, slot);
    object.setProduct(slot, next);
    hideEggs(command, object, slot);
}

// The first slot that is not ready yet. If they all are, it stops at the last one, and
// speedUpProduction then finds nothing to save.
static int slotAtWork(const FarmObject& factory, int time) {
    int slot = 1;
    while (slot < factory.slotsCount() && factory.product(slot).readyAt <= time) ++slot;
    return slot;
}

void startProduction(Command& command) { command.forEachObject(start); }

void harvestProduction(Command& command) { command.forEachObject(harvest); }

void speedUpProduction(Command& command) {
    FarmObject object = command.farm.object(command.number("objectId"));
    const int slot = isFactory(object) ? slotAtWork(object, command.time) : command.number("slot");
    const Product product = object.product(slot);
    const int saved = product.readyAt - command.time;
    require(saved > 0, "nothing is being made");

    const Value& recipe = command.tables.recipe(product.recipeId);
    // The price is that of the recipe, however little time is left.
    command.farm.pay({recipe.at("harvestPrice").intValue(), Currency::Brilliants});
    // In a factory the products behind move forward by the same time, as they wait for this one.
    // At time 70, ends of 100 and 160 become 70 and 130. In other objects the slots don't depend
    // on each other, so one moves.
    const int lastMoved = isFactory(object) ? static_cast<int>(object.queue().size()) : slot;
    for (int moved = slot; moved <= lastMoved; ++moved)
        increase(object.record["production"][keyOf(moved)]["hTime"], -saved);
}

void buyArtikulManufactureSlot(Command& command) {
    FarmObject factory = command.farm.object(command.number("objectId"));
    require(factory.is("manufacture"), "not a factory");
    // Prices are listed by the number of the extra slot: with 2 slots by default and 3 now, the
    // next is extra slot 2.
    const int ordinal = factory.slotsCount() - factory.typeInfo("slotsDefault").intValue() + 1;
    const auto prices = elementsOf(factory.typeInfo("slotsPrice"));
    const auto price =
        std::ranges::find(prices, ordinal, [](const Value& entry) { return entry.at("count").intValue(); });
    require(price != prices.end(), "no further slot is for sale");

    command.farm.pay(moneyOf(*price, "price"));
    factory.addSlot();
}

}
