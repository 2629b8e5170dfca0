/*
 * Lays out skeletons, their cells and captions on a sheet that grows downwards, and makes the
 * still skeletons too. An exhibit is built around the origin of its own stand while its bounds are
 * gathered; takeRoom() then finds a place for a box of that size, and the stand is moved there.
 * Pen and size move on with each piece, so save() has to come last: it needs the final size.
 */
#include "tests/pictures/SkeletonPoster.h"

#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "engine/node/ColorLayer.h"
#include "tests/pictures/Picture.h"

#include <algorithm>
#include <stdexcept>

using engine::ColorLayer;
using engine::Node;
using engine::Point;
using engine::Rect;
using engine::Size;

// The margin is added on both sides of a piece, so neighbours in a row have 24 between them.
static constexpr float kWidth = 1920, kMargin = 12, kCaptionHeight = 22;

namespace {

// Starts as a point at the origin and not as nothing, so the origin is inside even if no piece
// covers it.
struct Bounds {
    float left = 0, right = 0, bottom = 0, top = 0;

    void include(Point middle, Size size) {
        left = std::min(left, middle.x - size.width / 2);
        right = std::max(right, middle.x + size.width / 2);
        bottom = std::min(bottom, middle.y - size.height / 2);
        top = std::max(top, middle.y + size.height / 2);
    }
};

}

static void addRectangle(Node* parent, const Rect& rect, engine::ColorAlpha color, int z = 0) {
    ColorLayer* const layer = ColorLayer::create(color, rect.size);
    layer->setPosition(rect.origin);
    parent->addChild(layer, z);
}

// A node whose units are cells, as on the map.
static Node* addGrid(Node* parent) {
    Node* const grid = Node::create();
    // The length of the step (30, 15) from one cell to the next, with which add() reckons its
    // bounds: the root of 30 * 30 + 15 * 15 is 33.54102. The two must change together.
    grid->setScale(33.54102f);
    grid->setRotationX(63.435f);
    grid->setRotationY(26.565f);
    parent->addChild(grid, -1);
    return grid;
}

static HtmlLabel* makeLabel(const std::string& text) {
    HtmlLabel* const label = HtmlLabel::create(text, "font_default.fnt");
    label->setScale(0.7f);
    return label;
}

SkeletonPoster::SkeletonPoster(Stage& stage, bool night)
    : stage_(stage), night_(night), sheet_(Node::create()) {
    stage_.root().addChild(sheet_.get());
}

// Without this the sheet would still hang on the stage when a second poster is begun, as for the
// night.
SkeletonPoster::~SkeletonPoster() { sheet_->removeFromParent(); }

void SkeletonPoster::add(const Exhibit& exhibit) {
    Node* const stand = Node::create();
    sheet_->addChild(stand);
    Node* const grid = addGrid(stand);
    Bounds bounds;
    for (int i = 0; i < exhibit.width; ++i) {
        for (int j = 0; j < exhibit.height; ++j) {
            // A side of 0.94 leaves gaps of 0.06 between the cells, through which the ground
            // shows.
            addRectangle(grid, Rect(i - 0.47f, -j - 0.47f, 0.94f, 0.94f), lit({0xa5, 0xd8, 0x6e, 255}));
            // On the screen a cell is a diamond 60 wide and 30 high; that of i = 2, j = 1 has its
            // middle at (30, -45).
            bounds.include(Point(30 * (i - j), -15 * (i + j)), {60, 30});
        }
    }
    for (SkeletAnimation* const skeleton : exhibit.skeletons) {
        stand->addChild(skeleton);
        const auto [middle, size] = skeleton->frame();
        bounds.include(middle, size);
        if (exhibit.showsBox)
            addRectangle(stand, {middle - Point(size.width, size.height) * 0.5f, size}, {255, 255, 255, 60},
                         -1);
    }
    HtmlLabel* const caption = makeLabel(exhibit.caption);
    caption->setAnchorPoint({0.5f, 0.5f});
    // Centred below all that the bounds hold so far. They take in the caption afterwards, so a
    // long one widens the exhibit.
    caption->setPosition({(bounds.left + bounds.right) / 2, bounds.bottom - kCaptionHeight / 2});
    stand->addChild(caption);
    bounds.include(caption->getPosition(),
                   {caption->getContentSize().width * caption->getScale(), kCaptionHeight});

    const Point corner = takeRoom({bounds.right - bounds.left, bounds.top - bounds.bottom});
    // The corner is meant for the upper left of the bounds, but a stand is placed by its origin:
    // corner (12, -12) with left -60 and top 15 gives (72, -27).
    stand->setPosition({std::round(corner.x - bounds.left), std::round(corner.y - bounds.top)});
}

void SkeletonPoster::addText(const std::string& text) {
    HtmlLabel* const label = makeLabel(text);
    label->setAnchorPoint({0, 1});
    label->setPosition(takeRoom(label->getContentSize() * label->getScale()));
    sheet_->addChild(label);
}

// Goes below everything placed so far, as size_.height reaches to the lowest piece; a second call
// in a row changes nothing.
void SkeletonPoster::newRow() { pen_ = {0, size_.height}; }

Point SkeletonPoster::takeRoom(Size size) {
    // A piece that is wider than the sheet still gets a row, and widens size_ beyond kWidth.
    if (pen_.x + size.width + 2 * kMargin > kWidth) newRow();
    // The pen counts downwards while the stage's y grows upwards, hence the minus signs.
    const Point corner{pen_.x + kMargin, -pen_.y - kMargin};
    pen_.x += size.width + 2 * kMargin;
    // The highest piece decides where the next row begins: heights of 100 and 60 in the first row
    // leave size_.height at 124.
    size_ = {std::max(size_.width, pen_.x), std::max(size_.height, pen_.y + size.height + 2 * kMargin)};
    return corner;
}

engine::ColorAlpha SkeletonPoster::lit(engine::ColorAlpha color) const {
    // Rounds down: a red of 165 becomes 165 * 120 / 255 = 77 at night.
    const auto times = [](int channel, int part) { return static_cast<std::uint8_t>(channel * part / 255); };
    return night_ ? engine::ColorAlpha{times(color.r, 120), times(color.g, 135), times(color.b, 190), color.a}
                  : color;
}

void SkeletonPoster::save(const std::string& step) {
    // The ground can be added only now that the size is final; z -1 puts it beneath the stands.
    addRectangle(sheet_.get(), {{0, -size_.height}, size_}, lit({0x7f, 0xbf, 0x4d, 255}), -1);
    stage_.savePoster(size_, step);
}

static SkeletAnimation* makeSkeleton(const std::string& name) {
    SkeletAnimation* const skeleton = SkeletAnimation::create(name);
    if (!skeleton) throw std::runtime_error("there is no skeleton " + name);
    return skeleton;
}

SkeletAnimation* frozenSkeleton(const std::string& name, const std::string& animation, float part) {
    SkeletAnimation* const skeleton = makeSkeleton(name);
    skeleton->playAnimation(animation, false);
    // The last frame is the count less one: part 0.5 of 41 frames seeks frame 20.
    skeleton->seekToFrame(
        static_cast<int>(part * static_cast<float>(skeleton->getLongestLayerFramesCount() - 1)));
    skeleton->isPaused = true;
    return skeleton;
}

std::vector<std::string> animationsOf(const std::string& skeleton) {
    std::vector<std::string> names;
    const SkeletAnimation::Data data = makeSkeleton(skeleton)->getAnimationData();
    for (const auto& animation : data->getAnimations()) names.push_back(animation.name);
    return names;
}
