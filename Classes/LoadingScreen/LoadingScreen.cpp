/*
 * Paints the scene behind the loading bar and sets its parts in motion. The constructor builds
 * them in a fixed order, since addGround() stores the size by which the sun and the clouds are
 * placed. Coordinates count from the middle of the screen, in units of the window's scale. Once
 * started, the actions run without further calls. Without a batch the scene and the notice are
 * left out, and hiding or showing them does nothing.
 */
#include "Classes/LoadingScreen/LoadingScreen.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "EngineExtensions/ProgressBar/ProgressBar.h"
#include "NQ/NQDefine.h"
#include "NQ/Random.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"

#include <cmath>
#include <cstdlib>
#include <numbers>

using namespace engine;

static constexpr int kManyTimes = 2147483647;

static int randomSign() { return std::rand() % 2 ? 1 : -1; }

// The two actions have to cancel each other out, or relative moves would drift a little further
// with each round. The easing slows both ends of the swing.
static TimedAction* swing(TimedAction* there, TimedAction* back) {
    return Repeat::create(Sequence::create({EaseInOut::create(there, 2), EaseInOut::create(back, 2)}),
                          kManyTimes);
}

LoadingScreen::LoadingScreen()
    : screen_{NQDefine::width() / getWindowScale(), NQDefine::height() / getWindowScale()} {
    if (!batch) return;
    // Whatever sways would tremble on whole units.
    batch->setEnableSubpixelRender(true);
    addSky();
    addGround();
    addSun();
    addGrass();
    addClouds();
    addPicture(batch, "pugalo_static.png", at(0, 0.07f * screen_.height).z(100));
    addNoticeBelowBar();
}

void LoadingScreen::replaceAllWindows() {
    // The old windows go first, so that this one is not swept away with them.
    WindowManager::instance()->safeRemoveAllWindowsAfter(MainMapInterface::instance());
    WindowManager::instance()->addWindow(instance());
}

void LoadingScreen::close() {
    // Given up before it closes, so that the next loading gets a screen of its own.
    resetInstance();
    clcClose(this);
}

void LoadingScreen::disableButtons() {
    ProgressWindow::disableButtons();
    showBarAndNotice(false);
}

void LoadingScreen::enableButtons() {
    ProgressWindow::enableButtons();
    showBarAndNotice(true);
}

void LoadingScreen::showBarAndNotice(bool shown) {
    // Without a batch the constructor returned early, and notice_ is still null.
    if (!batch) return;
    bar->setVisible(shown);
    notice_->setVisible(shown);
}

void LoadingScreen::addSky() {
    Sprite* const sky = addPicture(batch, "preloader_sky_day.png", at(0, 0));
    // Stretched separately in each direction, with 5 percent to spare, so that the edges of the
    // screen are covered at any proportions.
    sky->setScaleX(screen_.width * 1.05f / sky->getContentSize().width);
    sky->setScaleY(screen_.height * 1.05f / sky->getContentSize().height);
}

void LoadingScreen::addGround() {
    Sprite* const ground =
        addPicture(batch, "preloader_ground.png", at(0, -screen_.height / 2).anchor(0.5f, 0));
    const float scale = screen_.width * 1.05f / ground->getContentSize().width;
    ground->setScale(scale);
    // The scaled size, not that of the picture: addSun() and addClouds() measure by it.
    ground_ = ground->getContentSize() * scale;
}

void LoadingScreen::addSun() {
    Sprite* const sun = addPicture(batch, "preloader_sun1.png", at(0, 0));
    const Size size = sun->getContentSize();
    sun->setPosition({-0.25f * ground_.width, 1.5f * size.height});

    // A child of the sun, but its negative z puts it behind; the rays lie further back still.
    Sprite* const glow = addPicture(sun, batch, "preloader_sun2.png", at(middleOf(sun)).z(-10));
    glow->runAction(RepeatForever::create(RotateBy::create(60, 360)));
    addRays(sun);
    addFlares(sun->getPosition());
}

void LoadingScreen::addRays(Sprite* sun) {
    int angle = 0;
    while (angle < 345) {
        // Steps of 15 to 30 degrees up to 345 give between 12 and 23 rays, unevenly spread. All
        // turn at one speed, so their spacing lasts.
        angle += static_cast<int>(15 + 15 * randomFraction());
        Sprite* const ray =
            addPicture(sun, batch, "preloader_ray.png", at(middleOf(sun)).anchor(0.5f, 1).z(-20));
        ray->setRotation(static_cast<float>(angle));
        ray->setOpacity(static_cast<std::uint8_t>(50 + 205 * randomFraction()));
        ray->runAction(RepeatForever::create(RotateBy::create(150, 360)));
    }
}

// Specks of light that drift away from the sun.
void LoadingScreen::addFlares(Point sun) {
    const float seconds = 300;
    for (int i = 0; i < 20; ++i) {
        const float angle = static_cast<float>(std::rand() % 360) * std::numbers::pi_v<float> / 180;
        const Point direction{std::cos(angle), std::sin(angle)};
        // Between 0.1 and 0.59 of the screen's width.
        const float distance = screen_.width * (static_cast<float>(std::rand() % 50) * 0.01f + 0.1f);

        Sprite* const flare =
            addPicture(batch, "preloader_flare.png", at(sun + direction * distance).whole().z(50));
        // Flares further out start larger, at a scale from 0.4 to 2.36, as if they had been under
        // way for longer.
        flare->setScale(4 * distance / screen_.width);
        // Two screen widths from the sun, while the flare grows tenfold and fades out in the same
        // 300 seconds.
        flare->runAction(MoveTo::create(seconds, truncated(sun + direction * (2 * screen_.width))));
        flare->runAction(ScaleBy::create(seconds, 10));
        flare->setOpacity(static_cast<std::uint8_t>(200 + std::rand() % 55));
        flare->runAction(FadeTo::create(seconds, 0));
    }
}

void LoadingScreen::addGrass() {
    const Size tuftSize = makePicture(batch, "preloader_grass.png")->getContentSize();
    // The loop below advances by this width, and with zero it would not end.
    if (tuftSize.width <= 0) return;
    float x = std::trunc(-screen_.width);
    while (x < screen_.width) {
        // Sinks the foot of the tuft below the screen by 0.2 to 0.45 of its height, so that the
        // tops stand at different levels.
        const float depth = tuftSize.height * (0.2f + 0.25f * randomFraction());
        Sprite* const tuft = addPicture(batch, "preloader_grass.png",
                                        at(x, std::trunc(-screen_.height / 2 - depth)).anchor(0.5f, 0).z(20));
        tuft->setFlipX(std::rand() % 2 != 0);

        const int angle = static_cast<int>(4 + 4 * randomFraction());
        const float side = static_cast<float>(angle * randomSign());
        // Wider swings take longer. The division is one of whole numbers: an angle of 7 and a
        // divisor of 3 give 14 / 3, so 4 seconds each way.
        const auto seconds = static_cast<float>(2 * angle / static_cast<int>(2 + 2 * randomFraction()));
        tuft->runAction(swing(RotateTo::create(seconds, side), RotateTo::create(seconds, -side)));
        // Less than a full width, so neighbouring tufts overlap and leave no gap.
        x += tuftSize.width * (0.5f + 0.25f * randomFraction());
    }
}

void LoadingScreen::addClouds() {
    // In parts of the ground's size, from the middle of the lower edge.
    const Point places[] = {{-0.37f, 1.15f}, {-0.03f, 1.4f}, {0.36f, 1.1f}};
    int number = 0;
    for (const Point place : places) {
        Sprite* const cloud =
            addPicture(batch, "preloader_cloud" + std::to_string(++number) + ".png",
                       at(place.x * ground_.width, place.y * ground_.height - screen_.height / 2).z(20));
        // From 0.03 to just under 0.1 of the ground's height; the random sign lets some clouds
        // sink first.
        const float part = static_cast<float>(std::rand() % 100) * 0.0007f + 0.03f;
        const Point rise{0, std::trunc(ground_.height * part) * static_cast<float>(randomSign())};
        // Cut to a whole number, so each way takes 1 or 2 seconds.
        const float seconds = std::trunc(static_cast<float>(std::rand() % 100) * 0.02f + 1);
        cloud->runAction(swing(MoveBy::create(seconds, rise), MoveBy::create(seconds, -rise)));
    }
}

void LoadingScreen::addNoticeBelowBar() {
    HtmlLabel* const notice = makeLabel(phrase("copyright_text"), Font::Default);
    const float height = notice->getContentSize().height;
    const float y = -screen_.height / 2 + height;
    notice_ = addTo(this, notice, at(0, y));
    // On a screen 800 high, a notice of 40 stands at -360 and a bar of 60 at -290, which leaves 20
    // between them.
    bar->setPosition({0, y + height + bar->getContentSize().height / 2});
}
