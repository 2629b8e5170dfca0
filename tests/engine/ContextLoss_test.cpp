#include "engine/director/Director.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/TextureCache.h"
#include "engine/sprite/Sprite.h"
#include "engine/sprite/SpriteBatch.h"
#include "tests/support/GlScreen.h"
#include "tests/support/LetterPicture.h"

#include <gmock/gmock.h>

using namespace engine;
