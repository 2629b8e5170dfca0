#include "Classes/Shop/Shop.h"

#include "Classes/Network/AdminDataLoader.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"
#include "tests/support/Player.h"

// A beginner's view: one thing that is new and too dear, and one that is above his level.
static const Picture picture("shop", [](Stage& stage) {
    AdminDataLoader::instance()->handOverTables();
    setPlayer(3);
    Shop::clearNew(-1);
    Shop::openAtArtikul = 72;
    stage.root().addChild(WindowManager::instance());
    WindowManager::instance()->addWindow(Shop::instance());
    stage.run(0.5f);
});
