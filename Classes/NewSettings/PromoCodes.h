#pragma once

#include "Classes/FarmWindow/ListWindow.h"

#include <map>
#include <string>

namespace NQ {
class NQAmfCpp;
}

// What a promo code is good for.
struct TPromoCode {
    std::string title;
    std::string description;
    std::string url;
};

// Lists the promo codes that the player has got.
class PromoCodes : public ListWindow {
public:
    static void show();
    void initialization();

    // Puts a code that has arrived among those that the device keeps.
    static void keep(const NQ::NQAmfCpp& code);
    static void forgetAll();
    // For each reached level whose code he lacks: he may have been gone when the level was celebrated.
    static void askForMissing();

    // The button's tag is the level of the offer.
    void onPlayClick(Node* button);
    // Asks for a code for the offer of that level. The open list stays as it is.
    void createPromoCode(int level);
    void createPromoCodeCallback(const NQ::NQAmfCpp&) {}

    // For buttons that a platform may add.
    void onReport();
    void onForums() {}
    void onUpdates() {}
    void onAbout() {}

private:
    // From that far below the top of the list. Gives where the next begins.
    float addRow(const NQ::NQAmfCpp& code, float y);

    std::map<int, TPromoCode> offers_; // by their level
};
