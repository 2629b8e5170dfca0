#pragma once

#include "Classes/GameLogic/Money.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "EngineExtensions/GameButtons/ButtonsProtocol.h"
#include "NQ/NQSingleton.h"

class Batch;
class ButtonsController;
class HtmlLabel;
class ProgressBar;
class ScaleButton;
namespace engine {
class Sprite;
}

// The popup that tells how long an object's work still takes, and offers to finish it at once. Any other
// touch closes it. It lasts only while it is shown: who just wants it closed asks for the existing one.
class GrowProgress : public ButtonsProtocol, public CallerProtocol, public NQSingleton<GrowProgress> {
public:
    // In place of a slot, for the buildings that have none.
    static constexpr int kMineSlot = -27475;
    static constexpr int kTrainStationSlot = -27474;

    GrowProgress();

    // Over the object that the fan is being opened for.
    void showForMapObject(int objectId, int slot);
    void hide();
    void setTitle(const std::string& text);
    void setSpeedupCost(int price);
    void onSpeedUpClick();
    void handleTouch(engine::Touch* touch); // a whole tap

    bool onBackKey() override;
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override;

private:
    void addPrice();
    void placeOverObject();
    void updateTime();
    void changeTouchPriority();
    void lockInterface(bool lock);

    Batch* batch_ = nullptr;
    ButtonsController* buttons_ = nullptr;
    ScaleButton* speedUpButton_ = nullptr;
    ProgressBar* bar_ = nullptr;
    HtmlLabel* titleLabel_ = nullptr;
    HtmlLabel* timeLabel_ = nullptr;
    HtmlLabel* priceLabel_ = nullptr;
    engine::Sprite* pricePlate_ = nullptr;
    engine::Sprite* brilliant_ = nullptr;

    int objectId_ = 0;
    int slot_ = 0;
    int totalTime_ = 0;
    int finishTime_ = 0; // server time
    Money price_{0, Money::Brilliants};
    bool isHidden_ = true;
};
