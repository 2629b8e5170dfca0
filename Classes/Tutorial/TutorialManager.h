#pragma once

#include "Classes/GameLogic/ActionsProtocol.h"
#include "Classes/Tutorial/DemoMode.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "EngineExtensions/CallerManager/BoundCall.h"
#include "EngineExtensions/Windows/WindowManager/WindowManagerProtocol.h"
#include "NQ/Accessors.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"
#include "engine/node/Node.h"

#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

class AButton;
class CarMapObject;
class MapObjectDataBase;
class NPCMapObject;
class Rain;
class RoamingMapObject;
class TutorialArrow;
class TutorialMan;

// Runs the lessons. A lesson is a phase: a run of step numbers. Each step has a list of operations, which
// runs when the step is left; the list ends with something to wait for, and that leaves the next step.
class TutorialManager : public engine::Node,
                        public ActionsProtocol,
                        public WindowManagerProtocol,
                        public LevelProtocol,
                        public NQSingleton<TutorialManager>,
                        public CallerProtocol {
public:
    // What a touch of the screen does while the tutor speaks.
    enum TouchKind : int {
        TouchIgnored = 0,
        TouchGoesOn = 1,
        TouchHarvest = 2,
        TouchSow = 3,
        TouchFeed = 4,
        TouchCollect = 5,
        TouchProduce = 6,
        TouchClear = 7,
        TouchMove = 8,
        TouchWait = 9,
    };

    TutorialManager();
    ~TutorialManager() override;

    static int getFieldArtikulId() { return 25; }
    static int getYardArtikulId() { return 32; }
    static int getHouseArtikulId() { return 284; }

    // False between two lessons, too.
    bool isActive() const;
    // The same for those who must not make the manager by asking.
    static bool isRunning() { return existing() && existing()->isActive(); }
    // Whether its arrow is shown. That may outlast the lesson.
    static bool isPointing();
    // Builds the phase of the player's step, which then goes on from that step.
    void start();
    void showNextStep();
    // Takes away whatever a lesson shows, locks or waits for. The step stays.
    void cleanUp();
    // The same before a record of the farm, whose step then begins anew, be it one that was over here.
    void forgetLesson();

    // A level with a lesson moves the player's step to it. It begins when the level-up window closes.
    void updateLevel(int level) override;
    ACCESSORS(int, BuyArtikulId, buyArtikulId_)
    ACCESSORS(bool, IsAllowCallStart, isAllowCallStart_)

    // These give 0 for a step of no phase, and beyond the last phase.
    int getPhase(int step) const;
    int getNextStep(int step);
    int seekToNextStep(int step); // the first of the next phase

    void saveStep();
    void saveLastStep();
    void incStep();

    // What the player does.
    void buyArtikul(int objectId, int artikulId, int x, int y) override;
    void buyAnimal(int objectId, int artikulId, int containerId) override;
    void startProduction(int objectId, int recipeId, int slot) override;
    void harvestProduction(int objectId, int slot) override;
    void speedupProduction(int objectId, int) override { onTargetSpedUp(objectId); }
    void completeBuilding(int objectId) override { onTargetHandled(objectId); }
    void destroyObject(int objectId) override { onTargetHandled(objectId); }
    void moveObject(int objectId, int, int, int) override { onTargetHandled(objectId); }
    void speedupBuilding(int objectId) override { onTargetSpedUp(objectId); }
    bool addingNewWindow(Window* window) override;
    bool removingWindow(Window* window) override;
    void objectWrongPlacing();
    void onScreenTouchBegin(int kind);
    void onScreenTouchEnd(int kind);
    void onReturnToFarm() { hideArrow(); }
    void onCloudTouch(bool began);
    void onStartWatering();
    void onStopWatering();

    // The lessons of guest and car begin when he has come and the level-up window has closed.
    bool needPresentGuest() const;
    void presentGuest(NPCMapObject* guest);
    bool needPresentCar() const;
    void presentCar(CarMapObject* car);

    void selectSuperFriend();
    void showNightTutor();
    void closeTutorialWindows();

private:
    using RecordPtr = std::shared_ptr<MapObjectDataBase>;
    using StepList = std::vector<BoundCallPtr>;
    using Builder = void (TutorialManager::*)();
    struct Phase {
        int first;
        int count;

        bool holds(int step) const { return step >= first && step < first + count; }
    };

    // The script.
    void createScript();
    void addToScript(int first, int count) { phaseScript_.push_back({first, count}); }
    void insertInScript(int before, int first, int count);
    void removeFromScript(int first);
    std::vector<Phase>::const_iterator findPhase(int step) const;
    int currentPhase() const;
    static Builder builderOf(int phase);
    void build(Builder builder);
    // Starts a lesson that is not in the script; the present phase follows it.
    void insertLesson(int first, int count);
    // Takes away what it shows and waits for; its locks stay.
    void breakOffLesson();
    void jumpToStep(int step); // and saves it
    void sendStepStartStat(int step);
    void sendStepEndStat();

    // Building a phase.
    void prepare();
    void beginLists(int first);
    template <class Operation, class... Arguments>
    BoundCallPtr op(Operation operation, Arguments&&... arguments) {
        return BoundCallCreator::create(this, operation, std::forward<Arguments>(arguments)...);
    }
    void addSubStep(const BoundCallPtr& call) { pendingSubSteps_.push_back(call); }
    // Ends the step's list with these.
    void addStep(std::initializer_list<BoundCallPtr> subSteps = {});
    void createPhase1();
    void createPhase2();
    void createPhase3();
    void createMovePhase();
    void createDestroyPhase();
    void createPhase5();
    void createPhase6();
    void createPhase8();
    void createPhase10();
    void createPhase11();
    void createPhase12();
    void createPhase14();
    void createPhase16();
    void createPhase18();
    void createRainPhase();
    void createNightPhase();
    void createHelpPhase();
    void createWaitPhase();
    void addAnimalPurchase(int request);
    void createBubblePhase(int step, int text);
    // For a lesson whose object isn't there: the player is free until it comes.
    void postponeLesson();
    // For one that can never be done.
    void skipLesson();

    // Locks.
    void lockMapScroll(bool lock);
    void lockMapClick(bool lock);
    void lockInterface(int tag, bool lock);
    void lockObject(int objectId, bool lock);
    void lockMoveObject(bool lock);
    void unlockFields();
    void unlockMill();
    void setSowingTool(int tool);

    // Showing and telling.
    void moveMapToCell(engine::Point cell);
    void onMapMoveComplete();
    void showNewLand();
    void showSpeaker(engine::Point cell);
    void showSpeakerText(const std::string& text, int touchKind, const std::string& moreText, DemoMode mode);
    void hideSpeakerText();
    void hideSpeaker();
    void showBubble(int guestId, const std::string& text);
    void showBubbleOnTheRight(int guestId, const std::string& text);
    void showDemoWindow(DemoMode mode, int guestId, const std::string& text);
    TutorialArrow& replaceArrow();
    void showArrow(engine::Point cell);
    void showButtonArrow(AButton* button, bool fromRight);
    void hideArrow();
    // These two go on when there is no such bed.
    void showArrowAtPlantedField() { showArrowAtField(false); }
    void showArrowAtEmptyField() { showArrowAtField(true); }
    void showArrowAtField(bool empty);
    void showArrowAtMill() { showArrow(targetCell_); }
    void showArrowAtRain(); // and at the bed

    // Buttons and windows.
    static void setBlink(Node* node);
    void selectBtn(int tag, bool select, bool fromRight);
    void setActiveShopTab(int tab);
    void selectShopItem(int artikulId, bool select);
    void prepareMarket();
    void clickOnCourier();
    void showRenameWindow();
    void showGuestDialogWindow();

    // Waiting and checking.
    void waitStep() {}
    void setDelayTime(float seconds);
    void breakDelay();
    void stopWaiting(); // for a delay, a move of the map or a bubble
    void seekStep(int steps);
    void checkSecondLevel();
    void checkChickenCount(int minCount, int skip);
    void checkChickenFeed();
    void checkChickenReady();
    void waitChicken();
    void checkMillComplete();
    void checkGuestState();
    void showGuest();
    void showCar();
    void follow(RoamingMapObject* walker);
    void sendWalkersOn();

    // Rain, night and help.
    static bool isRainLessonDue();
    void startRain();
    void startRainAfterStroke(); // which sows more beds
    void createFakeRain(engine::Point cell);
    void onRainTutorialComplete();
    void removeFakeRain(); // and lets the bed ripen again
    void onNightTutorialComplete();
    void showHelp();

    bool isTarget(int objectId) const;
    void onTargetHandled(int objectId);
    void onTargetSpedUp(int objectId);
    void onLevelUpClosed();

    const int courierLevelMin_;
    const int trainLevelMin_;
    std::vector<Phase> phaseScript_; // in the order in which they follow each other
    std::map<int, StepList> stepLists_;
    StepList pendingSubSteps_;
    int buildStep_ = 0;
    int currentStep_ = 0;                  // whose list runs next
    std::optional<int> stepOutsideScript_; // to which an inserted lesson goes back
    int lastLevel_ = 0;
    bool isAllowCallStart_ = true;
    bool isFinished_ = false; // also while it waits between two lessons
    bool isMovingMap_ = false;
    bool awaitsBubble_ = false;

    engine::WeakRef<TutorialMan> speaker_;
    engine::WeakRef<TutorialArrow> arrow_;
    engine::WeakRef<TutorialArrow> goalArrow_; // where to drag what the first one points at
    engine::WeakRef<Window> renameWindow_;
    std::vector<RecordPtr> tutorialFields_;
    RecordPtr targetObject_;
    engine::Point targetCell_;
    engine::Point fieldsCell_;
    int buyArtikulId_ = 0;
    int yardAnimalArtikulId_ = 0;

    engine::WeakRef<NPCMapObject> tutorialGuest_;
    engine::WeakRef<CarMapObject> tutorialCar_;
    bool guestLevelUpClosed_ = true;
    bool carLevelUpClosed_ = true;

    engine::WeakRef<Rain> fakeRain_;
    std::optional<int> savedHarvestTime_; // while the target is kept from ripening
    bool isWatering_ = false;
    bool isHelpPending_ = false;
    bool isNewLandPending_ = false;

    Listening<LevelProtocol> levelListening_{this};
    Listening<ActionsProtocol> actionsListening_{this};
};
