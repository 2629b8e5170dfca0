#include "Classes/LoadingScreen/LoadingScreen.h"

#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"

#include <cmath>
#include <cstdlib>
#include <numbers>

using namespace engine;

static constexpr int kCapacity = 50;
static constexpr int kManyTimes = 2147483647;
static constexpr Point kLowerEdge{0.5f, 0};

// From 0 to below 1.
static float randomPart() { return static_cast<float>(std::rand() / 2147483648.0); }

static int randomSign() { return std::rand() % 2 ? 1 : -1; }

static Point truncated(Point point) { return {std::trunc(point.x), std::trunc(point.y)}; }

static TimedAction* swing(TimedAction* there, TimedAction* back) {
    return Repeat::create(Sequence::create({EaseInOut::create(there, 2), EaseInOut::create(back, 2)}),
                          kManyTimes);
}

LoadingScreen::LoadingScreen()
    : batch_(Batch::create(this, "LoadingScreen", kCapacity)), screen_{NQDefine::width() / getWindowScale(),
                                                                       NQDefine::height() /
                                                                           getWindowScale()} {
    if (!batch_) return;
    // Whatever sways would tremble on whole units.
    batch_->setEnableSubpixelRender(true);
    addSky();
    addGround();
    addSun();
    addGrass();
    addClouds();
    addFigure();
}

Sprite* LoadingScreen::addSprite(const std::string& name, int zOrder, Point position) {
    Sprite* const sprite = batch_->addSprite(name, zOrder);
    sprite->setPosition(position);
    return sprite;
}

void LoadingScreen::addSky() {
    Sprite* const sky = addSprite("preloader_sky_day.png", 0);
    sky->setScaleX(screen_.width * 1.05f / sky->getContentSize().width);
    sky->setScaleY(screen_.height * 1.05f / sky->getContentSize().height);
}

void LoadingScreen::addGround() {
    Sprite* const ground = addSprite("preloader_ground.png", 0, {0, -screen_.height / 2});
    ground->setAnchorPoint(kLowerEdge);
    const float scale = screen_.width * 1.05f / ground->getContentSize().width;
    ground->setScale(scale);
    ground_ = ground->getContentSize() * scale;
}

void LoadingScreen::addSun() {
    Sprite* const sun = addSprite("preloader_sun1.png", 0);
    const Size size = sun->getContentSize();
    sun->setPosition({-0.25f * ground_.width, 1.5f * size.height});

    Sprite* const glow = batch_->getSprite("preloader_sun2.png");
    glow->setPosition({size.width / 2, size.height / 2});
    glow->runAction(RepeatForever::create(RotateBy::create(60, 360)));
    sun->addChild(glow, -10);
    addRays(sun);
    addFlares(sun->getPosition());
}

void LoadingScreen::addRays(Sprite* sun) {
    const Size size = sun->getContentSize();
    int angle = 0;
    while (angle < 345) {
        angle += static_cast<int>(15 + 15 * randomPart());
        Sprite* const ray = batch_->getSprite("preloader_ray.png");
        ray->setAnchorPoint({0.5f, 1});
        ray->setPosition({size.width / 2, size.height / 2});
        ray->setRotation(static_cast<float>(angle));
        ray->setOpacity(static_cast<std::uint8_t>(50 + 205 * randomPart()));
        ray->runAction(RepeatForever::create(RotateBy::create(150, 360)));
        sun->addChild(ray, -20);
    }
}

// Specks of light that drift away from the sun.
void LoadingScreen::addFlares(Point sun) {
    const float seconds = 300;
    for (int i = 0; i < 20; ++i) {
        const float angle = static_cast<float>(std::rand() % 360) * std::numbers::pi_v<float> / 180;
        const Point direction{std::cos(angle), std::sin(angle)};
        const float distance = screen_.width * (static_cast<float>(std::rand() % 50) * 0.01f + 0.1f);

        Sprite* const flare = addSprite("preloader_flare.png", 50, truncated(sun + direction * distance));
        flare->setScale(4 * distance / screen_.width);
        flare->runAction(MoveTo::create(seconds, truncated(sun + direction * (2 * screen_.width))));
        flare->runAction(ScaleBy::create(seconds, 10));
        flare->setOpacity(static_cast<std::uint8_t>(200 + std::rand() % 55));
        flare->runAction(FadeTo::create(seconds, 0));
    }
}

void LoadingScreen::addGrass() {
    static const Size tuftSize = batch_->getSprite("preloader_grass.png")->getContentSize();
    float x = std::trunc(-screen_.width);
    while (x < screen_.width) {
        const float depth = tuftSize.height * (0.2f + 0.25f * randomPart());
        Sprite* const tuft =
            addSprite("preloader_grass.png", 20, {x, std::trunc(-screen_.height / 2 - depth)});
        tuft->setAnchorPoint(kLowerEdge);
        tuft->setFlipX(std::rand() % 2 != 0);

        const int angle = static_cast<int>(4 + 4 * randomPart());
        const float side = static_cast<float>(angle * randomSign());
        const auto seconds = static_cast<float>(2 * angle / static_cast<int>(2 + 2 * randomPart()));
        tuft->runAction(swing(RotateTo::create(seconds, side), RotateTo::create(seconds, -side)));
        x += tuftSize.width * (0.5f + 0.25f * randomPart());
    }
}

void LoadingScreen::addClouds() {
    // In parts of the ground's size, from the middle of the lower edge.
    const Point places[] = {{-0.37f, 1.15f}, {-0.03f, 1.4f}, {0.36f, 1.1f}};
    int number = 0;
    for (const Point place : places) {
        Sprite* const cloud =
            addSprite("preloader_cloud" + std::to_string(++number) + ".png", 20,
                      {place.x * ground_.width, place.y * ground_.height - screen_.height / 2});
        const float part = static_cast<float>(std::rand() % 100) * 0.0007f + 0.03f;
        const Point rise{0, std::trunc(ground_.height * part) * static_cast<float>(randomSign())};
        const float seconds = std::trunc(static_cast<float>(std::rand() % 100) * 0.02f + 1);
        cloud->runAction(swing(MoveBy::create(seconds, rise), MoveBy::create(seconds, -rise)));
    }
}

void LoadingScreen::addFigure() { addSprite("pugalo_static.png", 100, {0, 0.07f * screen_.height}); }
