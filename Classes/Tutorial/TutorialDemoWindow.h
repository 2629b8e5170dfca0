#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/Tutorial/DemoMode.h"
#include "NQ/NQSingleton.h"

#include <memory>
#include <string>
#include <vector>

class Batch;
class MapObjectDataBase;
class Rain;
class SkeletAnimation;
class SowingButton;
class WaterClock;
struct Placement;
namespace engine {
class RadialTimer;
class Sprite;
class TimedAction;
}

// The tutor explains an action, while a hand does it again and again in a little scene. Only its OK button
// closes it.
class TutorialDemoWindow : public FarmWindow, public NQSingleton<TutorialDemoWindow> {
public:
    static void show(DemoMode mode, int guestId, const std::string& text, bool advanceOnClose);
    void initialize(DemoMode mode, int guestId, const std::string& text, bool advanceOnClose);

    // At once. It is no longer the instance when the tutorial moves on.
    void clcClose(Node* sender) override;
    void safeRemove() override;
    void windowOpened() override;
    bool onBackKey() override { return true; }

private:
    using Stage = void (TutorialDemoWindow::*)();

    // The scene. Those that give false found something missing.
    void onWindowOpened();
    bool addScene();
    bool addBeds();
    bool addYard();
    bool addRain();
    // That of the catalogue, or null.
    const NQ::NQAmfCpp* createDemoObject(int artikulId);
    SkeletAnimation* addPiece(const std::string& name, const Placement& place, float scale);
    void removeScene();

    // The loop: each stage starts the next.
    void startAnimation();
    void showLongPress();
    void onCompleteStep1();
    void onCompleteStep2();
    void onCompleteStep3();
    void onCompleteStep4();
    void onCompleteStep5();
    void onCompleteStep6();
    void onCompleteStep7();
    engine::TimedAction* then(Stage stage);
    void workOnBed(std::size_t index);
    void spend(int times);
    void displaySowingCosts(int times);
    void showArrows();

    // The fan. A count of -1 is not shown, and the stage may be null.
    void addInFan(std::size_t index, int count, const std::string& picture, engine::Point center,
                  Stage onDone);
    SowingButton* selectTool(int index);
    void hideTools() { selectTool(-1); }
    SowingButton* getFirstTool() const { return fanItems_.empty() ? nullptr : fanItems_.front(); }

    DemoMode mode_ = DemoNone;
    bool advanceOnClose_ = false;
    std::shared_ptr<MapObjectDataBase> demoObject_; // null in the scene of moving
    int demoRecipeId_ = 0;
    int fanCount_ = 0;

    // All nodes belong to the window.
    Batch* interfaceAtlas_ = nullptr;
    Batch* iconsAtlas_ = nullptr;
    SkeletAnimation* speakerFigure_ = nullptr;
    std::vector<SkeletAnimation*> demoAnimations_; // the plants, the animals or the decoration
    std::vector<SowingButton*> fanItems_;
    std::vector<engine::Sprite*> fanArrows_;
    engine::Sprite* hand_ = nullptr;
    engine::RadialTimer* longPressRing_ = nullptr;
    Node* moveArrows_ = nullptr;
    Rain* rainCloud_ = nullptr;
    WaterClock* waterClock_ = nullptr;
};
