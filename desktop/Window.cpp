#include "engine/java/JavaBridge.h"

#include <GLES2/gl2.h>
#include <SDL.h>
#include <unistd.h>

#include <cstdio>
#include <string_view>
#include <vector>

static SDL_Window* window = nullptr;
static SDL_GLContext context = nullptr;
static bool onScreen = true;

// In the order of Event.Kind.
enum class Kind { Press, Move, Release, Wheel, Text, Erase, Back, Menu, Hide, Show, LoseContext, Close };

static void fail(JNIEnv* env, const char* what) {
    const std::string message = std::string(what) + ": " + SDL_GetError();
    env->ThrowNew(env->FindClass("java/lang/IllegalStateException"), message.c_str());
}

static bool createContext() {
    context = SDL_GL_CreateContext(window);
    if (context) SDL_GL_SetSwapInterval(1);
    return context != nullptr;
}

static jobject newEvent(JNIEnv* env, Kind kind, float x = 0, float y = 0, float steps = 0,
                        const char* text = "") {
    const jclass type = env->FindClass("ru/quorvo/games/desktop/Event");
    const jmethodID constructor = env->GetMethodID(type, "<init>", "(IFFFLjava/lang/String;)V");
    return env->NewObject(type, constructor, static_cast<jint>(kind), x, y, steps,
                          engine::java::toJava(env, text));
}

// A fast mouse reports more places than there are frames: only the last of a row counts.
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
        return newEvent(env, Kind::Text, 0, 0, 0, "\n");
    default:
        break;
    }
    if (key.repeat) return nullptr;
    switch (key.keysym.sym) {
    case SDLK_AC_BACK:
    case SDLK_ESCAPE:
        return newEvent(env, Kind::Back);
    case SDLK_F1:
        return newEvent(env, Kind::Menu);
    case SDLK_F2:
        return newEvent(env, Kind::Hide);
    case SDLK_F3:
        return newEvent(env, Kind::Show);
    case SDLK_F4:
        return newEvent(env, Kind::LoseContext);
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
        return newEvent(env, Kind::Show);
    default:
        return nullptr;
    }
}

// Null for what the game has no use for.
static jobject toJava(JNIEnv* env, SDL_Event& event) {
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
        if (event.button.button != SDL_BUTTON_LEFT) return nullptr;
        const Kind kind = event.type == SDL_MOUSEBUTTONDOWN ? Kind::Press : Kind::Release;
        return newEvent(env, kind, static_cast<float>(event.button.x), static_cast<float>(event.button.y));
    }
    case SDL_MOUSEMOTION:
        skipToLastMotion(event);
        return newEvent(env, Kind::Move, static_cast<float>(event.motion.x),
                        static_cast<float>(event.motion.y));
    case SDL_MOUSEWHEEL:
        return newEvent(env, Kind::Wheel, static_cast<float>(event.wheel.mouseX),
                        static_cast<float>(event.wheel.mouseY), event.wheel.preciseY);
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

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_open(JNIEnv* env, jclass, jstring title,
                                                                jint width, jint height, jboolean visible) {
    onScreen = visible;
    if (!onScreen) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    }
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return fail(env, "Can't reach a display");
    // SDL makes do with a screen that nobody sees.
    if (onScreen && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") {
        SDL_SetError("none is set up");
        return fail(env, "Can't reach a display");
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    window = SDL_CreateWindow(engine::java::toText(env, title).c_str(), SDL_WINDOWPOS_CENTERED,
                              SDL_WINDOWPOS_CENTERED, width, height, SDL_WINDOW_OPENGL);
    if (!window) return fail(env, "Can't open a window");
    if (!createContext()) return fail(env, "Can't get OpenGL ES 2");
    SDL_StartTextInput();
}

JNIEXPORT jint JNICALL Java_ru_quorvo_games_desktop_Window_width(JNIEnv*, jclass) {
    int width = 0;
    SDL_GL_GetDrawableSize(window, &width, nullptr);
    return width;
}

JNIEXPORT jint JNICALL Java_ru_quorvo_games_desktop_Window_height(JNIEnv*, jclass) {
    int height = 0;
    SDL_GL_GetDrawableSize(window, nullptr, &height);
    return height;
}

JNIEXPORT jobject JNICALL Java_ru_quorvo_games_desktop_Window_nextEvent(JNIEnv* env, jclass) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (const jobject known = toJava(env, event)) return known;
    }
    return nullptr;
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_present(JNIEnv*, jclass) {
    SDL_GL_SwapWindow(window);
    // Nothing waits for frames that nobody sees: they would pile up, and hold up the next picture.
    if (!onScreen) glFinish();
}

JNIEXPORT jintArray JNICALL Java_ru_quorvo_games_desktop_Window_pixels(JNIEnv* env, jclass) {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    std::vector<unsigned char> bytes(static_cast<std::size_t>(width) * height * 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());

    const jintArray pixels = env->NewIntArray(width * height);
    std::vector<jint> row(width);
    const unsigned char* byte = bytes.data();
    for (int y = height - 1; y >= 0; --y) {
        for (jint& pixel : row) {
            pixel = static_cast<jint>(0xff000000u | byte[0] << 16 | byte[1] << 8 | byte[2]);
            byte += 4;
        }
        env->SetIntArrayRegion(pixels, y * width, width, row.data());
    }
    return pixels;
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_renewContext(JNIEnv* env, jclass) {
    SDL_GL_DeleteContext(context);
    if (!createContext()) fail(env, "Can't get OpenGL ES 2 again");
}

JNIEXPORT jboolean JNICALL Java_ru_quorvo_games_desktop_Window_confirm(JNIEnv* env, jclass,
                                                                       jstring question) {
    if (!onScreen) return JNI_TRUE;
    const std::string text = engine::java::toText(env, question);
    const SDL_MessageBoxButtonData buttons[] = {{SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, "No"},
                                                {SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 1, "Yes"}};
    const SDL_MessageBoxData box{
        SDL_MESSAGEBOX_INFORMATION, window, "Tillbrook", text.c_str(), 2, buttons, nullptr};
    int pressed = 0;
    return SDL_ShowMessageBox(&box, &pressed) == 0 && pressed == 1;
}

// Without the clean-up of the C++ and Java runtimes, which other threads would not survive.
JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Window_endProcess(JNIEnv*, jclass, jint status) {
    if (window) SDL_DestroyWindow(window);
    SDL_Quit();
    std::fflush(nullptr);
    _exit(status);
}
}
