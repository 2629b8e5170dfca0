#pragma once

#include "NQ/NQSingleton.h"
#include "engine/base/Ref.h"
#include "engine/file/Dictionary.h"
#include "engine/sprite/Sprite.h"
#include "engine/sprite/SpriteBatch.h"

#include <string>

// The landscape that people look at while the game loads. Its origin is the centre of the screen.
class LoadingScreen : public engine::Node, public NQSingleton<LoadingScreen> {
public:
    LoadingScreen();

private:
    void addSky();
    void addGround();
    void addSun();
    void addRays(engine::Sprite* sun);
    void addFlares(engine::Point sun);
    void addGrass();
    void addClouds();
    void addFigure();

    // A picture of the group "LoadingScreen".
    engine::Sprite* createSprite(const std::string& name) const;
    engine::Sprite* addSprite(const std::string& name, int zOrder, engine::Point position = {});

    engine::Ref<engine::Dictionary> frames_;
    engine::SpriteBatch* batch_ = nullptr;
    // Of the screen and of the ground, in this node's units.
    engine::Size screen_;
    engine::Size ground_;
};
