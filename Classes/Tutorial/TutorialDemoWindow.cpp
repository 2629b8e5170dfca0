// The panel and its scene. What moves in it is in TutorialDemoWindowLoop.cpp.
#include "Classes/Tutorial/TutorialDemoWindow.h"

#include "Classes/Dialog/Portrait.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/MainMap/Rain/Rain.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/AtBig.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/NQDefine.h"

#include <utility>

using engine::Point;
using NQ::NQAmfCpp;

// How much larger than on the map its pictures are shown in this window, on big devices.
static constexpr float kHuge = 3.2f; // the hand would hide a lamp of less
// For the beds and their plants; the yard, the animals and the rain scene use the smaller one
// below.
static constexpr float kLarge = 2;
static constexpr float kModest = 1.6f;

// DemoNone and values outside the enum get an empty title. The others use their own number, except
// that the first two are swapped: sowing, 1, takes tutorial_title_2, and feeding keeps 3.
static std::string titleOf(DemoMode mode) {
    if (mode < DemoSowing || mode > DemoRain) return "";
    // The harvest is taught first.
    const int number = mode == DemoSowing ? 2 : mode == DemoHarvest ? 1 : static_cast<int>(mode);
    return phrase("tutorial_title_" + std::to_string(number));
}

static std::string modelOf(const NQAmfCpp& artikul) {
    return DataHolder::instance()->getGraphicNameById(artikul.at("model").intValue());
}

// The recipe must exist, so createDemoObject has to set demoRecipeId_ before a plant is asked for.
static std::string plantOf(int recipeId) {
    return DataHolder::instance()->getGraphicNameById(
        RecipeData::instance()->getRecipeForId(recipeId)->getModel());
}

void TutorialDemoWindow::show(DemoMode mode, int guestId, const std::string& text, bool advanceOnClose) {
    TutorialManager::instance()->closeTutorialWindows();
    // The tutorial has moved on to a step with a window of its own.
    if (existing()) return;
    TutorialDemoWindow* const window = instance();
    window->initialize(mode, guestId, text, advanceOnClose);
    if (WindowManager::instance()->addWindow(window)) return;
    // initialize has already made the demo object, and a window that was turned down gets no
    // closing call that would remove it.
    window->removeScene();
    window->discard();
}

void TutorialDemoWindow::initialize(DemoMode mode, int guestId, const std::string& text,
                                    bool advanceOnClose) {
    // Set before onWindowOpened below, which chooses the scene by it.
    mode_ = mode;
    advanceOnClose_ = advanceOnClose;
    // At 500 the batches lie over the scene, whose pieces stay at 10 or below. The title at 550,
    // the text at 551 and the hand at 555 come above them.
    interfaceAtlas_ = addBatch(this, "Interface", 500);
    iconsAtlas_ = addBatch(this, "Icons", 500);

    const float margin = byDevice(40);
    const float width = byDevice(1200);
    const float height = 0.8f * width;
    addSkin(this, "bubble", width, height, at(0, 0).z(-2));
    addTo(this, orEmptySprite(engine::Sprite::create("bubble_tail2.png")),
          at(byDevice(32) - width / 2, 0).anchor(1, 0).z(-1));
    addTo(this, orEmptySprite(engine::Sprite::create("tutorial_meadow.png")), atBig(0, 40).z(-1));

    // In the window's own units. At a window scale of 0.5, a screen 1000 wide counts 2000, and the
    // speaker stands 900 left of the middle.
    const Point screen = Point{NQDefine::width(), NQDefine::height()} / getWindowScale();
    speakerFigure_ =
        addPortrait(this, portraitOfGuest(guestId), at(screen.x * -0.45f, screen.y * -0.05f).whole().z(-10));
    if (speakerFigure_) speakerFigure_->isPaused = true;

    HtmlLabel* const title =
        addLabel(this, titleOf(mode), Font::Caption, at(0, height / 2 - margin).anchor(0.5f, 1).z(550));
    shrinkToFit(title, width - 2 * margin);
    ScaleButton* const ok = addButton(this, &TutorialDemoWindow::clcClose, interfaceAtlas_, "btn_ok.png",
                                      at(width / 2 - margin, margin - height / 2).anchor(1, 0).z(11));
    ok->pressedScale = 0.8f;
    // With a width of 1200, a margin of 40 and a button 160 wide, the text gets 840: it runs from
    // 120 to 960 off the left edge, and the button starts at 1000.
    addLabel(this, text, Font::Description,
             at(3 * margin - width / 2, margin - height / 2).anchor(0, 0).z(551),
             width - ok->getContentSize().width - 5 * margin);

    // Builds the scene and starts the loop here, before the manager has the window. windowOpened
    // comes later and sets the speaker going.
    onWindowOpened();
    setPosition({0.2f * width, 0.1f * height});
    // The panel is drawn around the window's origin, so the rectangle follows from the position:
    // 0.2 - 0.5 = -0.3 of the width and 0.1 - 0.5 = -0.4 of the height. Change both together.
    setWindowRect({-0.3f * width, -0.4f * height, width, height});
}

void TutorialDemoWindow::windowOpened() {
    if (speakerFigure_) speakerFigure_->isPaused = false;
    FarmWindow::windowOpened();
}

// --- The scene ---

void TutorialDemoWindow::onWindowOpened() {
    // Without a full scene there is no hand and no loop, as the stages count on the pieces. The
    // text and the OK button remain.
    if (!addScene()) return;
    hand_ = addTo(this, orEmptySprite(engine::Sprite::create("tutorial_hand.png")),
                  at(0, 0).anchor(0.2f, 1).z(555));
    startAnimation();
}

bool TutorialDemoWindow::addScene() {
    switch (mode_) {
    case DemoSowing:
    case DemoHarvest:
        return addBeds();
    case DemoFeeding:
        return addYard();
    case DemoMoving:
        demoAnimations_ = {addPiece("decor_gnoomlamper_1x1", at(0, 0).z(1), kHuge)};
        demoAnimations_.front()->playAnimation("default", false);
        return true;
    case DemoRain:
        return addRain();
    // DemoNone has no pieces, and startAnimation returns at once for it.
    default:
        return true;
    }
}

// Makes a map object to read the catalogue and the recipes from; removeScene must take it out of
// the user's data again. Its first recipe decides the plant and the costs. The result may be null,
// so the callers check it.
const NQAmfCpp* TutorialDemoWindow::createDemoObject(int artikulId) {
    demoObject_ = UserController::instance()->createMapObjectData(false);
    demoObject_->setArtikul(artikulId);
    if (const std::vector<int> recipes = demoObject_->getRecipes(); !recipes.empty())
        demoRecipeId_ = recipes.front();
    return demoObject_->getArtikulData();
}

// One whose skeleton is missing shows nothing.
SkeletAnimation* TutorialDemoWindow::addPiece(const std::string& name, const Placement& place, float scale) {
    SkeletAnimation* piece = SkeletAnimation::create(name);
    // An empty one rather than null, as callers play an animation on the result right away.
    if (!piece) piece = engine::autoreleased(new SkeletAnimation);
    piece->setScale(byDevice(scale));
    return addTo(this, piece, place);
}

bool TutorialDemoWindow::addBeds() {
    const NQAmfCpp* const bed = createDemoObject(TutorialManager::instance()->getFieldArtikulId());
    if (!bed) return false;
    // The order is the one in which the loop works on the beds. Its tool stops 40 to the right of
    // and 40 above each place, at (40, 40), (160, 100) and (280, 40). The bed further up has the
    // lowest z, so the nearer ones overlap it.
    for (const Placement& place : {atBig(0, 0).z(3), atBig(120, 60).z(2), atBig(240, 0).z(4)}) {
        addPiece(modelOf(*bed), place, kLarge)->playAnimation("default", false);
        // Added after its bed at the same z, so it is drawn over it.
        demoAnimations_.push_back(addPiece(plantOf(demoRecipeId_), place, kLarge));
    }
    return true;
}

bool TutorialDemoWindow::addYard() {
    const NQAmfCpp* const yard = createDemoObject(TutorialManager::instance()->getYardArtikulId());
    if (!yard) return false;
    // The yard is drawn twice, so that the animals, at 1, stand between its back and its front at
    // 10.
    addPiece(modelOf(*yard), atBig(120, 140), kModest)->playAnimation("back", false);
    addPiece(modelOf(*yard), atBig(120, 140).z(10), kModest)->playAnimation("front", false);

    const NQAmfCpp* const animal =
        DataHolder::instance()->getArtikulById(yard->at("typeInfo").at("animals")[0].intValue());
    // The empty yard stays on show.
    if (!animal) return false;
    for (const Placement& place : {atBig(20, -40), atBig(180, -40), atBig(100, -100)})
        demoAnimations_.push_back(addPiece(modelOf(*animal), place.z(1), kModest));
    demoAnimations_[1]->setFlipX(true);
    return true;
}

bool TutorialDemoWindow::addRain() {
    const NQAmfCpp* const bed = createDemoObject(TutorialManager::instance()->getFieldArtikulId());
    if (!bed) return false;
    rainCloud_ = Rain::create(0, 0);
    if (!rainCloud_) return false;
    // The loop puts the cloud back here at the start of a round and then carries it to the bed's x
    // of 160.
    addTo(this, rainCloud_, atBig(-200, -200).z(5))->setScale(byDevice(kModest));
    rainCloud_->setPhase(2);
    rainCloud_->startRain();
    addPiece(modelOf(*bed), atBig(160, -160), kModest)->playAnimation("default", false);
    demoAnimations_ = {addPiece(plantOf(demoRecipeId_), atBig(160, -160).z(1), kModest)};
    return true;
}

// --- Closing ---

void TutorialDemoWindow::removeScene() {
    // This may run twice, when safeRemove follows clcClose. The list is emptied first, and the
    // object is looked up before it is removed, so the second run finds nothing left to do.
    for (SkeletAnimation* const piece : std::exchange(demoAnimations_, {})) piece->removeFromParent();
    removePortrait(speakerFigure_);
    if (!demoObject_) return;
    // Once the farm was loaded anew, its id may be another's.
    UserController& user = *UserController::instance();
    const int demoObjectId = demoObject_->objectId;
    if (user.getMapObjectDataForObjectId(demoObjectId) == demoObject_) user.removeMapObjectData(demoObjectId);
}

void TutorialDemoWindow::clcClose(Node* sender) {
    // A second call would move the tutorial on once more.
    if (closed) return;
    // Keeps the window alive to the last line, which still reads a field after the manager has let
    // go of it.
    const engine::Ref<TutorialDemoWindow> hold(this);
    removeScene();
    disableButtons();
    // Must come before showNextStep: show gives up while there is an instance, so a demonstration
    // in the next step wouldn't appear.
    resetInstance();
    Window::clcClose(sender);
    WindowManager::instance()->removeDelegate(this);
    if (advanceOnClose_) TutorialManager::instance()->showNextStep();
}

// Clears up as clcClose does, but leaves the tutorial at its step.
void TutorialDemoWindow::safeRemove() {
    removeScene();
    resetInstance();
    FarmWindow::safeRemove();
}
