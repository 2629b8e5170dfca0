#include "desktop/LostDisplay.h"
#include "desktop/LostPress.h"
#include "engine/java/JavaBridge.h"

#include <SDL.h>
#include <png.h>
#include <unistd.h>

#include <cstdio>
#include <string>
#include <string_view>
#include <vector>

static constexpr const char* kTitle = "Tillbrook";
static constexpr int kLeastWidth = 360;
static constexpr int kLeastHeight = 240;

static SDL_Window* window = nullptr;
static SDL_GLContext context = nullptr;

static void fail(JNIEnv* env, const char* what) {
    const std::string message = std::string(what) + ": " + SDL_GetError();
    env->ThrowNew(env->FindClass("ru/quorvo/games/desktop/Hindrance"), message.c_str());
}

// For one that isn't drawn in, the graphics driver is not even loaded.
static bool openWindow(int width, int height, bool isDrawnIn) {
    const Uint32 flags =
        SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (isDrawnIn ? SDL_WINDOW_OPENGL : 0);
    window = SDL_CreateWindow(kTitle, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    return window != nullptr;
}

static bool createContext() {
    context = SDL_GL_CreateContext(window);
    if (context) SDL_GL_SetSwapInterval(1);
    return context != nullptr;
}

static jobject newSize(JNIEnv* env, int width, int height) {
    const jclass type = env->FindClass("ru/quorvo/games/desktop/Size");
    return env->NewObject(type, env->GetMethodID(type, "<init>", "(II)V"), width, height);
}

extern "C" {

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_reachDisplay(JNIEnv* env, jclass,
                                                                        jboolean onScreen) {
    if (!onScreen) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    }
    // One window among others, which may stay open all day.
    SDL_SetHint(SDL_HINT_APP_NAME, kTitle);
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return fail(env, "Can't reach a display");
    bringBackLostPresses();
    // SDL makes do with a screen that nobody sees.
    if (onScreen && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") {
        SDL_SetError("none is set up");
        fail(env, "Can't reach a display");
    }
}

JNIEXPORT jobject JNICALL Java_ru_quorvo_games_desktop_Window_screen(JNIEnv* env, jclass) {
    SDL_Rect bounds{};
    SDL_GetDisplayBounds(0, &bounds);
    return newSize(env, bounds.w, bounds.h);
}

JNIEXPORT jobject JNICALL Java_ru_quorvo_games_desktop_Window_freeRoom(JNIEnv* env, jclass) {
    SDL_Rect bounds{};
    SDL_GetDisplayUsableBounds(0, &bounds);
    return newSize(env, bounds.w, bounds.h);
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_open(JNIEnv* env, jclass, jint width, jint height,
                                                                jboolean isDrawnIn) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    if (!openWindow(width, height, isDrawnIn)) return fail(env, "Can't open a window");
    if (isDrawnIn && !createContext()) return fail(env, "Can't get OpenGL ES 2");
    SDL_SetWindowMinimumSize(window, kLeastWidth, kLeastHeight);
    SDL_StartTextInput();
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_setIcon(JNIEnv* env, jclass, jstring file) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&image, engine::java::toText(env, file).c_str())) return;
    image.format = PNG_FORMAT_RGBA;
    std::vector<png_byte> pixels(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr)) return;
    const int width = static_cast<int>(image.width);
    SDL_Surface* const icon = SDL_CreateRGBSurfaceWithFormatFrom(
        pixels.data(), width, static_cast<int>(image.height), 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

JNIEXPORT jobject JNICALL Java_ru_quorvo_games_desktop_Window_size(JNIEnv* env, jclass) {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return newSize(env, width, height);
}

JNIEXPORT jboolean JNICALL Java_ru_quorvo_games_desktop_Window_hasFocus(JNIEnv*, jclass) {
    return (SDL_GetWindowFlags(window) & SDL_WINDOW_INPUT_FOCUS) != 0;
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_toggleFullScreen(JNIEnv*, jclass) {
    const bool isFull = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
    SDL_SetWindowFullscreen(window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_copy(JNIEnv* env, jclass, jstring text) {
    SDL_SetClipboardText(engine::java::toText(env, text).c_str());
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_present(JNIEnv* env, jclass) {
    leaveGameWithDisplay(env);
    SDL_GL_SwapWindow(window);
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_renewContext(JNIEnv* env, jclass) {
    if (context) {
        SDL_GL_DeleteContext(context);
    } else {
        int width = 0;
        int height = 0;
        SDL_GetWindowSize(window, &width, &height);
        SDL_DestroyWindow(window);
        if (!openWindow(width, height, true)) return fail(env, "Can't open a window");
    }
    if (!createContext()) fail(env, "Can't get OpenGL ES 2 again");
}

// Without the clean-up of the C++ and Java runtimes, which other threads would not survive.
JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_endProcess(JNIEnv*, jclass, jint status) {
    if (window) SDL_DestroyWindow(window);
    SDL_Quit();
    std::fflush(nullptr);
    _exit(status);
}
}
