#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

class MapObjectDataBase;
class Recipe;
struct ShopDataItem;

// What the farmer sees when he looks over his farm.
namespace driver::farmer {

using Goods = std::map<int, int>; // counts by resource id
using Record = std::shared_ptr<MapObjectDataBase>;

// The objects of a kind such as "bed", "yard", "manufacture" or "tree", or of a use such as "silo" or
// "wild".
std::vector<Record> objectsOfKind(const std::string& kind);
// The first; null for none.
Record objectOfKind(const std::string& kind);

const Recipe& recipeOf(int recipeId);
int productOf(const Recipe& recipe);
int yieldOf(const Recipe& recipe);
// The object's recipes that the player's level allows.
std::vector<const Recipe*> recipesOf(const MapObjectDataBase& object);
// By which something on this farm makes the good; null for none.
const Recipe* recipeFor(int resourceId);
// So many of his beds, trees, animals or factories can work by it at the same time.
int workersFor(const Recipe& recipe);

int stockOf(int resourceId);
// What grows, is being made or waits to be collected.
Goods goodsUnderWay();
// He has them, and is left with seed of each crop.
bool canSpare(const Goods& goods);

// Beside the coins that he has.
bool isTrifle(int price);
// It makes goods, with nobody's help.
bool isOfUse(const ShopDataItem& item);
// What he may buy more of and has a use for, first what he has none of, and the cheaper first.
std::vector<const ShopDataItem*> shoppingList();

// How much "silo" or "barn" hold.
int capacityOf(const std::string& storage);
int roomIn(const std::string& storage);
// Once all that is under way is in; it may be negative.
int roomToComeIn(const std::string& storage);

}
