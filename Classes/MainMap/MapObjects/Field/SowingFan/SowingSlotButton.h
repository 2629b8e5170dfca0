#pragma once

#include "Classes/HintButton/RecipeHint.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"

class Batch;

// A place in the queue of a factory: empty, or with the picture of a recipe. The first one is larger, and
// counts down. Pictures that stand in a group follow it, and go with it.
class SowingSlotButton : public RecipeHint, public CallerProtocol {
public:
    // An empty one has no picture and the recipe id 0. The done time is a server time.
    static SowingSlotButton* create(Batch* batch, int slot, int doneTime, engine::Sprite* picture,
                                    int recipeId);
    ~SowingSlotButton() override;

    // Null clears either picture.
    void setSlotImg(engine::Sprite* picture);
    // Shows the recipe that is being dragged to the slot.
    void setPreviewSlotImg(engine::Sprite* picture);
    virtual engine::Sprite* getPreviewSlotImg() const { return previewImage_.get(); }
    void showEmptyLabel();
    void updateSlotDoneTimer(int doneTime);

    int getWidth() override { return static_cast<int>(slotSize_.width * getScale()); }
    int getHeight() override { return static_cast<int>(slotSize_.height * getScale()); }

protected:
    void transformChanged() override;

private:
    SowingSlotButton(engine::Sprite* background, int slot, int recipeId);

    void replacePicture(engine::Ref<engine::Sprite>& shown, engine::Sprite* picture);
    void placePictures();
    void updateTime();

    const engine::Ref<engine::Sprite> slotBackground_;
    const engine::Size slotSize_;
    const int slot_;
    engine::Ref<engine::Sprite> slotImage_;
    engine::Ref<engine::Sprite> previewImage_;
    int doneTime_ = 0;
    HtmlLabel* timeLabel_ = nullptr;
    HtmlLabel* emptyLabel_ = nullptr;
};
