/*
 * Sets up the running game under one root node and then starts the authorisation. initialize goes
 * through the services, the windows, the map and the preloaded pictures in a fixed order, and ends
 * in sendCrashReportsAndAuthorise, which may hold the authorisation back until crash reports are
 * sent or a timeout ends the wait. From then on, update watches the clock for long gaps between
 * frames. The steps after requestAuth are reached through the callbacks that are registered here.
 */
#include "Classes/BaseGameNode/BaseGameNode.h"

#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/LocalPushHandler/LocalPushHandler.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/ReleaseLogging/CrashReporter.h"
#include "Classes/ReleaseLogging/ReleaseLogging.h"
#include "Classes/SoundController/SoundController.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/CallerManager/ClockCall.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "NQ/NQFile/NQFile.h"
#include "NQ/NQSettings.h"
#include "NQ/Profiler.h"
#include "NQ/Time.h"
#include "NQ/UniqData/NQUniqData.h"
#include "SocialSDK/MainSocialDelegate.h"

#include <cstdlib>
#include <utility>

// 7 * 24 * 3600.
static constexpr int kSecondsOfAWeek = 604800;
// The top of the int range: drops lie above map messages, and these above the windows. The map
// stays at 0, below all three.
static constexpr int kWindowsZOrder = 2147483643;
static constexpr int kMapMessagesZOrder = 2147483645;
static constexpr int kDropsZOrder = 2147483647;
// Names the timeout, so that crashReportsSubmitCallback can cancel just this call.
static constexpr int kCrashReportsCallId = 23;
static constexpr float kCrashReportsSeconds = 30;

void BaseGameNode::defaultButtonClickSound(AButton*) {
    SoundController::instance()->playSound("ClickInWindow");
}

// Keeps the picture's texture in the cache for the whole run.
static void preloadPicture(const std::string& name) {
    // The vector is allocated and not deleted, so no destructor releases the sprites while the
    // process shuts down.
    static auto& pinned = *new std::vector<engine::Ref<engine::Sprite>>;
    if (!NQFile::fileName(name, true).empty()) pinned.emplace_back(engine::Sprite::create(name));
}

// The nine pieces of a window skin.
static void preloadGroup(const std::string& name) {
    // "wndw_base" gives "wndw_base0.png" to "wndw_base8.png"; preloadPicture skips a piece that
    // has no file.
    for (int i = 0; i < 9; ++i) preloadPicture(name + std::to_string(i) + ".png");
}

// The game counts as loading from the very start, before initialize has built anything.
BaseGameNode::BaseGameNode() { MapController::instance()->setIsGameLoading(true); }

// Pairs with the subscription in initialize; without it the delegate would keep a pointer to a
// dead node.
BaseGameNode::~BaseGameNode() { MainSocialDelegate::unsubscribe(this); }

void BaseGameNode::initialize() {
    MainSocialDelegate::subscribe(this);
    gameSessionTime.startTimer();
    ReleaseLogging::instance()->init();
    // Must be registered before sendCrashReportsAndAuthorise, which waits for this callback.
    CrashReporter::instance()->init(
        BoundCallCreator::create(this, &BaseGameNode::crashReportsSubmitCallback));
    NQUniqData::instance();
    // Comes before the windows, the map and the preloading, so that they all find the device class
    // settled.
    checkDeviceTypeCompatibility();

    addChild(ServerConnection::instance(), 0);
    addChild(WindowManager::instance(), kWindowsZOrder);
    // Goes ahead of the sound startup, so that on a first run music and sound are already switched
    // on there.
    checkForAppFirstRun();
    SoundController::instance()->startup();
    createWindowManager();
    addChild(DropController::instance(), kDropsZOrder);
    addChild(MapMessageController::instance(), kMapMessagesZOrder);
    addMap();
    scheduleUpdate();

    for (const char* const font : {Font::Default, Font::Caption, Font::Description})
        HtmlLabel::create("", font);
    preloadImgs();
    AButton::setDefaultClickSound(defaultButtonClickSound);
    cleanOldChashedData();

    Authorization& authorization = *Authorization::instance();
    // Both callbacks have to be in place before the last step below, which can send the first
    // request at once.
    authorization.setAuthSuccessCallback(BoundCallCreator::create(this, &BaseGameNode::authSuccess));
    authorization.setAuthFailCallback(BoundCallCreator::create(this, &BaseGameNode::authFail));
    AdminDataLoader::instance()->preloadAmf();
    MapController::instance()->loadUserFarmFromCache();
    sendCrashReportsAndAuthorise();
}

void BaseGameNode::sendCrashReportsAndAuthorise() {
    CrashReporter& reporter = *CrashReporter::instance();
    // No report or a single one doesn't delay the start; from two on, the authorisation waits.
    if (reporter.getNonSendedCrashesCount() <= 1) return requestAuth();
    // Set before reportCrash, so that even an immediate callback finds the wait under way.
    isWaitingForCrashReports_ = true;
    CallerManager::instance()->addFunc(
        BoundCallCreator::create(this, &BaseGameNode::crashReportsSubmitCallbackTimeout),
        kCrashReportsSeconds, 0, kCrashReportsCallId);
    reporter.reportCrash();
}

void BaseGameNode::crashReportsSubmitCallback() {
    CallerManager::instance()->breakFunc(CallerManager::ById, {}, nullptr, kCrashReportsCallId);
    crashReportsSubmitCallbackTimeout();
}

void BaseGameNode::crashReportsSubmitCallbackTimeout() {
    // The callback and the timeout both end here. The first one clears the flag and authorises; a
    // second one finds it false and does nothing, so one wait leads to one request.
    if (std::exchange(isWaitingForCrashReports_, false)) requestAuth();
}

void BaseGameNode::checkDeviceTypeCompatibility() {
    // There are no pictures of the big class.
    if (NQDefine::isBigDevice()) NQDefine::setDeviceType(MediumDevice);
    // Creating the sprite is the test itself, and the sprite is not used. A failure on medium
    // switches to small and runs the test once more; a failure on small ends the process.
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

void BaseGameNode::update(float) {
    const std::int64_t now = getmtime();
    const std::int64_t before = std::exchange(lastFrameTime_, now);
    // Both times are in microseconds, hence the factor. A zero means that there is no earlier
    // frame to compare with, and a clock that was set back gives a negative difference, which
    // doesn't count as a gap.
    if (before != 0 && now - before > kLongestFrameSeconds * 1'000'000)
        ServerConnection::instance()->catchUp();
}

void BaseGameNode::checkForAppFirstRun() {
    NQ::NQSettings& settings = *NQ::NQSettings::instance();
    if (settings.boolForKey("AppInited")) return;
    SoundController::setMusicEnabled(true);
    SoundController::setSoundEnabled(true);
    settings.setBool(true, LocalPushHandler::kEnabledKey);
    // Written last: if the process ends before this, the next start sets the defaults again.
    settings.setBool(true, "AppInited");
}

void BaseGameNode::createWindowManager() {
    // The map interface goes in first, since showErrorAlert and showLoginWindow use it as the mark
    // after which windows are removed.
    WindowManager::instance()->addWindow(MainMapInterface::instance());
    WindowManager::instance()->addWindow(LoadingScreen::instance());
}

void BaseGameNode::addMap() {
    MainMap* const map = MainMap::instance();
    // A node has one parent at most, so a map that is already placed is left alone.
    if (map->getParent()) return;
    // The map zooms by the scale of this node.
    Node* const holder = Node::create();
    holder->addChild(map);
    addChild(holder, 0);
    map->initMap();
}

void BaseGameNode::preloadImgs() {
    for (const char* const skin : {"wndw_alt", "wndw_newsale_ambar", "wndw_newsale", "roadshop_new_sale_wndw",
                                   "wndw_base", "wndw_frame"}) {
        preloadGroup(skin);
    }
    for (const char* const picture : {"Icons.pvr", "ShopIcons.pvr", "bg.png", "font_caption.png",
                                      "font_description.png", "font_default.png", "Transparent.pvr"}) {
        preloadPicture(picture);
    }
}

void BaseGameNode::cleanOldChashedData() { NQFile::cleanupDirectory("pic", kSecondsOfAWeek); }
