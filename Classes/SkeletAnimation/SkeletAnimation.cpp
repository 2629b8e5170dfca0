/*
 * Builds the layers of all animations of a skeleton and plays one animation at a time. create()
 * takes the data from the cache or the file, makes the pictures and joins the ticker, which then
 * calls animate() for each step. playAnimation chooses the layers and restarts them; animate()
 * stops the layers that are done and, after the last one, either starts over or hides them and
 * runs the callback. A callback is first pending and then armed, and only an armed one runs.
 */
#include "Classes/SkeletAnimation/SkeletAnimation.h"

#include "Classes/Benchmark/Benchmark.h"
#include "Classes/SkeletAnimation/SkeletAnimationTicker.h"
#include "EngineExtensions/ColoredChildren.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/file/Missing.h"

#include <algorithm>
#include <map>
#include <utility>

using engine::Node;
using engine::Ref;

// How far the pictures stand above the node's own place.
static constexpr float kElevation = 15;
// The callback of an animation counts only so many seconds after its start: an end that comes earlier is that
// of the animation before.
static constexpr float kArmingDelay = 0.01f;

// Data by skeleton name, shared by the players. An entry is dropped only on devices with little
// memory, when its last player goes.
static std::map<std::string, SkeletAnimation::Data> dataCache;

// The description stands beside the atlas.
std::string SkeletAnimation::atlasOf(const std::string& name) { return "GraphicDump/" + name + "/lib"; }

SkeletAnimation* SkeletAnimation::create(const std::string& name, bool batching, Batch* batch) {
    auto* const animation = engine::autoreleased(new SkeletAnimation);
    // Must be set before initWithName, since loadGraphic makes a group of its own when it finds
    // none.
    animation->batch_ = batch;
    return animation->initWithName(name, batching) ? animation : nullptr;
}

bool SkeletAnimation::checkName(const std::string& name) {
    return !NQFile::fileName(atlasOf(name) + ".bin", true).empty();
}

SkeletAnimation::SkeletAnimation() : container_(Node::create()) {
    container_->setPosition({0, kElevation});
    addChild(container_.get());
}

SkeletAnimation::~SkeletAnimation() {
    if (delegate) delegate->animationDestroyed();
    // The ticker was given the bare pointer, so it must forget it before the object is gone.
    removeFromAnimationScheduller();
    if (!Benchmark::instance()->isLowMemoryDevice()) return;
    // The layers' records share the data too. They and data_ must let go before the cache is
    // searched, or this player's own hold would keep the count above 1, the cache's own share.
    layers_.clear();
    data_.reset();
    std::erase_if(dataCache, [](const auto& entry) { return entry.second.use_count() == 1; });
}

bool SkeletAnimation::initWithName(const std::string& name, bool batching) {
    const auto cached = dataCache.find(name);
    if (cached != dataCache.end()) {
        data_ = cached->second;
    } else if (loadAnimation(name)) {
        addSkeletAnimationDataToCache(name, data_);
    } else {
        engine::reportMissing("skeleton", name);
        return false;
    }
    batching_ = batching;
    loadGraphic(name);
    SkeletAnimationTicker::instance().add(this);
    // Null here means that loadGraphic could not make a group; create() then returns null as well.
    return batch_ != nullptr;
}

// Sets data_ as well as returning it. Without a file it returns null and leaves data_ as it was.
SkeletAnimation::Data SkeletAnimation::loadAnimation(const std::string& name) {
    if (!checkName(name)) return nullptr;
    data_ = std::make_shared<SkeletAnimationData>();
    data_->create(NQFile::fileName(atlasOf(name) + ".bin"));
    return data_;
}

void SkeletAnimation::addSkeletAnimationDataToCache(const std::string& name, const Data& data) {
    dataCache[name] = data;
}

void SkeletAnimation::loadGraphic(const std::string& name) {
    Anchors anchors;
    for (const auto& graphic : data_->getGraphics()) anchors[graphic.name] = graphic.anchor;

    if (!batch_) {
        // Room for each picture name once and for each layer of each animation: 10 names and two
        // animations of 6 and 4 layers make 20. A group that was passed in keeps its own size and
        // settings.
        std::size_t capacity = anchors.size();
        for (const auto& animation : data_->getAnimations()) capacity += animation.layers.size();
        batch_ = Batch::create(container_.get(), atlasOf(name), static_cast<int>(capacity));
        if (!batch_) return;
        batch_->setEnableSubpixelRender(true);
        batch_->setEnableBatching(batching_);
    }
    if (!Benchmark::instance()->isLowMemoryDevice()) setAllowToDestroyLazySpites(false);
    for (const auto& animation : data_->getAnimations()) addAnimation(animation, anchors);
}

void SkeletAnimation::addAnimation(const SkeletAnimationData::Animation& animation, const Anchors& anchors) {
    const auto& [origin, size] = animation.box;
    const float x = origin.x + size.width / 2;
    // The container's elevation is added, because the pictures stand that much higher than the
    // node. A box with origin (-10, 60) and size 40 by 50 gives x = 10 and y = 60 - 25 + 15 = 50;
    // its mirrored frame has x = -10.
    const float y = origin.y - size.height / 2 + kElevation;
    frames_[animation.name] = {{x, y}, size};
    mirroredFrames_[animation.name] = {{-x, y}, size};

    Layers& layers = layers_[animation.name];
    int zOrder = 0;
    for (const SkeletAnimationData::Layer& layer : animation.layers) {
        // A layer without a picture or sprite is still added, with an empty name, because its
        // frames count towards the length and the end of the animation. It also uses up a z-order,
        // so the layers' numbers match their order in the data.
        std::string name = pictureOf(layer);
        LazySprite* const sprite = name.empty() ? nullptr : batch_->addLazySprite(name + ".png", zOrder);
        if (sprite)
            sprite->setAnchorPoint(anchors.at(name));
        else
            name.clear();
        // Keeps the whole data.
        const SkeletAnimationLayer::Record record(data_, &layer);
        layers.push_back(std::make_unique<SkeletAnimationLayer>(*this, record, sprite, name));
        ++zOrder;
    }
}

// A layer shows its first picture in all of its frames.
std::string SkeletAnimation::pictureOf(const SkeletAnimationData::Layer& layer) const {
    const auto first = std::ranges::find_if(layer.frames, [](const SkeletAnimationData::LayerFrame& frame) {
        return frame.graphicId != SkeletAnimationData::kNoGraphic;
    });
    return first == layer.frames.end() ? "" : data_->getSpriteNameForId(first->graphicId);
}

// --- Playing. Listeners and callbacks may release the node: it is held while they run. ---

void SkeletAnimation::playAnimation(const std::string& name, bool once, const BoundCallPtr& callback) {
    const auto found = layers_.find(name);
    if (found == layers_.end()) {
        if (!engine::MayBeMissing::holds()) reportError("Animaiton id " + name + " not found");
        return;
    }
    // once_ still belongs to the running play here. A loop of that name goes on untouched, and the
    // mode and callback given now are dropped, unless restartCache() was called before.
    if (name == animationId_ && !once_) return;
    const Ref<SkeletAnimation> hold(this);
    // Also after the name was forgotten.
    if (currentLayers_) hideLayers(*currentLayers_);
    once_ = once;
    pendingCallback_ = callback;
    if (callback) {
        runAction(engine::Sequence::create(
            {engine::Delay::create(kArmingDelay), engine::Call::create([this](Node*) { setupCallback(); })}));
    }
    animationId_ = name;
    // Points into layers_. An unordered_map keeps its values in place when others are added, so
    // the pointer holds as long as the entry does.
    currentLayers_ = &found->second;
    restartAnimation();
    longestLength_ = getLongestLayerFramesCount();
    animate();
    // Comes after the step that draws the only frame, and after restartAnimation, which clears the
    // pause. Later steps do nothing, so the end is never reached.
    if (longestLength_ == 1) isPaused = true;
}

void SkeletAnimation::restartAnimation() {
    if (!currentLayers_) return;
    finishedLayers_ = 0;
    isPaused = false;
    for (const auto& layer : *currentLayers_) layer->reloadAnimation();
    const Ref<SkeletAnimation> hold(this);
    // Told last, so that nothing here overwrites what the delegate changes, such as by playing
    // another animation.
    if (delegate) delegate->restartAnimation();
}

void SkeletAnimation::animate() {
    if (isPaused || !currentLayers_) return;
    const Ref<SkeletAnimation> hold(this);
    const Layers& layers = *currentLayers_;
    // One that was begun near its end waits for its callback to count, or nothing would follow it.
    if (once_ && pendingCallback_ && armedCallback_ != pendingCallback_ &&
        std::ranges::all_of(layers, [](const auto& layer) { return layer->isAnimationDone(); }))
        return;
    for (const auto& layer : layers) {
        // A stopped layer has been counted already and must not be counted again at the next step.
        if (!layer->isAnimationDone() || layer->isStopped()) continue;
        layer->stop();
        // With layers of 10, 24 and 24 frames, the first is hidden at its end, while the others
        // keep their last picture until all three have finished.
        if (layer->layerLength() < longestLength_) layer->hideLayer();
        if (++finishedLayers_ < static_cast<int>(layers.size())) continue;
        if (once_) {
            hideCurrentAnimation();
            // Taken out before the call, so that it runs once and what the callback itself arms
            // isn't wiped afterwards.
            if (const BoundCallPtr callback = std::exchange(armedCallback_, nullptr)) callback->call();
            return;
        }
        restartAnimation();
        // The listener has played another one.
        if (currentLayers_ != &layers) return;
    }
    // One frame a step plus those left out: a skip count of 2 moves 3 frames, and a negative one
    // counts as 0.
    for (const auto& layer : layers) layer->playFrame(std::max(skipFramesCount_, 0) + 1);
}

void SkeletAnimation::seekToFrame(int frame) {
    if (!currentLayers_) return;
    for (const auto& layer : *currentLayers_) layer->setCurrentFrame(frame);
}

void SkeletAnimation::seekToEndOfAnim() {
    if (!currentLayers_) return;
    // A layer without frames gets -1, which is ignored.
    for (const auto& layer : *currentLayers_) layer->setCurrentFrame(layer->layerLength() - 1);
}

void SkeletAnimation::hideLayers(const Layers& layers) {
    for (const auto& layer : layers) layer->hideLayer();
}

void SkeletAnimation::hideCurrentAnimation() {
    // After restartCache() the name is empty, so this does nothing, although the layers may still
    // be showing. playAnimation hides them by the pointer alone.
    if (!animationId_.empty() && currentLayers_) hideLayers(*currentLayers_);
}

void SkeletAnimation::showCurrentAnimation() {
    if (animationId_.empty() || !currentLayers_) return;
    for (const auto& layer : *currentLayers_) layer->showLayer();
}

void SkeletAnimation::hideAllAnimations() {
    for (const auto& [name, layers] : layers_) hideLayers(layers);
}

void SkeletAnimation::setFlipX(bool flip) {
    const Flip wanted = flip ? Flipped : NotFlipped;
    // The first call goes through even for false, because NeverSet equals neither value.
    if (flip_ == wanted) return;
    flip_ = wanted;
    const Ref<SkeletAnimation> hold(this);
    // Lifted for a moment, since animate() does nothing while paused and a standing animation
    // would keep its old side.
    const bool wasPaused = std::exchange(isPaused, false);
    for (const auto& [name, layers] : layers_) {
        for (const auto& layer : layers) layer->setFlipped(flip);
        animate();
    }
    // A callback may have played an animation that stands still.
    isPaused = isPaused || wasPaused;
}

// Needs the group, so it may be called only after a successful create() or once loadGraphic has
// made one.
void SkeletAnimation::setAllowToDestroyLazySpites(bool allow) { batch_->setAllowToDestroyLazySpites(allow); }

// Both must go: the armed one would run at the end, and the pending one could still be armed by
// the delay of the last play.
void SkeletAnimation::resetCompleteCallbacks() {
    pendingCallback_.reset();
    armedCallback_.reset();
}

void SkeletAnimation::removeFromAnimationScheduller() { SkeletAnimationTicker::instance().remove(this); }

// --- What is played ---

SkeletAnimationLayer* SkeletAnimation::getLayer(const std::string& animationName,
                                                const std::string& layerName) const {
    const auto animation = layers_.find(animationName);
    // Layers without a picture have empty names, so an empty name can't pick one out. Of several
    // layers with the same picture the first is returned.
    if (animation == layers_.end() || layerName.empty()) return nullptr;
    for (const auto& layer : animation->second)
        if (layer->getName() == layerName) return layer.get();
    return nullptr;
}

std::vector<int> SkeletAnimation::layerLengths(int withoutLayers, const std::source_location& caller) const {
    if (!currentLayers_) return {0};
    if (!haveAnimation(animationId_)) {
        reportError("animationId not valid: " + animationId_, caller);
        return {0};
    }
    std::vector<int> lengths;
    for (const auto& layer : *currentLayers_) lengths.push_back(layer->layerLength());
    // Keeps the list from being empty, which std::ranges::max and min don't allow. The longest
    // length passes 1, so playAnimation lets an animation without layers stand still; the shortest
    // passes 0.
    if (lengths.empty()) lengths.push_back(withoutLayers);
    return lengths;
}

int SkeletAnimation::getLongestLayerFramesCount() const { return std::ranges::max(layerLengths(1)); }

int SkeletAnimation::getShortestLayerFramesCount() const { return std::ranges::min(layerLengths(0)); }

engine::Rect SkeletAnimation::frame() const {
    const auto& frames = getFlipX() ? mirroredFrames_ : frames_;
    const auto found = frames.find(animationId_);
    return found == frames.end() ? engine::Rect() : found->second;
}

engine::Rect SkeletAnimation::getScaledFrame() const {
    const engine::Rect unscaled = frame();
    // The origin is scaled too, because it is measured from the node's own place.
    return {unscaled.origin * getScale(), unscaled.size * getScale()};
}

// --- Colour and opacity ---

void SkeletAnimation::displayedColorChanged() {
    const engine::Color color = getDisplayedColor();
    // Compared with what was last handed on, to spare the walk through all nodes below when
    // nothing has changed.
    if (color != shownColor_) {
        shownColor_ = color;
        setColorBelow(this, color);
        // A group passed to create() need not hang below this node, so it is given the colour
        // directly.
        if (batch_) batch_->setColor(color);
    }
    const std::uint8_t opacity = getDisplayedOpacity();
    if (opacity != shownOpacity_) {
        shownOpacity_ = opacity;
        setOpacityBelow(this, opacity);
        // The pictures have an opacity of their own in each frame.
        for (const auto& [name, layers] : layers_)
            for (const auto& layer : layers) layer->updateOpacity();
    }
}
