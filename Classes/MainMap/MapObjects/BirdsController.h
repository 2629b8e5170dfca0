#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"

#include <map>

class BirdMapObject;
class DecorMapObject;

// Which bird sits on which decoration, or is on its way there.
class BirdsController : public NQSingleton<BirdsController>, public CallerProtocol {
public:
    // One of those on the map that are made for birds; null for none.
    static DecorMapObject* findBirdPlace();

    // Until the pair is broken, the bird flies off when the decoration is disturbed.
    void createPair(BirdMapObject* bird, DecorMapObject* decoration);
    void breakPair(BirdMapObject* bird) { decorations_.erase(bird); }

private:
    void startleBirds(DecorMapObject* decoration);

    std::map<BirdMapObject*, DecorMapObject*> decorations_;
};
