#pragma once

#include "EngineExtensions/Batch/BatchAgregator.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <vector>

class Money;
struct Resource;

// What flies, and with that where to.
enum _DropType : int {
    DropRating = 0,
    DropEggLeague = 1,
    DropExp = 2,
    DropResource = 3,
    DropGold = 4,
    DropBrilliants = 5,
    DropArtikul = 6, // a catalogue item
    DropToPoint = 7, // anything, to a given point
    DropCollection = 8,
};

// Shows what the player gains, as icons that fly to their places on the heads-up interface, and what he
// spends. Points are relative to the centre of the screen.
class DropController : public engine::Node, public CallerProtocol, public NQSingleton<DropController> {
public:
    DropController();

    // Money and experience are credited when their icon arrives, or would have if there is no such picture.
    // Those of one moment leave their place one after the other. Gives the seconds until this one arrives.
    float displayDropAnimation(_DropType type, engine::Point from, const std::string& iconName, int count,
                               float delay, int labelSide, engine::Point target);
    void displayDropMoney(const Money& money, engine::Point from, float delay);
    // The caller has added the resource already; its storage's gauge counts up when the icon arrives.
    void displayDropResource(const Resource& resource, engine::Point from, float delay);
    // What flies now lands without being credited.
    void forgetCredits();

    // What was spent sinks from the point and fades, the later ones of a series later. With a parent the
    // point is one of his.
    void displayCostAnimation(engine::Sprite* icon, engine::Point from, int count, int index, Node* parent);
    // Counts by resource id.
    void displayCostAnimation(const std::map<int, int>& goods, int multiplier, engine::Point from,
                              Node* parent);
    void displayCostAnimationMoney(const Money& cost, engine::Point from, Node* parent);

    // The icon, with the count to the right of it (1), on it (0) or to the left (-1). Null for an unknown
    // name.
    engine::Sprite* getDropSprite(_DropType type, const std::string& iconName, int count, int labelSide,
                                  bool noLabel);
    // Where the node's anchor is; (0, 0) for null.
    static engine::Point coordFromWindowNode(const Node* node);

    // Where icons are looked for, in this order.
    virtual Batch* getBatch() const { return batch_; }
    virtual Batch* getIconsBatch() const { return iconsBatch_; }
    virtual Batch* getShopBatch() const { return shopBatch_; }
    virtual Batch* getCollectionsBatch() const { return collectionsBatch_; }

private:
    struct Start {
        engine::Point from;
        float delay;
    };

    void update(float seconds) override;
    // The delay after which that place is free.
    float takeTurn(engine::Point from, float delay);
    void creditLater(_DropType type, int count, float delay);
    void moneyDropAnimationFinishedCalc(int moneyType, int count);
    void expDropAnimationFinishedCalc(int count);

    BatchAgregator* const iconLookup_;
    Batch* const batch_;
    Batch* const iconsBatch_;
    Batch* const shopBatch_;
    Batch* const collectionsBatch_;
    Node* const dropLayer_;
    std::vector<Start> newStarts_; // of this frame, the earliest first
};
