#pragma once

#include "Classes/GameLogic/Money.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"

class Batch;
class HtmlLabel;
class PersonalData;
struct MarketItemData;

// A basket of the market: empty, with goods and their price, or with their buyer. One that is not active is
// grey and has an empty price plate.
class MarketItem : public ScaleButton {
public:
    // The group is "Interface".
    static MarketItem* create(bool isActive, int resourceId, int count, Money price, bool isAdvertise,
                              engine::Object* target, Batch* batch, NodeSelector handler);
    static MarketItem* create(bool isActive, MarketItemData& record, engine::Object* target, Batch* batch,
                              NodeSelector handler);

    virtual int getCount() const { return count_; }
    virtual int getResourceId() const { return resourceId_; }
    virtual int getPrice() const { return price_; }
    virtual bool getIsSold() const { return isSold_; }
    virtual void setIsSold(bool sold) { isSold_ = sold; }
    virtual bool getIsAdvertise() const { return isAdvertise_; }
    virtual void setIsAdvertise(bool advertise) { isAdvertise_ = advertise; }
    // Null without a price plate.
    virtual HtmlLabel* getPriceLabel() const { return priceLabel_; }
    virtual bool getIsActive() const { return isActive_; }

    // Makes the plate anew, without a text; the advert's marker goes.
    void createPriceLabel();
    void AddAdMarker();

private:
    MarketItem(engine::Object* target, NodeSelector handler);
    using Node::init;
    void init(bool isActive, int resourceId, int count, Money price, bool isAdvertise, Batch* batch,
              PersonalData* buyer);
    void showBuyer(PersonalData& buyer, const Money& price);
    void showGoods(const Money& price);
    void lockUntil(int level);

    bool isActive_ = false;
    int resourceId_ = 0;
    int count_ = 0;
    int price_ = 0;
    bool isAdvertise_ = false;
    bool isSold_ = false;
    Batch* batch_ = nullptr;
    engine::Sprite* pricePlate_ = nullptr;
    HtmlLabel* priceLabel_ = nullptr;
    engine::Sprite* adMarker_ = nullptr;
};
