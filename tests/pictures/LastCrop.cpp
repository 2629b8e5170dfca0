/*
 * Draws the window about the last crop for resource 101, with only the two resource tables loaded.
 */
#include "Classes/LastCrop/LastCrop.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/Network/AdminDataLoader.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"

static const Picture picture("last-crop", [](Stage& stage) {
    // Both tables are set before init(), which is given no more than an id and has to find the
    // resource by it.
    DataHolder::instance()->setTable(&DataHolder::resources, AdminDataLoader::getAmf("resources"));
    DataHolder::instance()->setTable(&DataHolder::clientResources,
                                     AdminDataLoader::getAmf("clientResources"));
    stage.root().addChild(WindowManager::instance());
    LastCrop::instance()->init(101);
    WindowManager::instance()->addWindow(LastCrop::instance());
    stage.run(0.65f);
});
