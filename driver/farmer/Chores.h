#pragma once

// What the farmer does. Each chore begins with a free view of the farm, does one thing if one is due, and
// says whether it was. It may leave a window open.
namespace driver::farmer {

class Hands;

// Husbandry.cpp
bool harvestBeds(Hands& hands);
bool sowBeds(Hands& hands);
bool collectFromYard(Hands& hands);
bool feedAnimals(Hands& hands);
bool collectFromFactory(Hands& hands);
bool produce(Hands& hands);
bool tendTree(Hands& hands);

// Trade.cpp
bool takePay(Hands& hands);
bool fillOrder(Hands& hands);
bool dismissOrder(Hands& hands);
bool answerGuest(Hands& hands);
bool emptyTill(Hands& hands);
bool sellSurplus(Hands& hands);

// Railway.cpp
bool loadTrain(Hands& hands);

// Improvements.cpp
bool buyBuilding(Hands& hands);
bool buyAnimal(Hands& hands);
bool buyPlant(Hands& hands);
bool makeRoom(Hands& hands);
bool upgradeHouse(Hands& hands);
bool addStar(Hands& hands);
bool openMine(Hands& hands);
bool repairStation(Hands& hands);
bool lengthenQueue(Hands& hands);
bool enlargeStorage(Hands& hands);
bool buyLand(Hands& hands);
bool clearGround(Hands& hands);

// Friends.cpp
bool makeFriend(Hands& hands);
bool makeWish(Hands& hands);
bool takeWish(Hands& hands);
bool grantWish(Hands& hands);

// Games.cpp
bool playInMine(Hands& hands);
bool collectFinds(Hands& hands);
bool playThimbles(Hands& hands);

// Presents.cpp
bool takeDailyBonus(Hands& hands);
bool openChest(Hands& hands);
bool takeAwards(Hands& hands);

}
