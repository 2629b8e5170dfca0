/*
 * Turns a good's icon into a sprite with the gold shader, and yields null when the resources
 * aren't loaded or the batch has no such picture.
 */
#include "Classes/League/EggsLeague/EggsLeagueIcon.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Icons.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "engine/graphics/ShaderCache.h"

#include <string>

engine::Sprite* EggsLeagueIcon::create(Batch* icons, int resourceId) {
    if (!DataHolder::instance()->resources) {
        reportErrorAt("Classes/League/EggsLeague/EggsLeagueIcon", 15, "create", "resources is NULL");
        return nullptr;
    }
    const std::string name = resourceIcon(resourceId);
    // The frame is checked before a sprite is asked for, so callers get a null that they must
    // test, as EggsLeagueButton does.
    if (!icons || !icons->batchSpriteFrameByName(name)) return nullptr;

    engine::Sprite* const egg = icons->getSprite(name);
    egg->setShaderProgram(engine::ShaderCache::instance().get("GoldyShader"));
    if (name == kLyingEgg) {
        // The anchor lies slightly off the middle, and as the rotation turns about it, changing
        // one of the two shifts where the egg appears.
        egg->setAnchorPoint({0.5f, 0.475f});
        egg->setRotation(-85);
    }
    return egg;
}
