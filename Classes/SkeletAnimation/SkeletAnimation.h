#pragma once

#include "Classes/SkeletAnimation/SkeletAnimationData.h"
#include "Classes/SkeletAnimation/SkeletAnimationLayer.h"
#include "Classes/SkeletAnimation/SkeletAnimationProtocol.h"
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/CallerManager/BoundCall.h"
#include "engine/node/ColorNode.h"

#include <memory>
#include <source_location>
#include <string>
#include <unordered_map>
#include <vector>

// Shows a skeleton of the folder "GraphicDump" and plays its animations, 24 frames a second.
class SkeletAnimation : public engine::ColorNode, public CallerProtocol {
public:
    using Data = std::shared_ptr<SkeletAnimationData>;

    // Null when there is no such skeleton. Without a group for its pictures it makes one of its own.
    static SkeletAnimation* create(const std::string& name, bool batching = true, Batch* batch = nullptr);
    // Whether there is such a skeleton.
    static bool checkName(const std::string& name);
    // The group of its pictures.
    static std::string atlasOf(const std::string& name);
    SkeletAnimation();
    ~SkeletAnimation() override;
    bool initWithName(const std::string& name, bool batching);

    // Once: the layers are hidden at the end, then the callback runs. Otherwise it loops, and playing it
    // again changes nothing. An animation of a single frame stands still: it has no end.
    void playAnimation(const std::string& name, bool once, const BoundCallPtr& callback = {});
    // Sets the animation back to its first frame, which shows at the next step.
    void restartAnimation();
    // Forgets what is played, so that the next play starts anew.
    void restartCache() { animationId_.clear(); }
    // Each layer is set to that frame; negative numbers are ignored.
    void seekToFrame(int frame);
    void seekToEndOfAnim();
    // One step; the ticker calls it.
    void animate();

    void hideCurrentAnimation();
    void showCurrentAnimation();
    void hideAllAnimations();

    // The name of what is played.
    virtual std::string getAnimationId() const { return animationId_; }
    bool haveAnimation(const std::string& name) const { return layers_.count(name) > 0; }
    // Layers are named after their pictures. Null for unknown names.
    SkeletAnimationLayer* getLayer(const std::string& animationName, const std::string& layerName) const;
    // The length of the animation that is played; 0 before any.
    int getLongestLayerFramesCount() const;
    int getShortestLayerFramesCount() const;
    // Around the animation that is played, in the node's coordinates; empty without one.
    virtual engine::Rect frame() const;
    virtual engine::Rect getScaledFrame() const;

    void setFlipX(bool flip);
    bool getFlipX() const { return flip_ == Flipped; }
    // How many frames each step leaves out.
    virtual void setSkipFramesCount(int count) { skipFramesCount_ = count; }
    virtual int getSkipFramesCount() const { return skipFramesCount_; }
    // While off, only first frames are drawn: for animations out of sight.
    void setIsUpdateAnimationSprites(bool on) { updateSprites_ = on; }
    bool getIsUpdateAnimationSprites() const { return updateSprites_; }
    void setAllowToDestroyLazySpites(bool allow);

    void resetCompleteCallbacks();
    // Makes the callback of the last play the one that runs at the end.
    void setupCallback() { armedCallback_ = pendingCallback_; }
    // The animation stands still from now on.
    void removeFromAnimationScheduller();

    // The group of its pictures; owners may take further ones from it.
    Batch* getBatch() const { return batch_.get(); }
    // Holds the pictures, 15 units above the node's own place; owners may move it.
    engine::Node* getContainer() const { return container_.get(); }

    // The steps of loading. Files are read once for all players of a skeleton.
    using Anchors = std::unordered_map<std::string, engine::Point>;
    Data loadAnimation(const std::string& name);
    static void addSkeletAnimationDataToCache(const std::string& name, const Data& data);
    void loadGraphic(const std::string& name);
    void addAnimation(const SkeletAnimationData::Animation& animation, const Anchors& anchors);
    virtual Data getAnimationData() const { return data_; }
    virtual void setAnimationData(const Data& data) { data_ = data; }

    SkeletAnimationProtocol* delegate = nullptr;
    // While set, steps do nothing. Each play clears it.
    bool isPaused = false;

protected:
    // Colour and opacity reach everything below this node.
    void displayedColorChanged() override;

private:
    using Layers = std::vector<std::unique_ptr<SkeletAnimationLayer>>;
    enum Flip { NeverSet, Flipped, NotFlipped };

    std::string pictureOf(const SkeletAnimationData::Layer& layer) const;
    static void hideLayers(const Layers& layers);
    // The lengths of the layers that are played; never empty.
    std::vector<int> layerLengths(int withoutLayers,
                                  const std::source_location& caller = std::source_location::current()) const;

    engine::Ref<engine::Node> container_;
    engine::Ref<Batch> batch_;
    Data data_;
    std::unordered_map<std::string, Layers> layers_;
    std::unordered_map<std::string, engine::Rect> frames_;
    std::unordered_map<std::string, engine::Rect> mirroredFrames_;
    std::string animationId_;
    Layers* currentLayers_ = nullptr;
    BoundCallPtr pendingCallback_;
    BoundCallPtr armedCallback_;
    int finishedLayers_ = 0;
    int longestLength_ = 0;
    int skipFramesCount_ = 0;
    Flip flip_ = NeverSet;
    // The colour that was handed on to the nodes below.
    engine::Color shownColor_;
    std::uint8_t shownOpacity_ = 255;
    bool once_ = false;
    bool batching_ = true;
    bool updateSprites_ = true;
};
