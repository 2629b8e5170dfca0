#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"
#include "NQ/NQSingleton.h"

namespace engine {
class Sprite;
}

// The market stall. A basket pulses over it while money waits there, or on a visit while goods are on offer.
class MarketMapObject : public NQSingleton<MarketMapObject>, public AnimatedMapObject {
public:
    static MarketMapObject* create(const std::string& name) {
        return createSingletonMapObject<MarketMapObject>(name);
    }
    ~MarketMapObject() override;
    // The one that was started last; null when that is gone.
    static MarketMapObject* getMarketMapObject() { return _marketMapObjectInstance; }
    static void setMarketMapObject(MarketMapObject* stall);

    // The stall's child; null for none.
    ACCESSORS(engine::Sprite*, SoldIcon, soldIcon_)
    void start() override;
    void onClick(engine::Touch* touch) override;
    bool ignoreClickIfNotUsersObject() const override { return false; }
    virtual void playDefaultAnimation() { playAnimation("default"); }
    virtual bool getIsSoldIconShow() const { return isSoldIconShown_; }
    engine::Rect touchFrame() override;

    // By the market of the farm on screen.
    void updateSoldMarket();
    void showSold(bool show);

private:
    static inline MarketMapObject* _marketMapObjectInstance = nullptr;

    engine::Sprite* soldIcon_ = nullptr;
    bool isSoldIconShown_ = false;
};
