#include "Classes/GameApplication/GameApplication.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "EngineExtensions/Batch/CustomShaders.h"
#include "EngineExtensions/CallerManager/CallerScheduler.h"
#include "NQ/AndroidLog.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/audio/Audio.h"
#include "engine/director/Director.h"
#include "engine/file/Files.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/TextureCache.h"
#include "engine/java/JavaBridge.h"

#include <cstdlib>
#include <ctime>

static constexpr const char* kActivity = "ru/quorvo/games/android/tillbrook/Tillbrook";

static bool isRootNodeInitialised = false;

bool GameApplication::onLaunch() {
    std::srand(static_cast<unsigned>(std::time(nullptr)));
    setAnimationInterval(1.0 / 60);
    engine::ShaderCache::setCustomLoader(loadCustomShaders);
    rootScene_ = engine::Scene::create();
    engine::Director::instance().runScene(rootScene_.get());
    CallerScheduler::startScheduler(rootScene_.get());
    redirectCoutOnAndroidForNQ();
    return true;
}

void GameApplication::startGame() {
    engine::files::setReadFromPackage(true);
    engine::files::setNameResolver([](const std::string& name) { return NQFile::fileName(name); });
    BaseGameNode* const root = BaseGameNode::instance();
    // A second start in one process shows an empty scene.
    if (!isRootNodeInitialised) {
        root->initialize();
        rootScene_->addChild(root, 0);
        const engine::Size window = engine::Director::instance().getWindowSize();
        root->setPosition({window.width / 2, window.height / 2});
        isRootNodeInitialised = true;
    }
    engine::TextureCache::instance().reloadAll();
}

void GameApplication::stopGame() {
    if (rootScene_) rootScene_->removeAllChildren();
}

void GameApplication::onBackground() {
    gettimeofday(&backgroundTime_, nullptr);
    engine::Director::instance().stopAnimation();
    engine::audio::stopAllMusic();
    engine::audio::stopAllEffects();
}

void GameApplication::onForeground() {
    if (engine::java::callInt(kActivity, "isNeedResetCache", "()I").value_or(0) > 0)
        engine::TextureCache::instance().reloadAll();
    engine::TextureCache::instance().removeUnused();
    engine::Director::instance().startAnimation();
    engine::audio::resumeAllMusic();
}
