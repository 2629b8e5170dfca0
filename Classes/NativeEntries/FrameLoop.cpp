// The entries through which the Java layer drives the game, all on the render thread.
#include "Classes/GameApplication/GameApplication.h"
#include "Classes/LocalPushHandler/LocalPushHandler.h"
#include "Classes/Network/ServerConnection.h"
#include "engine/director/Director.h"
#include "engine/director/Notifications.h"
#include "engine/file/Files.h"
#include "engine/graphics/GlState.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/TextureCache.h"
#include "engine/graphics/Viewport.h"
#include "engine/input/KeyDispatcher.h"
#include "engine/input/TextInput.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/java/JavaBridge.h"
#include "engine/node/NodeRunner.h"

using engine::Director;

// For a new GL context while the game goes on running. Textures, shaders and buffers of the old
// context are gone, so they are made again, and nothing remembered of the old state may be relied
// on; that is why invalidate comes first.
static void restoreContext() {
    engine::gl::invalidate();
    engine::ShaderCache::instance().reloadDefaultShaders();
    engine::Renderer::instance().restore();
    // The counterpart of the event in nativeToBackground. It is posted here and not in
    // nativeToForeground, so a return to the game that keeps its context doesn't post it.
    engine::notifications::post("event_come_to_foreground");
    Director::instance().resetGlDefaults();
    engine::TextureCache::instance().reloadAll();
}

// Setting the view is also what makes later calls of nativeInit take the other branch, so that the
// application is created once.
static void launch(engine::Size view) {
    Director::instance().setView(view);
    Director::instance().resetGlDefaults();
    // Lives as long as the process.
    (new GameApplication)->run();
}

extern "C" {

// AdminDataLoader builds the paths of its downloads from the writable directory, so this has to
// come before any table is looked up.
JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeSetFolders(
    JNIEnv* env, jclass, jstring packagedFiles, jstring writable) {
    engine::files::setPackageDirectory(engine::java::toText(env, packagedFiles));
    engine::files::setWritableDirectory(engine::java::toText(env, writable));
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeInit(JNIEnv*, jclass,
                                                                                   jint width, jint height) {
    // The size counts only the first time. A first call with 1280 and 720 sets a view of that
    // size; a later one with 720 and 1280 restores the context and leaves the view alone.
    if (Director::instance().hasView())
        restoreContext();
    else
        launch({static_cast<float>(width), static_cast<float>(height)});
}

// Has nothing to do, but the symbol has to stay: Java throws an UnsatisfiedLinkError when it calls
// a native method that has none.
JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeSurfaceCreated(JNIEnv*,
                                                                                             jclass) {}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeSetViewport(
    JNIEnv*, jclass, jfloat left, jfloat bottom, jfloat width, jfloat height) {
    engine::viewport::set({{left, bottom}, {width, height}});
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeStartGame(JNIEnv*, jclass) {
    engine::Application::current()->startGame();
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeStopGame(JNIEnv*, jclass) {
    engine::Application::current()->stopGame();
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeFrame(JNIEnv*, jclass) {
    Director::instance().mainLoop();
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeUnseenFrame(JNIEnv*, jclass,
                                                                                          jfloat seconds) {
    // Moves the nodes on without drawing. A director that stands still is left so, since
    // startAnimation below would set it going.
    if (!Director::instance().isAnimating()) return;
    Director::instance().startAnimation(); // the next frame counts from here
    // The caller says how much time has passed: 0.5 moves the nodes on by half a second. As the
    // clock was restarted just before, the next nativeFrame doesn't count that time again.
    engine::NodeRunner::runFrame(seconds);
    // mainLoop doesn't run for such a frame, so the objects released during it have to be drained
    // here or they would pile up.
    engine::drainAutoreleasePool();
}

// Who doesn't see the farm is told what gets ready on it.
JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeSetHidden(JNIEnv*, jclass,
                                                                                        jboolean isHidden) {
    LocalPushHandler& notices = *LocalPushHandler::instance();
    if (!isHidden) return notices.applicationWillEnterForeground();
    // The fingers may be lifted where the game no longer hears of it, so touches that have begun
    // are ended now. Unlike nativeToBackground, this leaves the application itself running.
    engine::TouchDispatcher::instance().cancelAll();
    notices.applicationDidEnterBackground();
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeToBackground(JNIEnv*, jclass) {
    engine::TouchDispatcher::instance().cancelAll();
    engine::Application::current()->onBackground();
    engine::notifications::post("event_come_to_background");
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeToForeground(JNIEnv*, jclass) {
    // This can come before the first nativeInit, when there is no view yet and nothing to wake.
    if (Director::instance().hasView()) engine::Application::current()->onForeground();
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeTouch(JNIEnv* env, jclass,
                                                                                    jint phase, jintArray ids,
                                                                                    jfloatArray xs,
                                                                                    jfloatArray ys) {
    std::vector<engine::TouchDispatcher::Finger> fingers;
    // The three arrays run in parallel and ids sets the length, so xs and ys need at least as many
    // entries. Ids 0 and 3 with xs 10 and 20 and ys 5 and 6 give finger 0 at (10, 5) and finger 3
    // at (20, 6).
    for (jsize i = 0; i < env->GetArrayLength(ids); ++i) {
        jint id = 0;
        engine::Point place;
        // The region calls copy into locals, so there is no array to release afterwards.
        env->GetIntArrayRegion(ids, i, 1, &id);
        env->GetFloatArrayRegion(xs, i, 1, &place.x);
        env->GetFloatArrayRegion(ys, i, 1, &place.y);
        fingers.push_back({id, place});
    }
    // The phases have the same numbers on both sides.
    engine::TouchDispatcher::instance().dispatch(static_cast<engine::TouchDispatcher::Phase>(phase), fingers);
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeKey(JNIEnv*, jclass, jint key) {
    // 0 is the back key; any other number counts as the menu key.
    if (key == 0)
        engine::KeyDispatcher::instance().dispatchBack();
    else
        engine::KeyDispatcher::instance().dispatchMenu();
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeText(JNIEnv* env, jclass,
                                                                                   jstring text) {
    engine::input_method::typeText(engine::java::toText(env, text));
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeErase(JNIEnv*, jclass) {
    engine::input_method::erase();
}

JNIEXPORT jboolean JNICALL
Java_ru_quorvo_games_android_tillbrook_FrameLoop_nativeHasUnconfirmedCommands(JNIEnv*, jclass) {
    // May be asked before there is a connection. Null then means that nothing is waiting, and the
    // answer is false.
    ServerConnection* const connection = ServerConnection::existing();
    return connection && !connection->isIdle();
}
}
