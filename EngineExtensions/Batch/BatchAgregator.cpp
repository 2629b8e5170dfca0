#include "EngineExtensions/Batch/BatchAgregator.h"

using engine::Sprite;

BatchAgregator* BatchAgregator::create(engine::Node* parent) {
    auto* const agregator = engine::autoreleased(new BatchAgregator);
    parent->addChild(agregator);
    return agregator;
}

Sprite* BatchAgregator::getSprite(const std::string& name) {
    for (const auto& batch : batches_)
        if (Sprite* const sprite = batch ? batch.get()->getSprite(name) : nullptr) return sprite;
    return nullptr;
}

Sprite* BatchAgregator::addSprite(const std::string& name, int z) {
    for (const auto& batch : batches_)
        if (Sprite* const sprite = batch ? batch.get()->addSprite(name, z) : nullptr) return sprite;
    return nullptr;
}
