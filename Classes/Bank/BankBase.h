#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "EngineExtensions/Layout/Placement.h"
#include "NQ/AMF/NQAmfCpp.h"

#include <string>
#include <unordered_map>
#include <vector>

class BankButton;
class HintButton;
struct BankButtonConfig;

// Base of the windows that sell the store's products.
class BankBase : public HeaderWindow {
public:
    // Begins with initData. A window that answers false is gone.
    virtual bool initWindow() = 0;
    // Whether the product of that rate gets a place in the window.
    virtual bool filterProduct(const NQ::NQAmfCpp& /*rate*/) { return true; }
    // The last word of initData.
    virtual bool checkProduts() { return true; }

    void onBuy(Node* button);
    // Over the product of the sale that was pressed last.
    void showCooldownMessage();

protected:
    // Joins the store's products with the bank's rates.
    bool initData();
    // Null when the product can't be shown.
    BankButton* addButton(ButtonsController* controller, engine::Point position,
                          const std::string& productId);
    // Tells what comes with the product while a finger rests on its present.
    HintButton* addHint(ButtonsController* controller, BankButton* button);
    // Undefined for a product that the store doesn't sell.
    NQ::NQAmfCpp rateOf(const std::string& productId) const;

    const int buttonWidth = static_cast<int>(byDevice(528));
    const int buttonHeight = static_cast<int>(byDevice(416));
    // The products that passed the filter, in the order of their ids.
    std::vector<std::string> productIds;

private:
    BankButtonConfig configFor(const std::string& productId) const;
    std::string priceOf(const std::string& productId) const;
    void onBuyPerform(const std::string& productId);

    bool isPurchaseLocked_ = false;
    engine::Ref<Node> lastSaleButton_;
    // By product id, also of those that the filter refused: discounts are among them.
    std::unordered_map<std::string, NQ::NQAmfCpp> rates_;
    std::unordered_map<std::string, NQ::NQAmfCpp> storeInfo_;
};
