/*
 * Carries a window from its hidden, inactive start to its end in clcClose, which takes it out of
 * the WindowManager, detaches it and gives back the reference from new. The manager calls open and
 * close in between. Whether buttonsController is active is the state of the whole window:
 * setButtonsActive passes it on to the observers, and pushState and popState save and restore it.
 */
#include "EngineExtensions/Windows/WindowManager/Window.h"

#include "EngineExtensions/ColoredChildren.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "NQ/NQSingleton.h"
#include "engine/graphics/TextureCache.h"
#include "engine/input/TextInput.h"
#include "engine/text/BitmapLabel.h"

#include <algorithm>
#include <utility>

using engine::Node;
using engine::Ref;

float calcWindowScale() {
    // The smaller ratio lets the whole design fit: a medium device of 1136 by 640 gives min(1.18,
    // 1) = 1.
    const auto scaleFor = [](float width, float height) {
        return std::min(NQDefine::width() / width, NQDefine::height() / height);
    };
    switch (NQDefine::getDeviceType()) {
    case BigDevice:
        return scaleFor(2048, 1536);
    case MediumDevice:
        return scaleFor(960, 640);
    case SmallDevice:
        return scaleFor(480, 320);
    default:
        return 1;
    }
}

float Window::getWindowScale() {
    // -1 means not computed yet.
    if (windowScale == -1) windowScale = calcWindowScale();
    return windowScale;
}

Window::Window()
    : buttonsController(ButtonsController::create(this, true, 0)),
      proxyNode(engine::makeRef<WindowProxyNode>()) {
    setVisible(false);
    buttonsController->setIsActive(false);
    ButtonsProtocol::addChild(buttonsController.get(), 1);
    proxyNode->setWindow(this);
    proxyNode->addChild(this);
    setKeypadEnabled(true);
}

Window::~Window() {
    proxyNode->removeAllChildren();
    proxyNode->removeFromParent();
    // Somebody else may still hold the proxy, which must not point to a destroyed window.
    proxyNode->setWindow(nullptr);
    // The children go first, so that textures only they used count as unused in the next line.
    removeAllChildren();
    engine::TextureCache::instance().removeUnused();
}

Node* Window::getWindowNode() {
    proxyNode->setScale(getWindowScale());
    return proxyNode.get();
}

// --- Opening and closing ---

void Window::open() {
    enableButtons();
    setVisible(true);
}

void Window::close() {
    disableButtons();
    setVisible(false);
    engine::TextureCache::instance().removeUnused();
}

void Window::clcClose(Node*) {
    // Set at once: whoever hears of the closing may close it again.
    if (std::exchange(closed, true)) return;
    WindowManager::instance()->removeWindow(this);
    removeFromParent();
    proxyNode->removeAllChildren();
    // May destroy the window, so nothing of it may be touched after this line.
    release();
}

void Window::safeRemove() { clcClose(this); }

void Window::discard() {
    if (singltonProtocol) singltonProtocol->resetInstance();
    // The pair keeps the object until the autorelease pool drains, although clcClose releases it.
    // The qualified call below passes by the overrides of subclasses.
    retain();
    autorelease();
    Window::clcClose(this);
}

bool Window::onBackKey() {
    if (!buttonsController->getIsActive()) return false;
    // Closing may give back the last reference, and the flag is still written afterwards.
    const Ref<Window> hold(this);
    closingByBackKey = true;
    safeRemove();
    closingByBackKey = false;
    return true;
}

// --- The enabled state ---

void Window::setButtonsActive(bool active) {
    // Whoever is switched may change the sets.
    const Ref<engine::ObjectSet<ButtonsProtocol>> layers(buttonsStateObservers_.copy());
    const Ref<engine::ObjectSet<ButtonsController>> controllers(buttonsControllerStateObservers_.copy());
    // Comes first because addButtonStateObserver reads this state: an observer that joins during
    // the loops is in neither copy, yet is switched off there when the window goes off.
    buttonsController->setIsActive(active);
    for (const Ref<ButtonsProtocol>& layer : *layers)
        active ? layer->enableButtons() : layer->disableButtons();
    for (const Ref<ButtonsController>& controller : *controllers) controller->setIsActive(active);
}

// Or what is typed would still go to a field that another window covers.
static void takeKeyboardFrom(const Window* window) {
    engine::TextInputReceiver* const receiver = engine::input_method::attached();
    // Null when nothing is attached or the receiver is no node. The walk up the parents ends at
    // the window for a field inside it and at null for others, so receiver is not null below.
    const auto* node = dynamic_cast<const Node*>(receiver);
    while (node && node != window) node = node->getParent();
    if (node) receiver->detachKeyboard();
}

void Window::disableButtons() {
    setButtonsActive(false);
    takeKeyboardFrom(this);
}

void Window::enableButtons() { setButtonsActive(true); }

void Window::pushState() { buttonsStateStack_.push_back(buttonsController->getIsActive()); }

void Window::popState() {
    const bool enabled = buttonsStateStack_.empty() || buttonsStateStack_.back();
    if (!buttonsStateStack_.empty()) buttonsStateStack_.pop_back();
    // Applied even when the window is in that state already, so that observers switched on their
    // own fall in line again.
    enabled ? enableButtons() : disableButtons();
}

const engine::ObjectSet<ButtonsProtocol>& Window::getButtonsStateObservers() const {
    return buttonsStateObservers_;
}

const engine::ObjectSet<ButtonsController>& Window::getButtonsControllerStateObservers() const {
    return buttonsControllerStateObservers_;
}

// Whoever joins a window that others cover is switched off like the rest of it.

void Window::addButtonStateObserver(ButtonsProtocol* layer) {
    buttonsStateObservers_.add(layer);
    if (!buttonsController->getIsActive()) layer->disableButtons();
}

void Window::removeButtonStateObserver(ButtonsProtocol* layer) { buttonsStateObservers_.remove(layer); }

void Window::addButtonStateObserver(ButtonsController* controller) {
    buttonsControllerStateObservers_.add(controller);
    if (!buttonsController->getIsActive()) controller->setIsActive(false);
}

void Window::removeButtonStateObserver(ButtonsController* controller) {
    buttonsControllerStateObservers_.remove(controller);
}

// --- The shade ---

void Window::setBackgroundWithFunc(BackgroundMaker make) { backgroundNode = make(this); }

void Window::showBackground() {
    if (backgroundNode) backgroundNode->setVisible(true);
}

void Window::hideBackground() {
    if (backgroundNode) backgroundNode->setVisible(false);
}

// --- The node ---

void Window::addChild(Node* child, int zOrder, int tag) {
    ButtonsProtocol::addChild(child, zOrder, tag);
    if (auto* const view = dynamic_cast<ScrollView2*>(child)) addButtonStateObserver(view);
}

void Window::setOpacity(std::uint8_t opacity) {
    storeOpacity(opacity);
    setChildrenOpacity(this, opacity);
}

// Counts down to 0 at the node that is looked for.
static Node* findByNumber(const Node* parent, int& number) {
    // Visits a child, then what is below it, then its next sibling; number is shared by reference
    // and counts on across the levels. With A holding B, and C beside A, 0 finds A, 1 finds B and
    // 2 finds C.
    for (const Ref<Node>& child : parent->getChildren()) {
        if (number-- == 0) return child.get();
        if (dynamic_cast<Window*>(child.get()) || dynamic_cast<engine::Label*>(child.get())) continue;
        if (Node* const found = findByNumber(child.get(), number)) return found;
    }
    return nullptr;
}

Node* Window::elementByNumber(int number) const { return number < 0 ? nullptr : findByNumber(this, number); }
