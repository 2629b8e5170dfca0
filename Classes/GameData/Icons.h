#pragma once

#include <string>

class Money;

// The name of its picture in the group "Icons". Empty when there is none.
std::string resourceIcon(int resourceId);
std::string recipeIcon(int recipeId);
// The same for an item of the catalogue, in the group "ShopIcons".
std::string artikulIcon(int artikulId);
// The name of the coin or the brilliant in the group "Interface".
std::string currencyIcon(const Money& amount);
std::string largeCurrencyIcon(const Money& amount);

// For a label: the amount, a blank and its currency's picture.
std::string priceText(const Money& price);
// For a label: "3/5", with the stock in red while it falls short.
std::string stockText(int stock, int needed);
