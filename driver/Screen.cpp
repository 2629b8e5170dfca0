/*
 * Works out from the scene's tree what a player could read and press, without drawing anything.
 * buttons() and texts() walk the running scene through visit() and drop what is cut off or can't
 * be pressed now; the finders and description() build on those lists. Nothing is kept between
 * calls: a Button is a copy of that moment, and its point may be out of date once the scene has
 * moved.
 */
#include "driver/Screen.h"

#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/MapObjectButton.h"
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "engine/director/Director.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/text/BitmapLabel.h"

#include <algorithm>
#include <functional>
#include <sstream>

using engine::Director;
using engine::Node;
using engine::Point;

namespace driver::screen {

static bool contains(const std::vector<std::string>& names, const std::string& name) {
    return std::ranges::find(names, name) != names.end();
}

void visit(Node& node, const std::function<void(Node&)>& look) {
    // A hidden node hides its whole branch, so the children need not be asked.
    if (!node.isVisible()) return;
    look(node);
    if (dynamic_cast<engine::Label*>(&node)) return;
    for (const auto& child : node.getChildren()) visit(*child, look);
}

static void visitScene(const std::function<void(Node&)>& look) {
    if (Node* const scene = Director::instance().getRunningScene()) visit(*scene, look);
}

// Each round takes one gap, one tag or one character off the front. "<b>Hi</b><br> you" gives "Hi
// you": the tags vanish, <br> adds a blank, and the blank after it adds none because the text ends
// with one already.
std::string plainText(std::string_view marked) {
    std::string plain;
    while (!marked.empty()) {
        std::size_t blank = marked.front() == ' ' || marked.front() == '\n' ? 1 : 0;
        for (const std::string_view gap : {"\\n", "&nbsp;", "<br>"})
            if (marked.starts_with(gap)) blank = gap.size();
        // For a '<' that is never closed, find() gives npos, and npos + 1 wraps round to 0. It
        // then counts as an ordinary character and is kept.
        const std::size_t tag = marked.front() == '<' ? marked.find('>') + 1 : 0;
        if (blank && !plain.empty() && plain.back() != ' ') plain += ' ';
        if (!blank && !tag) plain += marked.front();
        // The 1 stands for an ordinary character, and makes sure that each round shortens the
        // text. For <br>, blank and tag are both 4, so it is taken off once.
        marked.remove_prefix(std::max<std::size_t>({blank, tag, 1}));
    }
    if (plain.ends_with(' ')) plain.pop_back();
    return withPlainSigns(plain);
}

static std::string textOf(const Node& node) {
    const auto* const label = dynamic_cast<const engine::Label*>(&node);
    return label ? plainText(label->getString()) : "";
}

// Whether the node has a size there, and neither the screen's edge nor a scroll view cuts the point off.
static bool isSeenAt(const Node& node, Point point) {
    // When two different points of the node fall on one place, its branch is scaled to nothing.
    if (node.toWorld({1, 1}) == node.toWorld({})) return false;
    for (const Node* above = node.getParent(); above; above = above->getParent()) {
        const auto* const layer = dynamic_cast<const ButtonsProtocol*>(above);
        if (layer && !layer->showsButtonsAt(point)) return false;
    }
    return engine::Rect({}, Director::instance().getWindowSize()).contains(point);
}

Point toPixels(Point point) {
    // The scene counts y upwards and the screen downwards, so y is turned over before the scaling.
    // With a window 600 high and a factor of 2, the point (10, 100) becomes (20, 1000).
    const Director& director = Director::instance();
    return Point{point.x, director.getWindowSize().height - point.y} * director.getContentScaleFactor();
}

Point pixelsAt(Point parts) {
    // The scene's lower right corner, (width, 0), turns into the screen's full size in pixels, so
    // parts of {0.5, 0.5} give its middle.
    const Point corner = toPixels({Director::instance().getWindowSize().width, 0});
    return {parts.x * corner.x, parts.y * corner.y};
}

// Where a finger presses the node, in the scene; nothing when it can't be pressed now.
static std::optional<Point> pressPoint(Node& node) {
    // The things on the map are listed apart.
    if (dynamic_cast<MapObjectButton*>(&node)) return {};
    if (const auto* const button = dynamic_cast<AButton*>(&node)) {
        const auto* const controller = dynamic_cast<ButtonsController*>(node.getParent());
        // A button works only through the controller that is its parent; without one that is
        // active and has a target, no press would arrive.
        if (!controller || !controller->getIsActive() || !controller->getTarget()) return {};
        // The position tells where the anchor is, not the middle. A button 100 wide with its
        // anchor at 0 has its centre 50 to the right of its position.
        const Point offset = Point{0.5f, 0.5f} - button->getAnchorPoint();
        const engine::Size size = button->getContentSize();
        const Point centre =
            controller->toWorld(button->getPosition() + Point{size.width * offset.x, size.height * offset.y});
        if (!button->getIsEnabled() || isPriceUnread(*button)) return {};
        if (!controller->getTarget()->showsButtonsAt(centre)) return {};
        return centre;
    }
    // A node that takes its touches itself.
    const auto* const receiver = dynamic_cast<engine::TouchReceiver*>(&node);
    if (!receiver || dynamic_cast<engine::Layer*>(&node)) return {};
    // The dispatcher hands touches only to those registered with it, so any other receiver can't
    // be pressed.
    if (!engine::TouchDispatcher::instance().isRegistered(receiver)) return {};
    return node.anchoredToWorld({});
}

static Button describe(Node& node, Point centre) {
    Button button{toPixels(centre), {}, {}, node.getTag()};
    const auto note = [&](const Node& piece) {
        if (const std::string text = textOf(piece); !text.empty()) button.captions.push_back(text);
        const auto* const sprite = dynamic_cast<const engine::Sprite*>(&piece);
        const std::string picture = sprite ? pictureNameOf(*sprite) : "";
        if (!picture.empty() && !contains(button.pictures, picture)) button.pictures.push_back(picture);
    };
    // A batch elsewhere may draw its picture.
    const auto* const scaled = dynamic_cast<ScaleButton*>(&node);
    // Noted before the walk, so that it comes first among the pictures. Should the walk meet it
    // again, the test in note() keeps it from being listed twice.
    if (scaled && scaled->getSprite()) note(*scaled->getSprite());
    if (const auto* const item = dynamic_cast<SowingButton*>(&node)) note(*item->getObjectImage());
    visit(node, note);
    return button;
}

std::string Button::name() const {
    if (!captions.empty()) return captions.front();
    return pictures.empty() ? "" : pictures.back();
}

std::vector<std::string> windows() {
    std::istringstream state(WindowManager::instance()->getWindowManagerState());
    std::vector<std::string> names;
    // Each line of the state is one window, with its class name up to the first semicolon. A line
    // without one is taken whole.
    for (std::string line; std::getline(state, line);) names.push_back(line.substr(0, line.find(';')));
    return names;
}

std::string topWindow() {
    const std::vector<std::string> all = windows();
    return all.empty() ? "" : all.back();
}

bool hasWindow(const std::string& className) { return WindowManager::instance()->haveWindow(className); }

std::vector<Button> buttons() {
    std::vector<Button> found;
    visitScene([&](Node& node) {
        const std::optional<Point> centre = pressPoint(node);
        if (centre && isSeenAt(node, *centre)) found.push_back(describe(node, *centre));
    });
    // Heights are rounded to whole pixels, so that tiny differences don't break a row: buttons at
    // 99.8 and 100.2 both stand in row 100 and go from left to right. Those at the same place keep
    // the order of the walk.
    std::ranges::stable_sort(found, {}, [](const Button& button) {
        return std::pair(std::lround(button.centre.y), button.centre.x);
    });
    return found;
}

std::optional<Button> findButton(const std::string& name, int number) {
    for (const Button& button : buttons()) {
        const bool fits = contains(button.captions, name) || contains(button.pictures, name) ||
                          contains(button.pictures, name + ".png");
        // The number goes down only at a button that fits, so 2 passes over the first and returns
        // the second. A number below 1 finds nothing.
        if (fits && --number == 0) return button;
    }
    return {};
}

// Walks the scene itself, because pressPoint() leaves such buttons out of buttons().
bool showsUnreadPrice() {
    bool found = false;
    visitScene([&](const Node& node) {
        const auto* const button = dynamic_cast<const AButton*>(&node);
        found |= button && isPriceUnread(*button);
    });
    return found;
}

// The picture must be given by its full name here; no ".png" is added as in findButton().
std::optional<Button> findTagged(const std::string& picture, int tag) {
    for (const Button& button : buttons())
        if (button.tag == tag && contains(button.pictures, picture)) return button;
    return {};
}

std::vector<std::string> texts() {
    std::vector<std::string> found;
    visitScene([&](const Node& node) {
        const std::string text = textOf(node);
        if (!text.empty() && placeOf(node)) found.push_back(text);
    });
    return found;
}

bool showsText(const std::string& text) {
    return std::ranges::any_of(texts(),
                               [&](const std::string& shown) { return shown.find(text) != shown.npos; });
}

// A single point decides: when it is cut off, the node counts as not seen, even if other parts of
// it show.
std::optional<Point> placeOf(const Node& node) {
    const Point place = node.anchoredToWorld({});
    if (!node.isInScene() || !node.isVisible() || !isSeenAt(node, place)) return {};
    return toPixels(place);
}

std::string description() {
    std::ostringstream lines;
    lines << "  windows:";
    for (const std::string& window : windows()) lines << ' ' << window;
    lines << "\n  buttons:";
    for (const Button& button : buttons())
        lines << " \"" << button.name() << "\" (" << std::lround(button.centre.x) << ' '
              << std::lround(button.centre.y) << ')';
    lines << "\n  texts:";
    for (const std::string& text : texts()) lines << " \"" << text << '"';
    return lines.str();
}

}
