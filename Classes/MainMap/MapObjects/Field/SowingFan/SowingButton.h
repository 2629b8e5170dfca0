#pragma once

#include "Classes/HintButton/RecipeHint.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/FanTool.h"

class Batch;
class GroupSprite3x;

// One item of the sowing fan: a picture in a container, with a plate that tells how many the player has, or
// what one costs when he has none. Its pictures stand in groups beside it, and follow it.
class SowingButton : public RecipeHint {
public:
    // For an item id, and for a count that is not shown.
    static constexpr int kNone = -1;

    // The item id is that of a recipe, or for the key and the destroying tools of a resource.
    static SowingButton* create(Batch* batch, engine::Sprite* picture, int itemId, bool hintActive, int count,
                                FanTool tool, engine::Object* target, NodeSelector selector);
    SowingButton* initWithSprite(Batch* batch, engine::Sprite* picture, int count, int itemId);

    // While locked it can't be pressed.
    virtual bool getIsLocked() const { return isLocked_; }
    virtual void setIsLocked(bool locked) { isLocked_ = locked; }
    virtual FanTool getTool() const { return tool_; }
    virtual void setTool(FanTool tool) { tool_ = tool; }
    engine::Sprite* getObjectImage() const { return objectImage_.get(); }
    // How far its plate reaches to the right of its position; 0 without one.
    float getPlateReach() const;

    // For a count of 0 it shows the price of that many.
    void setSowingItemsCount(int count, int multiplier);
    // While it is dragged as a tool it has no container.
    void setSowingMode(bool on);

    // In brilliants, for what the player lacks.
    static int estimateAsResource(int resourceId);
    static int estimateAsRecipe(int recipeId);
    static int estimateAsChestKey();

    void pushButton() override;
    void releaseButton() override;
    int getWidth() override { return extent(containerSize_.width); }
    int getHeight() override { return extent(containerSize_.height); }
    void setColor(engine::Color color) override;
    void setOpacity(std::uint8_t opacity) override;

protected:
    void transformChanged() override;

private:
    using RecipeHint::RecipeHint;

    int estimate() const;
    int extent(float length) const { return isLocked_ ? 0 : static_cast<int>(length * getScale()); }
    // The button's pictures that are not its children.
    std::vector<engine::Sprite*> batchedPictures() const;

    engine::Ref<engine::Sprite> container_;
    engine::Ref<engine::Sprite> containerBlue_; // in its place while a price is shown; may be null
    engine::Ref<engine::Sprite> objectImage_;
    GroupSprite3x* amountPlate_ = nullptr;
    HtmlLabel* countLabel_ = nullptr;
    engine::Size containerSize_;
    float pressScale_ = 1;
    FanTool tool_ = NoTool;
    int itemId_ = kNone;
    bool isLocked_ = false;
};
