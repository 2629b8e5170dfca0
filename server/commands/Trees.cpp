/*
 * Lets a withered tree bear again with a friend's help. The owner asks for it, a visitor waters
 * the tree, and the owner's thanks start the new product. The tree's record carries the state
 * between these commands in "helpMe", "helped" and "helpUsed".
 */
#include "Classes/GameData/ProductionRules.h"
#include "server/commands/Handlers.h"
#include "server/commands/Scoring.h"
#include "server/rules/TreeHelp.h"

namespace server {

void helpMeWithTree(Command& command) {
    const FarmObject tree = command.farm.object(command.number("objectId"));
    require(isWithered(tree), "not a withered tree");
    require(tree.record.at("helpMe").intValue() == 0, "asked already");
    tree.record["helpMe"] = 1;
    callEverybodysFriend(command.farm, command.time);
}

void helpFriendWithTree(Command& command) {
    Farm& owner = command.otherFarm("userId");
    const FarmObject tree = owner.object(command.number("objectId"));
    // The level that counts here is the owner's, not the helper's.
    require(owner.level() >= command.tables.setting("helpFriendTreeLevel"), "the owner's level is too low");
    require(isAskingForWater(tree), "it doesn't ask for water");

    waterTree(owner, tree, command.farm);
    scoreDeed(command, "ratingValueFriendTreeDone");
    command.farm.gainExp(command.tables.setting("helpFriendTreeExp"));
    command.reply["data"]["status"] = 1;
}

void helpMeWithTreeThankYou(Command& command) {
    FarmObject tree = command.farm.object(command.number("objectId"));
    const auto stages = elementsOf(tree.typeInfo("stages"));
    require(isWithered(tree) && tree.record.isSet("helped"), "nobody has watered it");
    require(tree.record.at("helpUsed").intValue() == 0, "thanked already");
    require(std::ssize(stages) >= kWateredStage, "it has no stage to bear again");

    // Stages count from 1 and the list from 0; the length was checked above, so the element
    // exists.
    const int recipeId = stages[kWateredStage - 1].intValue();
    // The time runs from the thanks, not from the watering.
    tree.setProduct(1, {recipeId, command.time + tree.timeFor(command.tables.recipe(recipeId))});
    tree.record["helpUsed"] = 1;
}

}
