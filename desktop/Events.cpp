#include "engine/java/JavaBridge.h"

#include <SDL.h>

// In the order of Event.Kind.
enum class Kind {
    Press,
    Move,
    Release,
    Wheel,
    Text,
    Erase,
    Back,
    Menu,
    Hide,
    Show,
    Leave,
    Return,
    Resize,
    FullScreen,
    LoseContext,
    Close
};

static jobject newEvent(JNIEnv* env, Kind kind, float x = 0, float y = 0, float steps = 0,
                        const char* text = "") {
    const jclass type = env->FindClass("ru/quorvo/games/desktop/Event");
    const jmethodID constructor = env->GetMethodID(type, "<init>", "(IFFFLjava/lang/String;)V");
    return env->NewObject(type, constructor, static_cast<jint>(kind), x, y, steps,
                          engine::java::toJava(env, text));
}

// On a dense screen the mouse counts in larger units than the window's pixels.
static jobject pointerEvent(JNIEnv* env, Kind kind, Uint32 windowId, int x, int y, float steps = 0) {
    SDL_Window* const window = SDL_GetWindowFromID(windowId);
    if (!window) return nullptr;
    int units = 1;
    int pixels = 1;
    SDL_GetWindowSize(window, &units, nullptr);
    SDL_GL_GetDrawableSize(window, &pixels, nullptr);
    const float density = static_cast<float>(pixels) / static_cast<float>(units);
    return newEvent(env, kind, static_cast<float>(x) * density, static_cast<float>(y) * density, steps);
}

// A fast mouse reports more places than there are frames.
static void skipToLastMotion(SDL_Event& event) {
    SDL_Event next;
    while (SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) == 1 &&
           next.type == SDL_MOUSEMOTION)
        SDL_PollEvent(&event);
}

static jobject keyEvent(JNIEnv* env, const SDL_KeyboardEvent& key) {
    switch (key.keysym.sym) {
    case SDLK_BACKSPACE:
        return newEvent(env, Kind::Erase);
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        if (!(key.keysym.mod & KMOD_ALT)) return newEvent(env, Kind::Text, 0, 0, 0, "\n");
        return key.repeat ? nullptr : newEvent(env, Kind::FullScreen);
    default:
        break;
    }
    // With Alt or Ctrl these keys are the desktop's.
    if (key.repeat || key.keysym.mod & (KMOD_ALT | KMOD_CTRL)) return nullptr;
    switch (key.keysym.sym) {
    case SDLK_TAB:
        return newEvent(env, Kind::Text, 0, 0, 0, "\t");
    case SDLK_AC_BACK:
    case SDLK_ESCAPE:
        return newEvent(env, Kind::Back);
    case SDLK_F1:
        return newEvent(env, Kind::Menu);
    case SDLK_F2:
        return newEvent(env, Kind::Leave);
    case SDLK_F3:
        return newEvent(env, Kind::Return);
    case SDLK_F4:
        return newEvent(env, Kind::LoseContext);
    case SDLK_F11:
        return newEvent(env, Kind::FullScreen);
    default:
        return nullptr;
    }
}

static jobject windowEvent(JNIEnv* env, const SDL_WindowEvent& event) {
    switch (event.event) {
    case SDL_WINDOWEVENT_HIDDEN:
    case SDL_WINDOWEVENT_MINIMIZED:
        return newEvent(env, Kind::Hide);
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
        return newEvent(env, Kind::Show);
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        return newEvent(env, Kind::Resize);
    default:
        return nullptr;
    }
}

// Null for what the game has no use for.
static jobject toJava(JNIEnv* env, SDL_Event& event, bool isWayWanted) {
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
        if (event.button.button != SDL_BUTTON_LEFT) return nullptr;
        const Kind kind = event.type == SDL_MOUSEBUTTONDOWN ? Kind::Press : Kind::Release;
        return pointerEvent(env, kind, event.button.windowID, event.button.x, event.button.y);
    }
    case SDL_MOUSEMOTION:
        if (!isWayWanted) skipToLastMotion(event);
        return pointerEvent(env, Kind::Move, event.motion.windowID, event.motion.x, event.motion.y);
    case SDL_MOUSEWHEEL:
        return pointerEvent(env, Kind::Wheel, event.wheel.windowID, event.wheel.mouseX, event.wheel.mouseY,
                            event.wheel.preciseY);
    case SDL_KEYDOWN:
        return keyEvent(env, event.key);
    case SDL_TEXTINPUT:
        return newEvent(env, Kind::Text, 0, 0, 0, event.text.text);
    case SDL_WINDOWEVENT:
        return windowEvent(env, event.window);
    case SDL_QUIT:
        return newEvent(env, Kind::Close);
    default:
        return nullptr;
    }
}

extern "C" {

JNIEXPORT jobject JNICALL Java_ru_quorvo_games_desktop_Window_nextEvent(JNIEnv* env, jclass,
                                                                        jboolean isWayWanted) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (const jobject known = toJava(env, event, isWayWanted)) return known;
    }
    return nullptr;
}
}
