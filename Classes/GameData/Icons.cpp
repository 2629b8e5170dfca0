/*
 * Finds picture names and builds the short texts that show prices and stocks. An item's picture
 * takes two steps: its record names an icon id, and DataHolder turns that id into the image of a
 * client resource. Currency pictures are fixed names chosen by whether the amount is gold.
 */
#include "Classes/GameData/Icons.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameLogic/Money.h"
#include "EngineExtensions/HtmlLabel/Markup.h"

std::string resourceIcon(int resourceId) {
    const DataHolder& data = *DataHolder::instance();
    // getResourceById gives an undefined record rather than null for an unknown id, so its result
    // can be read without a check.
    return data.getGraphicNameById(data.getResourceById(resourceId)->at("icon").toStr());
}

std::string recipeIcon(int recipeId) {
    return DataHolder::instance()->getGraphicNameById(
        RecipeData::instance()->getRecipeForId(recipeId)->getIcon());
}

std::string artikulIcon(int artikulId) {
    const DataHolder& data = *DataHolder::instance();
    // Tests the table itself instead of calling getArtikulById, which would file a report while it
    // isn't loaded.
    return data.artikuls
               ? data.getGraphicNameById(data.artikuls->at(std::to_string(artikulId)).at("icon").toStr())
               : "";
}

std::string currencyIcon(const Money& amount) { return amount.isGold() ? "gold_coin.png" : "brill.png"; }

std::string largeCurrencyIcon(const Money& amount) {
    return amount.isGold() ? "large_coin.png" : "large_brill.png";
}

std::string priceText(const Money& price) {
    return price.getCountStr() + " " + inlinePicture(currencyIcon(price));
}

std::string stockText(int stock, int needed) {
    const std::string count = std::to_string(stock);
    // Only the stock is coloured, not the needed number. A stock equal to the need is enough: 5 of
    // 5 stays plain.
    return (stock < needed ? inRed(count) : count) + "/" + std::to_string(needed);
}
