#pragma once

#include "Classes/GameLogic/Money.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"

class Batch;
class HintButton;
class Window;

// What a slot shows and where. Places are those of the window.
struct ResourceRequirementConfig {
    int resourceId = 0;
    // That the player needs.
    int count = 0;
    Window* ownerWindow = nullptr;
    // The window's function that the plus button calls.
    NodeSelector buySelector;
    // For the button and what belongs to it, and for the icon.
    Batch* batch = nullptr;
    Batch* iconBatch = nullptr;
    // Where the two counts meet.
    float x = 0;
    float y = 0;
    // From there to the icon on the left and to the button on the right.
    float spacing = 0;
    int buttonTag = 0;
};

// A resource that an action needs: what the player has and needs of it, and a button that buys the rest.
class ResourceRequirement {
public:
    virtual ~ResourceRequirement() = default;

    // Counts what the player has; later changes show when it is placed again.
    void place(const ResourceRequirementConfig& config);
    void update();
    // The hint stays in the window's controller.
    void remove();

    bool check() const { return haveCount_ >= needCount_; }
    // What it costs to buy all that is missing when the slot is placed.
    Money getPrice() const { return price_; }
    ScaleButton* getBuyButton() const { return buyButton_.get(); }

    // Buys what is missing without a look at the player's money.
    void processBuy();
    // The same for the plus button: with that look, and to be seen.
    void onBuyResource();

private:
    Money price_{0, Money::Gold};
    int resourceId_ = 0;
    int needCount_ = 0;
    int haveCount_ = 0;

    engine::Ref<engine::Sprite> icon_;
    engine::WeakRef<HintButton> hint_;
    engine::Ref<HtmlLabel> haveLabel_;
    engine::Ref<HtmlLabel> needLabel_;
    engine::Ref<ScaleButton> buyButton_;
    engine::Ref<engine::Sprite> tick_;
};
