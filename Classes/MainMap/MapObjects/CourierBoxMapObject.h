#pragma once

#include "Classes/MainMap/MapObjects/DecorMapObject.h"

#include <vector>

class Batch;
struct OfferData;
namespace engine {
class Sprite;
}

// Where the courier leaves what he has fetched. A tap on it counts as one on him.
class CourierBoxMapObject : public DecorMapObject {
public:
    static CourierBoxMapObject* create(const std::string& name);
    CourierBoxMapObject();

    void start() override;
    void onClick(engine::Touch* touch) override;

    void showDelivery();
    void cleanDelivery();
    // False when the storage has no room, which the player is told.
    bool takeDelivery(const OfferData* offer);

private:
    Batch* const interfaceBatch_;
    Batch* const iconsBatch_;
    std::vector<engine::Sprite*> deliverySprites_; // children of the batches
};
