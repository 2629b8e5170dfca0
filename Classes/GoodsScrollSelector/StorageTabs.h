#pragma once

#include "EngineExtensions/GameButtons/NodeSelector.h"
#include "engine/node/Node.h"

#include <string>

class Batch;
class ScaleButton;
class Window;

enum _StorageType : int { StorageNone = 0, StorageBarn = 1, StorageSilo = 2 };

// The tabs of silo and barn at the left edge of a window. Their tags are the storage types.
class StorageTabs {
public:
    // The point is the upper right corner of the upper tab. None is chosen yet.
    void addTo(Window* window, NodeSelector handler, Batch* batch, engine::Point corner);
    ScaleButton* tabOf(_StorageType storage) const { return storage == StorageSilo ? silo_ : barn_; }

    // False for the one that is chosen already, and for what is no tab.
    bool choose(const engine::Node* tab);
    _StorageType getStorageType() const { return storageType_; }
    // As the game data calls it.
    std::string getStorageName() const { return storageType_ == StorageSilo ? "silo" : "barn"; }

private:
    Batch* batch_ = nullptr;
    ScaleButton* silo_ = nullptr;
    ScaleButton* barn_ = nullptr;
    _StorageType storageType_ = StorageNone;
};
