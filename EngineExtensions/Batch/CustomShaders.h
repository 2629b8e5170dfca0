#pragma once

namespace engine {
class Sprite;
}

// Adds the game's own shader programs to the engine's shader cache, or builds them again there:
// "GoldyShader", "SpriteSeparateAlpha", "redFontShader", "shopUnactiveImageShader" and
// "MapDarkerColorShader" with the uniform "u_mixPower" from 0 to 1. They draw like the engine's own
// program for sprites. To be set as the cache's custom loader at launch.
void loadCustomShaders();

// Greys a picture, for what the player can't have yet. The sprite may be null.
void desaturateSprite(engine::Sprite* sprite);
