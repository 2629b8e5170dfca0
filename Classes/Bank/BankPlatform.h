#pragma once

#include "Classes/GameData/GameBonus.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

// The bridge to the store of the Java layer. It credits nothing: the server announces what was bought.
class BankPlatform : public NQSingleton<BankPlatform> {
public:
    using Bonuses = std::vector<std::shared_ptr<GameBonus>>;
    using ProductsCallback = std::function<void(const NQ::NQAmfCpp&)>;
    using PaymentCallback = std::function<void(bool, const std::string&)>;

    // Also the key of its rates in the table "mobileBank".
    enum BillingType : int { BillingUnknown = 0, BillingGoogle = 2, BillingSamsung = 3 };

    // What a store answers that sells nothing on this device.
    static constexpr const char* kBillingNotAvailable = "BillingNotAvailable";

    static bool isGoogleBilling();
    static bool isSamsungBilling();
    // Reports when it is neither, and takes the first.
    static BillingType askBillingType();

    // Asks the store for the prices of all active rates.
    void loadProductsInfo();
    void loadProducts(std::vector<std::string> ids);
    void addSamsungProductPrice(const std::string& productId, double price);
    void loadProductsCallback(const NQ::NQAmfCpp& info);

    // Buys it, or what the sale offers in its place.
    void onBuyPerform(const std::string& productId);
    void buyProduct(const char* productId);
    void buyProductCallback(bool success, const std::string& productId);

    // The sets that come with some products on top.
    void setBonuses(const NQ::NQAmfCpp& bankRewards);
    const Bonuses& getBonusesForId(int id) { return bonuses_[id]; }
    int getBonusesSizeForId(int id) { return bonusSizes_[id]; }

    // By product id; undefined without the table.
    const NQ::NQAmfCpp& getRates() const;

    virtual BillingType getBillingType() const { return billingType_; }
    // The store's records by product id, or its "error". Null until it has answered.
    virtual const NQ::NQAmfCpp* getProductsInfo() const { return productsInfo_.get(); }
    virtual ProductsCallback getCallback() const { return productsCallback_; }
    virtual PaymentCallback getCallbackPaymentResponse() const { return paymentCallback_; }

private:
    void shareOnWalls(const std::string& productId) const;

    std::map<int, Bonuses> bonuses_;
    std::map<int, int> bonusSizes_;
    BillingType billingType_ = BillingUnknown;
    std::unique_ptr<NQ::NQAmfCpp> productsInfo_;
    std::string lastAskedOnSale_; // the store's id of what the sale offered
    ProductsCallback productsCallback_ = std::bind_front(&BankPlatform::loadProductsCallback, this);
    PaymentCallback paymentCallback_ = std::bind_front(&BankPlatform::buyProductCallback, this);
};
