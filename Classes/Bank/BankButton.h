#pragma once

#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "EngineExtensions/Layout/Placement.h"

#include <string>

class Batch;
class HtmlLabel;

struct BankButtonConfig {
    int width = 0;
    int money = 0;
    int moneyOld = 0; // shown crossed out
    int moneyBonus = 0;
    bool isGold = true;
    int icon = 0; // from 1
    std::string price;
    std::string newPrice;
    // The discounts that apply: for the device, of the bank's action, of the sale.
    bool samsungMark = false;
    bool googleDiscountMark = false;
    bool firstPaymentMark = false;
    std::string productId;
    int reward = 0; // a bonus set
};

// For a label: an amount with the picture of its currency.
std::string getMoneyStr(int count, bool isGold);
std::string getBonusMoneyStr(int count, bool isGold);

// One product of the bank.
class BankButton : public ScaleButton {
public:
    static constexpr int kIcons = 6;

    // Null when the configuration lacks something.
    static BankButton* create(const BankButtonConfig& config, engine::Object* target, NodeSelector selector);
    static bool checkConfig(const BankButtonConfig& config);

    virtual std::string getProductId() const { return productId_; }
    virtual int getBonusId() const { return bonusId_; }

    void pushButton() override;
    void releaseButton() override { scaleHalves(1); }
    using ScaleButton::getHeight;
    using ScaleButton::getWidth;
    int getWidth() override;
    int getHeight() override;
    // It has no single picture to hand its children to.
    using ScaleButton::addChild;
    void addChild(Node* child, int zOrder, int tag) override { AButton::addChild(child, zOrder, tag); }

private:
    bool initButton(const BankButtonConfig& config);
    void addHalves();
    void addMoneyOld(int count);
    void addGloss(int icon);
    void addMoneyBonus(int count, bool isGold);
    void addPresent(int size);
    void addNewPrice(const std::string& text);
    void addSamsungMark() { addMark("star_samsung.png"); }
    void addGoogleDiscountMark() { addMark("star_decor.png"); }
    void addFirstPaymentMark();
    engine::Sprite* addMark(const std::string& picture);
    void scaleHalves(float scale);
    // In parts of the width and the height.
    Placement atShare(float x, float y) const;

    Batch* batch_ = nullptr;
    // The left one holds all that is on the button.
    engine::Sprite* leftHalf_ = nullptr;
    engine::Sprite* rightHalf_ = nullptr;
    HtmlLabel* moneyLabel_ = nullptr;
    HtmlLabel* priceLabel_ = nullptr;
    std::string productId_;
    int bonusId_ = 0;
};
