#pragma once

#include "EngineExtensions/Batch/Batch.h"

#include <string>
#include <vector>

// Looks for a picture in several groups, in the order in which they were added.
class BatchAgregator : public engine::Node {
public:
    static BatchAgregator* create(engine::Node* parent);

    // Does not keep it alive.
    void addBatch(Batch* batch) { batches_.push_back(batch); }

    // As those of the group; null when no group knows the name.
    engine::Sprite* getSprite(const std::string& name);
    engine::Sprite* addSprite(const std::string& name, int z);

private:
    // The first that has the picture.
    Batch* groupOf(const std::string& name) const;

    std::vector<engine::WeakRef<Batch>> batches_;
};
