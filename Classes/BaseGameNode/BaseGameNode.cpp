#include "Classes/BaseGameNode/BaseGameNode.h"

#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/SoundController/SoundController.h"
#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/sprite/Sprite.h"

#include <cstdlib>

static constexpr int kSecondsOfAWeek = 604800;
static constexpr int kWindowsZOrder = 2147483643;
static constexpr int kDropsZOrder = 2147483647;

static void defaultButtonClickSound(AButton*) { SoundController::instance()->playSound("ClickInWindow"); }

void BaseGameNode::initialize() {
    checkDeviceTypeCompatibility();
    addChild(WindowManager::instance(), kWindowsZOrder);
    addChild(DropController::instance(), kDropsZOrder);
    WindowManager::instance()->addWindow(LoadingScreen::instance());
    AButton::setDefaultClickSound(defaultButtonClickSound);
    cleanOldChashedData();
    AdminDataLoader::instance()->preloadAmf();
}

void BaseGameNode::checkDeviceTypeCompatibility() {
    // There are no pictures of the big class.
    if (NQDefine::isBigDevice()) NQDefine::setDeviceType(MediumDevice);
    if (engine::Sprite::create("Interface.pvr")) return;
    if (NQDefine::isMediumDevice()) {
        NQDefine::setDeviceType(SmallDevice);
        reportError("Can't load medium content, switching to small");
        checkDeviceTypeCompatibility();
        return;
    }
    reportError("FATAL ERROR: no one resolution can't be loaded for this device!");
    std::exit(1);
}

void BaseGameNode::cleanOldChashedData() { NQFile::cleanupDirectory("pic", kSecondsOfAWeek); }
