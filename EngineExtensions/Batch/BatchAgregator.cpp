/*
 * Each lookup asks the groups in turn and hands the request to the first that knows the frame
 * name. Groups are held weakly, so one that is gone is passed over.
 */
#include "EngineExtensions/Batch/BatchAgregator.h"

#include "engine/file/Missing.h"

using engine::Sprite;

BatchAgregator* BatchAgregator::create(engine::Node* parent) {
    auto* const agregator = engine::autoreleased(new BatchAgregator);
    parent->addChild(agregator);
    return agregator;
}

Batch* BatchAgregator::groupOf(const std::string& name) const {
    for (const auto& batch : batches_) {
        if (!batch) continue;
        // A group may have had its frames cleared since the last lookup, and would then not know
        // its own pictures. Filling comes first for that reason.
        batch.get()->fillSpriteframes();
        if (batch.get()->batchSpriteFrameByName(name)) return batch.get();
    }
    engine::reportMissing("picture", name);
    return nullptr;
}

Sprite* BatchAgregator::getSprite(const std::string& name) {
    Batch* const group = groupOf(name);
    return group ? group->getSprite(name) : nullptr;
}

Sprite* BatchAgregator::addSprite(const std::string& name, int z) {
    Batch* const group = groupOf(name);
    return group ? group->addSprite(name, z) : nullptr;
}
