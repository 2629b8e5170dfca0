/*
 * Finds texts that are badly placed, by comparing rectangles and pixels in the scene. A first walk
 * through the branch, in drawing order, fills a Page with grounds, pictures, texts and button
 * pictures. Each text notes how many grounds and pictures came before it, and so the second pass
 * knows what lies below it and what above. That pass, faultsOf, measures each text against the
 * finished Page. The Page points into the nodes, so the branch must not change until proofread
 * returns.
 */
#include "driver/Proofreader.h"

#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/Layout/Placement.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "EngineExtensions/Skins/GroupSprite9x.h"
#include "driver/Screen.h"
#include "engine/director/Director.h"

#include <algorithm>
#include <cmath>
#include <vector>

using engine::Node;
using engine::Point;
using engine::Rect;
using engine::Sprite;

namespace driver {

static constexpr float kSmallestScale = 0.7f;
// The empty rim and the outline of a letter's picture, in parts of the line's height.
static constexpr float kRim = 0.1f;
// What a picture may hide of a letter, as the stroke through an old price does.
static constexpr float kMostHidden = 0.25f;

namespace {

// Something that a text may stand on. All rectangles are in the scene.
struct Ground {
    std::string name;
    Rect rect;
    bool isFrame = false;
    const Node* node = nullptr;
};

// One sprite of a label, with its rectangle already cut down by the empty rim.
struct Letter {
    const Sprite* sprite;
    Rect rect;
};

struct Text {
    const HtmlLabel* label;
    std::string words;
    std::vector<Letter> letters;
    Rect rect;
    // So many are drawn before it.
    std::size_t groundsBelow;
    // Also the index of the first picture that is drawn after the text and may cover it.
    std::size_t picturesBelow;
};

struct Page {
    std::vector<Ground> grounds;
    // Also the pieces of frames and plates.
    std::vector<const Sprite*> pictures;
    std::vector<Text> texts;
    // Compared by address with the node of a ground, to tell which grounds are buttons.
    std::vector<const Node*> buttonPictures;
};

}

// Takes two opposite corners in any order, so a mirrored node still gets a positive size.
static Rect between(Point a, Point b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

static Point middleOf(const Rect& rect) { return rect.origin.midpoint({rect.maxX(), rect.maxY()}); }

// The rim is at most half of each side, so a thin rectangle shrinks to its middle instead of
// turning inside out: a width of 6 inset by 4 loses 3 at each end and becomes 0.
static Rect inset(const Rect& rect, float by) {
    const Point rim{std::min(by, rect.size.width / 2), std::min(by, rect.size.height / 2)};
    return between(rect.origin + rim, Point{rect.maxX(), rect.maxY()} - rim);
}

static Rect rectOf(const Node& node) {
    const engine::Size size = node.getContentSize();
    return between(node.toWorld({}), node.toWorld({size.width, size.height}));
}

// Its origin is its middle.
static Rect rectOfFrame(const Node& frame) {
    const Point corner{frame.getContentSize().width / 2, frame.getContentSize().height / 2};
    return between(frame.toWorld(corner * -1), frame.toWorld(corner));
}

// Its origin is the middle of its left end.
static Rect rectOfPlate(const Node& plate) {
    const engine::Size size = plate.getContentSize();
    return between(plate.toWorld({0, -size.height / 2}), plate.toWorld({size.width, size.height / 2}));
}

// How far the rectangle sticks out of the other one.
static float excess(const Rect& inner, const Rect& outer) {
    // The largest overhang of the four sides; zero or less when the inner one fits. From 10 to 50
    // inside 0 to 45 gives 5, if the height fits.
    return std::max({outer.minX() - inner.minX(), inner.maxX() - outer.maxX(), outer.minY() - inner.minY(),
                     inner.maxY() - outer.maxY()});
}

// The length in the scene of one unit along the node's own x axis. It takes in the scales of all
// nodes above, and turning doesn't change it.
static float scaleOf(const Node& node) { return (node.toWorld({1, 0}) - node.toWorld({})).length(); }

static void collectLetters(const Node& node, float rim, std::vector<Letter>& letters) {
    for (const auto& child : node.getChildren()) {
        // An invisible child takes everything below it along.
        if (!child->isVisible()) continue;
        if (const auto* const sprite = dynamic_cast<const Sprite*>(&*child))
            letters.push_back({sprite, inset(rectOf(*sprite), rim)});
        collectLetters(*child, rim, letters);
    }
}

// False for one that a list has scrolled out of sight, wholly or in part.
static bool isScrolledIn(const Node& node, const Rect& rect) {
    const Point middle = middleOf(rect);
    // Goes on past the first list, since a list may itself stand in another, and each must show
    // the rectangle.
    for (const Node* above = node.getParent(); above; above = above->getParent()) {
        const auto* const list = dynamic_cast<const ScrollView2*>(above);
        if (!list) continue;
        const bool isVertical = list->getScrollDirection() == ScrollVertical;
        // The middle of one edge across the scrolling direction; mirrored at the centre it gives
        // the opposite edge. For y from 10 to 30 the centre is 20, and 2 * 20 - 10 is 30. Both
        // must be in view.
        const Point first = isVertical ? Point{middle.x, rect.minY()} : Point{rect.minX(), middle.y};
        if (!list->showsButtonsAt(first) || !list->showsButtonsAt(middle * 2 - first)) return false;
    }
    return true;
}

static void noteText(const HtmlLabel& label, Page& page) {
    // The counts are taken now, before anything that is drawn later joins the page.
    Text text{
        &label, screen::plainText(label.getString()), {}, {}, page.grounds.size(), page.pictures.size()};
    if (text.words.empty() || label.getOpacity() == 0 || scaleOf(label) == 0) return;
    // The label's scale goes into the rim because the letters' rectangles are in the scene.
    collectLetters(label, byDevice(56) * kRim * scaleOf(label), text.letters);
    // Drops letters that have no extent left once the rim is off. They would count as printed in
    // the check for lacking letters.
    std::erase_if(text.letters, [](const Letter& letter) { return letter.rect.size == engine::Size(); });
    if (text.letters.empty()) return;
    for (const Letter& letter : text.letters) text.rect = text.rect.united(letter.rect);
    if (isScrolledIn(label, text.rect)) page.texts.push_back(text);
}

// Pieces can hide a text and so are pictures, but the whole frame or plate is noted as the ground
// in their place.
static bool isPieceOfSkin(const Node& node) {
    return dynamic_cast<const GroupSprite9x*>(node.getParent()) ||
           dynamic_cast<const GroupSprite3x*>(node.getParent());
}

// Pictures of one height that join at their sides are one, as the halves of a plank.
static void noteGround(Ground ground, Page& page) {
    // A frame is noted even where a list cuts it off; other grounds must be fully in view.
    if (!ground.isFrame && !isScrolledIn(*ground.node, ground.rect)) return;
    for (Ground& half : page.grounds) {
        // Positive for a space between the two, negative for an overlap. A half from 0 to 100 and
        // one from 101 to 200 have a gap of 1, and both become 0 to 200.
        const float gap =
            std::max(half.rect.minX() - ground.rect.maxX(), ground.rect.minX() - half.rect.maxX());
        const bool isLevel = std::abs(half.rect.minY() - ground.rect.minY()) < 1 &&
                             std::abs(half.rect.maxY() - ground.rect.maxY()) < 1;
        // The lower limit keeps out a ground that lies within another of the same height. One from
        // 100 to 150 on a bar from 0 to 200 has a gap of -100, which is below -49, so they stay
        // apart. As the new ground grows with each join, it can reach further pieces in the same
        // loop.
        if (isLevel && !ground.isFrame && gap < 3 && gap > -ground.rect.size.width + 1)
            half.rect = ground.rect = half.rect.united(ground.rect);
    }
    page.grounds.push_back(ground);
}

// In the order of drawing.
static void read(const Node& node, Page& page) {
    if (!node.isVisible()) return;
    // Ends here for a label, so its letters don't become pictures or grounds that other texts are
    // measured against.
    if (const auto* const label = dynamic_cast<const HtmlLabel*>(&node)) return noteText(*label, page);
    if (const auto* const button = dynamic_cast<const ScaleButton*>(&node))
        page.buttonPictures.push_back(button->getSprite());

    // Children with a negative order are drawn before their parent, the others after it. Both
    // counts in a Text rest on this order.
    for (const auto& child : node.getChildren())
        if (child->getZOrder() < 0) read(*child, page);
    if (dynamic_cast<const GroupSprite9x*>(&node))
        noteGround({"its frame", rectOfFrame(node), true, &node}, page);
    if (dynamic_cast<const GroupSprite3x*>(&node))
        noteGround({"its plate", rectOfPlate(node), false, &node}, page);
    const auto* const sprite = dynamic_cast<const Sprite*>(&node);
    // A sprite that is wholly transparent neither carries nor hides a text.
    if (sprite && sprite->getOpacity() > 0) {
        if (isScrolledIn(node, rectOf(node))) page.pictures.push_back(sprite);
        if (!isPieceOfSkin(node)) noteGround({pictureNameOf(*sprite), rectOf(node), false, &node}, page);
    }
    for (const auto& child : node.getChildren())
        if (child->getZOrder() >= 0) read(*child, page);
}

// The topmost frame below the middle of the text, and the topmost picture above that frame.
static std::vector<const Ground*> groundsOf(const Text& text, const Page& page) {
    std::vector<const Ground*> found;
    // Starts at the ground drawn last before the text and goes down.
    for (std::size_t i = text.groundsBelow; i-- > 0;) {
        const Ground& ground = page.grounds[i];
        if (!ground.rect.contains(middleOf(text.rect))) continue;
        // The first hit counts whatever it is, after that only a frame. For an icon on a plate in
        // a frame this gives the icon and the frame, and passes over the plate.
        if (ground.isFrame || found.empty()) found.push_back(&ground);
        if (ground.isFrame) break;
    }
    return found;
}

static bool isTilted(const Node& node) {
    // One unit along the node's x axis may rise by 0.01 in the scene, about half a degree at full
    // scale.
    return std::abs((node.toWorld({1, 0}) - node.toWorld({})).y) > 0.01f;
}

// A count at the corner of an icon is not meant to stay on it, nor a line on scenery that sways or on a
// sunbeam.
static bool isMeantToHold(const Ground& ground, const Text& text) {
    if (ground.isFrame) return true;
    if (ground.node->getRunningActionCount() > 0 || isTilted(*ground.node)) return false;
    const engine::Size size = ground.rect.size;
    const Point offset = middleOf(text.rect) - middleOf(ground.rect);
    // Less than half as wide as the text, it can't have been made to carry it.
    if (size.width < text.rect.size.width / 2) return false;
    // A wide shape holds a text anywhere on it; a squarer one only a text near its centre. At 100
    // by 60 it counts as wide, since 100 is more than 90. At 100 by 80 the text must be less than
    // 15 off to the side and less than 28 up or down.
    return size.width > 1.5f * size.height ||
           (std::abs(offset.x) < 0.15f * size.width && std::abs(offset.y) < 0.35f * size.height);
}

// Outlined letters may stand a little above and below a bar or a plate, but keep off a frame's border.
static Rect roomOn(const Ground& ground) {
    // The negative overhang narrows a frame at its left and right; the positive one makes other
    // grounds taller.
    const Point overhang = ground.isFrame ? Point{-byDevice(6), 0} : Point{0, byDevice(10)};
    return between(ground.rect.origin - overhang, Point{ground.rect.maxX(), ground.rect.maxY()} + overhang);
}

static bool touches(const Text& text, const Rect& rect) {
    // Goes letter by letter, since the rectangle around the whole text also covers the empty ends
    // of short lines.
    return std::ranges::any_of(text.letters,
                               [&](const Letter& letter) { return letter.rect.intersects(rect); });
}

// Whether too little is left to be seen of the letter's ink.
static bool isHiddenBy(const Sprite& picture, const Letter& letter) {
    // Looks at 64 points, each in the middle of its cell. The tenth, i = 9, lies at 1.5 / 8 of the
    // width and of the height.
    constexpr int steps = 8;
    if (!letter.rect.intersects(rectOf(picture))) return false;
    int ink = 0, hidden = 0;
    for (int i = 0; i < steps * steps; ++i) {
        const Point parts = Point{i % steps + 0.5f, i / steps + 0.5f} / steps;
        const Point point =
            letter.rect.origin + Point{parts.x * letter.rect.size.width, parts.y * letter.rect.size.height};
        // Only points where the letter itself is opaque count, so a picture may cover the space
        // around the strokes.
        if (!letter.sprite->hidesAt(point)) continue;
        ++ink;
        hidden += picture.hidesAt(point);
    }
    // Of 20 points of ink, 5 may be hidden and 6 are too many. A letter without ink gives 0 > 0
    // and is never hidden.
    return hidden > kMostHidden * ink;
}

static std::vector<std::string> faultsOf(const Text& text, const Page& page) {
    std::vector<std::string> faults;
    const auto checkWithin = [&](const Rect& rect, const std::string& name) {
        // Rounding lets an overhang of less than a half pass.
        const long pixels = std::lround(excess(text.rect, rect));
        if (pixels > 0) faults.push_back("leaves " + name + " by " + std::to_string(pixels));
    };
    checkWithin({{}, engine::Director::instance().getWindowSize()}, "the screen");
    for (const Ground* const ground : groundsOf(text, page))
        if (isMeantToHold(*ground, text)) checkWithin(roomOn(*ground), ground->name);

    for (const Ground& ground : page.grounds) {
        // A text whose middle is on the button is taken for its caption and is left to the checks
        // above. The rim of a tenth of the shorter side forgives a text that only grazes a
        // neighbour.
        const bool isButton = std::ranges::count(page.buttonPictures, ground.node) > 0;
        if (isButton && !ground.rect.contains(middleOf(text.rect)) &&
            touches(text,
                    inset(ground.rect, 0.1f * std::min(ground.rect.size.width, ground.rect.size.height))))
            faults.push_back("runs into the button " + ground.name);
    }
    for (std::size_t i = text.picturesBelow; i < page.pictures.size(); ++i) {
        const Sprite& picture = *page.pictures[i];
        if (std::ranges::any_of(text.letters,
                                [&](const Letter& letter) { return isHiddenBy(picture, letter); }))
            faults.push_back("lies below " + pictureNameOf(picture));
    }
    // Starts behind the text itself, so each pair is met once. This needs the text to be an
    // element of page.texts, not a copy.
    for (const Text* other = &text + 1; other != page.texts.data() + page.texts.size(); ++other) {
        if (std::ranges::any_of(other->letters,
                                [&](const Letter& letter) { return touches(text, letter.rect); }))
            faults.push_back("lies on \"" + other->words + '"');
    }

    // The margin matches the rounding in the message: 0.696 would be told as 70 % and passes, 0.69
    // is reported as 69 %.
    if (const float scale = scaleOf(*text.label); scale < kSmallestScale - 0.005f)
        faults.push_back("is shrunk to " + std::to_string(std::lround(100 * scale)) + " %");
    std::string printed = text.words;
    // A space has no picture of its own to be counted among the letters.
    std::erase(printed, ' ');
    if (std::ssize(text.letters) < HtmlLabel::getUtf8StringLen(printed)) faults.push_back("lacks letters");
    return faults;
}

std::set<std::string> proofread(Node& branch) {
    Page page;
    read(branch, page);
    // A set, so the same fault of equal texts is told once.
    std::set<std::string> lines;
    for (const Text& text : page.texts)
        for (const std::string& fault : faultsOf(text, page)) lines.insert('"' + text.words + "\" " + fault);
    return lines;
}

}
