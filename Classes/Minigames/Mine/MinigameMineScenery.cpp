/*
 * Builds what the player sees of the mine's game and plays its short effects. The constructor
 * calls addInterface and addShaft, and the latter also sets values the game reckons with, such as
 * tramRect_, halfRange_ and trackY_, so moving or resizing a picture there can change what is
 * caught. A picture's content size leaves out its scale, which is why the rails and the frame
 * multiply it by scale_ before other things are placed by them. Blasts and flying scores remove
 * themselves when they end.
 */
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Minigames/Mine/MinigameMine.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"

#include <cmath>

using engine::Point;
using engine::Size;
using engine::Sprite;

static constexpr int kInterfaceZOrder = 1000;
// The seconds of each of the three moves of a flying score.
static constexpr float kFlightStep = 0.2f;

// Hands the node back, so that a picture can be made, scaled and stored in one expression.
template <class T>
static T* scaled(T* node, float scale) {
    node->setScale(scale);
    return node;
}

static Sprite* tiledOver(Size area, const std::string& file) {
    Sprite* const picture = skinPicture(file, Tiling::Both);
    // With tiling on, a rectangle larger than the picture repeats it over the area instead of
    // stretching it.
    picture->setTextureRect({{}, area});
    return picture;
}

static engine::TimedAction* rise(float big, float medium, float small) {
    return engine::MoveBy::create(kFlightStep, {0, byDevice(big, medium, small)});
}

void MinigameMine::addInterface() {
    const float margin = byDevice(8);
    const float right = winSize_.width / 2 - margin;
    const float top = winSize_.height / 2 - margin;
    Batch* const batch = addBatch(this, "Interface", kInterfaceZOrder);
    buttonsController->setZOrder(kInterfaceZOrder);
    pauseButton_ = scaled(
        addButton(this, &MinigameBase::onPause, batch, "btn_pause.png", at(right, top).anchor(1, 1)), scale_);
    // It only balances the other one.
    auto* const settingsButton =
        ScaleButton::create(makePicture(batch, "btn_settings.png"), this, NodeSelector());
    addTo(buttonsController, scaled(settingsButton, scale_), at(-right, top).anchor(0, 1));

    const auto addPlate = [&](const Placement& place) {
        return scaled(addPicture(this, batch, "score_plate.png", place.z(kInterfaceZOrder)), scale_);
    };
    Sprite* const scorePlate = addPlate(at(-margin, top).anchor(1, 1));
    Sprite* const massPlate = addPlate(at(margin, top).anchor(0, 1));
    // Left unscaled, because the labels are children of the plate and are scaled along with it.
    // Both plates use the same picture, so the two places below serve for both.
    const Size plate = scorePlate->getContentSize();
    const Placement caption = at(2 * margin, plate.height / 2).anchor(0, 0.5f);
    const Placement number = at(plate.width - 5 * margin, plate.height / 2 - margin).anchor(1, 0.5f);
    // On a plate 200 wide the caption gets at most 70, which leaves room for the number, growing
    // leftwards from its right end.
    shrinkToFit(addLabel(scorePlate, phrase("minigame_score") + ":", Font::Default, caption),
                0.35f * plate.width);
    scoreLabel_ = addLabel(scorePlate, "0", Font::Default, number);
    addPicture(massPlate, batch, "wagon_icon.png", caption);
    massLabel_ = addLabel(massPlate, "", Font::Default, number);
}

void MinigameMine::showLoad() {
    scoreLabel_->setString(std::to_string(score_));
    // The mass can pass the capacity, as in 13/10, because the last rock is taken whole.
    massLabel_->setString(std::to_string(mass_) + "/" + std::to_string(capacity_));
}

void MinigameMine::addShaft() {
    const float width = std::trunc(byDevice(2048) * scale_);
    const float floor = -winSize_.height / 2;
    // A shaft 2048 wide gives 512 to either side, so the tram and the columns keep to its middle
    // half.
    halfRange_ = static_cast<int>(width) / 4;
    // The layer lies at the board's centre, so that the rocks' places can be compared with
    // tramRect_ directly. Its z of 10 keeps them behind the tram at 90.
    dropLayer_ = addTo(this, Node::create(), at(0, 0).z(10));
    Batch* const gameBatch = addBatch(this, "MinigameMine", 100);

    addTo(this, tiledOver(winSize_, "mine_side_color.png"), at(0, 0).z(-5));
    addTo(this, tiledOver({width, winSize_.height}, "mine_back_color.png"), at(0, 0).z(-2));
    Sprite* const rails =
        scaled(addPicture(this, gameBatch, "mine_left_track.png", at(0, floor).anchor(1, 0)), scale_);
    scaled(addPicture(this, gameBatch, "mine_right_track.png", at(0, floor).anchor(0, 0)), scale_);
    const float railHeight = rails->getContentSize().height * scale_;
    // On a screen 1000 high with rails 100 high, floor is -500 and rocks break at -450.
    trackY_ = floor + railHeight * 0.5f;

    Sprite* const gloom = makePicture(gameBatch, "mine_back_gradient.png");
    const Size gloomSize = gloom->getContentSize();
    // An empty picture would divide by zero. Only the width is stretched, so the place below uses
    // the height as it is.
    if (gloomSize.width > 0) gloom->setScaleX(width / gloomSize.width);
    addTo(this, gloom, at(0, floor + railHeight + gloomSize.height / 2).whole().z(-1));
    addShaftFrame(gameBatch, width);

    tram_ = addAnimation(this, "minigame_tram", {}, 90);
    const Size tramSize = tram_ ? tram_->frame().size * animationScale_ : Size();
    // With the same numbers and a tram 200 high, its centre is at -370 and its upper edge at -270,
    // so rocks meet the tram before they reach the track.
    tramRect_ = {{0, floor + railHeight * 0.3f + tramSize.height / 2}, tramSize};
    // With no time passed this only puts the tram at its starting place.
    moveTram(0);

    for (SkeletAnimation* const dweller :
         {addAnimation(this, "minigame_spider", {-0.45f * width, 0.3f * winSize_.height}, 101),
          addAnimation(this, "minigame_bat", {0.3f * width, 0.45f * winSize_.height}, 102)}) {
        // Replaces the scale that addAnimation has set.
        if (dweller) dweller->setScale(animationScale_ / 2);
    }
}

void MinigameMine::addShaftFrame(Batch* gameBatch, float width) {
    const auto addPiece = [&](const char* name, const Placement& place) {
        return scaled(addPicture(gameBatch, name, place.z(110)), scale_);
    };
    // The middle piece is placed by this size: its top is level with the top of the left piece,
    // which is centred on height 0.
    const Size left = addPiece("mine_left.png", at(-width / 2 - byDevice(32) * scale_, 0).anchor(0, 0.5f))
                          ->getContentSize() *
                      scale_;
    // It begins a little within the left piece, so that no seam shows.
    addPiece("mine_center.png",
             at(-width / 2 - byDevice(40) * scale_ + left.width, left.height / 2).anchor(0, 1));
    addPiece("mine_right.png", at(width / 2 + byDevice(66) * scale_, 0).anchor(1, 0.5f));
}

// Null when there is no such skeleton.
SkeletAnimation* MinigameMine::addAnimation(Node* parent, const std::string& name, Point position, int z) {
    SkeletAnimation* const animation = SkeletAnimation::create(name);
    if (!animation) return nullptr;
    animation->playAnimation("default", false);
    return addTo(parent, scaled(animation, animationScale_), at(position).z(z));
}

void MinigameMine::playBlastAnimation(Point point, bool isBomb) {
    const char* const name = isBomb ? "minigame_bomb_blast" : "minigame_stone_blast";
    SkeletAnimation* const blast = addAnimation(dropLayer_, name, {point.x, point.y + byDevice(64)}, 0);
    if (!blast) return;
    // addAnimation has begun a loop, which would never end.
    blast->restartCache();
    // Plays once and then removes the node, so that blasts do not pile up in dropLayer_.
    blast->playAnimation("default", true, BoundCallCreator::create(blast, &Node::removeFromParent, true));
}

void MinigameMine::showFlyScore(Point point, int score) {
    using engine::FadeTo;
    using engine::Sequence;
    // Each label gets actions of its own. It grows from a fifth to its full size, fades in and
    // rises, all starting together, and is removed when the three moves of the rise end after 0.6
    // seconds.
    const auto fly = [&](engine::Color color, int z, engine::TimedAction* fading,
                         engine::TimedAction* rising) {
        HtmlLabel* const label = addLabel(this, "+" + std::to_string(score), Font::Caption, at(point).z(z));
        label->setColor(color);
        label->setOpacity(0);
        label->setScale(0.2f * scale_);
        label->runAction(engine::ScaleTo::create(kFlightStep, scale_));
        label->runAction(fading);
        label->runAction(Sequence::create({rising, engine::RemoveSelf::create()}));
    };
    fly({255, 224, 0}, 1000, FadeTo::create(kFlightStep, 255),
        Sequence::create({rise(30, 15, 7), rise(130, 65, 32), rise(40, 20, 10)}));
    // The dark copy behind lags and then catches up: with the largest values the bright label is
    // at 30, 160 and 200 after each move, this one at 30, 120 and 200. It stops at an opacity of
    // 170, so it stays fainter.
    fly({102, 26, 51}, 990,
        Sequence::create({FadeTo::create(kFlightStep, 128), FadeTo::create(kFlightStep, 170)}),
        Sequence::create({rise(30, 15, 7), rise(90, 45, 22), rise(80, 40, 20)}));
}
