#pragma once

#include "EngineExtensions/Skins/ColorGroup.h"

class GroupSprite3x;

enum StorageProgressType : int {
    StorageProgressPlain = 0,
    StorageProgressExpansion = 1, // ends in a block that stands for the room to be gained
};

// A long gauge of how full a storage is, with a scale and a red zone at its end.
class StorageBar : public ColorGroup {
public:
    static StorageBar* create(StorageProgressType kind, int width);
    void initInterface(StorageProgressType kind, int width);

    // From 0 to 1; anything else is brought into that range.
    void setValue(float value);
    // Its frame.
    GroupSprite3x* getSprite() const { return skin_; }

private:
    GroupSprite3x* skin_ = nullptr;
    Node* fill_ = nullptr;
    Node* arrows_ = nullptr;
    int fillMaxWidth_ = 0;
};
