#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/Listening.h"

class BarnSilo;

// What barn and silo share: a gauge that follows the storage of the farm on screen, and a tap that opens it.
class StorageMapObject : public AnimatedMapObject, public ResourceProtocol {
public:
    ACCESSORS(int, ArticulId, articulId_)

    void start() override;
    void onClick(engine::Touch* touch) override;
    void updateResource(int /*resourceId*/) override { updateFilled(); }
    void playDefaultAnimation() { playWithGauge("default", false, {}); }

protected:
    // "barn" or "silo".
    explicit StorageMapObject(std::string storage) : storage_(std::move(storage)) {}

    float getFill() const; // from 0 to 1
    // The picture in that animation on which the gauge hangs; null for none.
    Node* getGaugeParent(const std::string& animationName) const;

private:
    virtual void updateFilled() = 0;
    virtual void presentTo(BarnSilo& window) = 0;
    virtual void playWithGauge(const std::string& name, bool once, const BoundCallPtr& callback) {
        playAnimation(name, once, callback);
    }

    const std::string storage_;
    int articulId_ = 0;
    Listening<ResourceProtocol> resourceListening_{this};
};
