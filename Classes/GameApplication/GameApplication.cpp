/*
 * Sets up the root scene at launch, hangs the game's nodes in it at a start and takes them out at
 * a stop, and decides on a return from the background how the game goes on. That choice rests on
 * Authorization::authStatus, which other code changes meanwhile, and on the time noted in
 * onBackground. resumeOrReload either authorises again at once or goes through loadGame and
 * reloadGame as deferred calls. resumeAfterLogin waits in between while a social login is open.
 * onLaunch has to come before startGame, which uses the scene made there.
 */
#include "Classes/GameApplication/GameApplication.h"

#include "Ads/AdManager.h"
#include "Ads/SupersonicController.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameApplication/Activity.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/LocalPushHandler/LocalPushHandler.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SocialNetwork/AuthorizationWindow.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Batch/CustomShaders.h"
#include "EngineExtensions/CallerManager/CallerScheduler.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/AndroidLog.h"
#include "NQ/NQFile/NQFile.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/Time.h"
#include "SocialSDK/KSSocial.h"
#include "SocialSDK/MainSocialDelegate.h"
#include "engine/audio/Audio.h"
#include "engine/director/Director.h"
#include "engine/file/Files.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/TextureCache.h"

#include <cstdlib>

using engine::Director;
using engine::TextureCache;
using kssocial::KSSocial;
using kssocial::SocialNetwork;

// Waited before loadGame and again before reloadGame, so neither runs inside the call that asks
// for it.
static constexpr float kReloadStepDelay = 0.1f;

// These listeners outlive a stop of the game, at which the delegate forgets them.
static void subscribeSocialListeners() {
    MainSocialDelegate::subscribe(BaseGameNode::instance());
    MainSocialDelegate::subscribe(UserController::instance());
    MainSocialDelegate::subscribe(SocialNetworkPlatform::instance());
    // The login window is subscribed when there is one; the other listeners are fetched through
    // instance().
    if (auto* const loginWindow = AuthorizationWindow::existing()) MainSocialDelegate::subscribe(loginWindow);
}

static void restartSound() {
    engine::audio::resumeAllMusic();
    SoundController& sound = *SoundController::instance();
    // The flag is cleared before the two updates, so that they don't start from a state left over
    // from before the trip.
    sound.setIsSoundPlaying(false);
    sound.updateMusicState();
    sound.updateSoundState();
}

bool GameApplication::onLaunch() {
    std::srand(static_cast<unsigned>(NQTime()));
    setAnimationInterval(1.0 / 60);
    // Set before the scene is created and run, so that the loader is in place for whatever it
    // draws.
    engine::ShaderCache::setCustomLoader(loadCustomShaders);
    rootScene_ = engine::Scene::create();
    Director::instance().runScene(rootScene_.get());
    CallerScheduler::startScheduler(rootScene_.get());
    redirectCoutOnAndroidForNQ();
    SupersonicController::init();
    return true;
}

// Runs at the first start and after each stop, so its steps either may be repeated or are guarded
// against it.
void GameApplication::startGame() {
    isInBackground_ = false;
    engine::files::setReadFromPackage(true);
    engine::files::setNameResolver([](const std::string& name) { return NQFile::fileName(name); });
    BaseGameNode* const root = BaseGameNode::instance();
    // The exchange sets the flag and tells its former value, so the root node is initialised at
    // the first start and merely put back into the scene at later ones.
    if (!std::exchange(isRootNodeInitialised_, true)) root->initialize();

    CallerScheduler* const scheduler = CallerScheduler::startScheduler(rootScene_.get());
    // stopGame takes the children out of the scene, so after a stop they have no parent and are
    // added again. The check keeps a node that still hangs somewhere from being added twice.
    if (!scheduler->getParent()) rootScene_->addChild(scheduler);
    if (!root->getParent()) rootScene_->addChild(root, 0);
    const engine::Size window = Director::instance().getWindowSize();
    root->setPosition({window.width / 2, window.height / 2});

    // stopGame deletes the delegate, so each start has to set it and subscribe the listeners anew.
    KSSocial::delegate = MainSocialDelegate::instance();
    subscribeSocialListeners();
    TextureCache::instance().reloadAll();
    applicationWillEnterForegroundCommon();
}

void GameApplication::stopGame() {
    // Timers and actions only pause, for the next start.
    if (rootScene_) rootScene_->removeAllChildrenWithCleanup(false);
    // Without a delegate the social part is already stopped, and a second stop ends here.
    if (!KSSocial::delegate) return;
    MainSocialDelegate::clear();
    // The exchange leaves null behind, so that KSSocial doesn't keep a pointer to the deleted
    // object and the test above works next time.
    delete std::exchange(KSSocial::delegate, nullptr);
}

void GameApplication::onBackground() {
    isInBackground_ = true;
    NQGSCpp::close(BannetShowcase);
    NQGSCpp::close(BannetBanner);
    // Noted before the early return below, so it is set for trips to an external screen too.
    backgroundTime_ = NQTime();
    ServerConnection::instance()->sendEverything();
    // On a trip to an external login screen the game stays connected, animated and audible.
    // onForeground has a matching branch that neither reconnects nor reloads.
    if (Authorization::authStatus == Authorization::StatusExternalScreen) return;

    LocalPushHandler::instance()->applicationDidEnterBackground();
    Director::instance().stopAnimation();
    // While an advertisement plays, the connection is kept, although animation and sound stop as
    // for other trips.
    if (!AdManager::instance()->isPlaying()) ServerConnection::instance()->leave();
    engine::audio::stopAllMusic();
    engine::audio::stopAllEffects();
    // The next one asks anew whether another application plays music.
    delete SoundController::existing();
}

void GameApplication::onForeground() {
    isInBackground_ = false;
    if (activity::isNeedResetCache()) TextureCache::instance().reloadAll();
    if (!KSSocial::isLoggedIn(SocialNetwork::GameCenter)) KSSocial::login(SocialNetwork::GameCenter);
    BaseGameNode::instance()->isRateItShown = false;

    // The status is read before anything resets it: it tells which kind of trip ends here.
    if (Authorization::authStatus == Authorization::StatusExternalScreen) {
        ServerConnection::instance()->cleanLastRequestId();
        Authorization::authStatus = Authorization::StatusNone;
    } else {
        BaseGameNode::instance()->excusePause();
        // A social login may still be undecided at this moment, so that case waits for its outcome
        // instead of choosing between resuming and reloading now.
        Authorization::authStatus == Authorization::StatusSocialLogin ? resumeAfterLogin() : resumeOrReload();
    }
    Director::instance().startAnimation();
    restartSound();
    applicationWillEnterForegroundCommon();
}

void GameApplication::applicationWillEnterForegroundCommon() {
    // From onForeground the external status has been changed to StatusNone by now; startGame comes
    // here with whatever status there is.
    if (Authorization::authStatus == Authorization::StatusExternalScreen) return;
    LocalPushHandler::instance()->applicationWillEnterForeground();
}

bool GameApplication::canResumeQuickly() const {
    // 0 while the settings are not loaded, which the test for at least 1 below turns into a full
    // reload.
    const int period = settingIn(&DataHolder::settings, "quickReloadPeriod");
    // A clock that was set back meanwhile doesn't tell how long it was.
    const int secondsAway = NQTime() - backgroundTime_;
    // With a period of 60 and a trip begun at 1000, a return at 1059 is quick and one at 1060 is
    // not. A map that is still loading its objects, or a missing last request id, rules out the
    // quick way whatever the time.
    return ServerConnection::instance()->haveLastRequestId() &&
           !MapController::instance()->getIsMapObjectsLoadingAtCurMoment() && period >= 1 &&
           backgroundTime_ >= 1 && secondsAway >= 0 && secondsAway < period;
}

void GameApplication::resumeOrReload() {
    if (canResumeQuickly()) {
        LoadingCircle::show();
        BaseGameNode::instance()->processAuth();
    } else {
        // The id belongs to the session that is given up here; canResumeQuickly asks for it.
        ServerConnection::instance()->cleanLastRequestId();
        callLater(kReloadStepDelay, this, &GameApplication::loadGame);
    }
    TextureCache::instance().removeUnused();
}

void GameApplication::resumeAfterLogin() {
    // Both onForeground and loadGame come here directly. Dropping a pending call first keeps a
    // single chain of polls running.
    cancelCalls(this, &GameApplication::resumeAfterLogin);
    if (Authorization::authStatus == Authorization::StatusSocialLogin) {
        // Asks again with no delay until the status changes.
        callLater(0, this, &GameApplication::resumeAfterLogin);
    } else if (!WindowManager::instance()->containsWindow(LoadingScreen::existing())) {
        // A success would be loading the game by now.
        resumeOrReload();
    }
}

void GameApplication::loadGame() {
    // The tutorial is cleaned up and barred from starting before its windows and map go away
    // below.
    if (TutorialManager* const tutorial = TutorialManager::existing()) {
        tutorial->cleanUp();
        tutorial->setIsAllowCallStart(false);
    }
    KSSocial::login(SocialNetwork::GameCenter);
    // The login just requested can put the status to StatusSocialLogin. Loading then stops here,
    // and resumeAfterLogin takes it up again if the login fails.
    if (Authorization::authStatus == Authorization::StatusSocialLogin) return resumeAfterLogin();
    LoadingScreen::replaceAllWindows();
    // Ends a map loading that is still under way, before reloadGame begins another one.
    MapController::instance()->breakLoading();
    callLater(kReloadStepDelay, this, &GameApplication::reloadGame);
}

void GameApplication::reloadGame() {
    // Set before reconnecting, so that the map already counts as loading when the server answers.
    MapController::instance()->setIsGameLoading(true);
    BaseGameNode::instance()->reconnect();
}
