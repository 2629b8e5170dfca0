/*
 * Sets up EGL without a window system and lets the engine draw into an offscreen buffer. The
 * constructor opens the display, creates the surface, makes a context current and then tells the
 * Director the size of the view. draw() renders a branch into that buffer, and pixel(), picture()
 * and savePng() read it back, so they need the context to be current on the calling thread.
 */
#include "tests/support/GlScreen.h"

#include "engine/director/Director.h"
#include "engine/graphics/GlState.h"
#include "engine/graphics/Renderer.h"
#include "tests/support/ImageFiles.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2.h>
#include <algorithm>
#include <cstdlib>
#include <stdexcept>

// Asked by the address sanitizer, if there is one. Its search for leaks can crash on the thread-local data of
// GL drivers.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
// Likewise. What Mesa's driver leaves behind is none of the game's.
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium"; }

// Turns a failed step into an exception that names it.
static void require(bool done, const char* what) {
    if (!done) throw std::runtime_error(std::string("No offscreen GL: ") + what);
}

static EGLConfig chooseConfig(EGLDisplay display) {
    const EGLint wanted[] = {EGL_SURFACE_TYPE,
                             EGL_PBUFFER_BIT,
                             EGL_RENDERABLE_TYPE,
                             EGL_OPENGL_ES2_BIT,
                             EGL_RED_SIZE,
                             8,
                             EGL_GREEN_SIZE,
                             8,
                             EGL_BLUE_SIZE,
                             8,
                             EGL_ALPHA_SIZE,
                             8,
                             EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    // The count is checked too, because eglChooseConfig also succeeds when no configuration
    // matches.
    require(eglChooseConfig(display, wanted, &config, 1, &count) && count > 0, "no configuration");
    return config;
}

GlScreen::GlScreen(int width, int height) : width_(width), height_(height) {
    // Mesa's driver would start a thread for each processor, and each test is a start.
    setenv("LP_NUM_THREADS", "0", false);
    display_ = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    require(eglInitialize(display_, nullptr, nullptr), "no display");
    const EGLint size[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
    surface_ = eglCreatePbufferSurface(display_, chooseConfig(display_), size);
    require(surface_ != EGL_NO_SURFACE, "no surface");
    engine::gl::invalidate();
    makeContext();
    engine::Director::instance().setView({static_cast<float>(width), static_cast<float>(height)});
    engine::Director::instance().resetGlDefaults();
}

GlScreen::~GlScreen() {
    eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(display_, context_);
    eglDestroySurface(display_, surface_);
}

// Serves the constructor and loseContext(). The surface must exist already; it isn't made anew, so
// a second context draws into the same buffer with the same size. The API is bound first, since
// eglCreateContext makes a context for the bound one.
void GlScreen::makeContext() {
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
    eglBindAPI(EGL_OPENGL_ES_API);
    context_ = eglCreateContext(display_, chooseConfig(display_), EGL_NO_CONTEXT, version);
    require(context_ != EGL_NO_CONTEXT, "no context");
    require(eglMakeCurrent(display_, surface_, surface_, context_), "the context can't be made current");
    glViewport(0, 0, width_, height_);
}

// The flush comes last so that the pixels can be read as soon as this returns.
void GlScreen::draw(engine::Node* node) {
    glClear(GL_COLOR_BUFFER_BIT);
    engine::gl::resetDrawCount();
    node->drawBranch();
    engine::Renderer::instance().flush();
}

// The old context is released first, because EGL keeps a destroyed context alive as long as it is
// current. Unlike the constructor, this tells the engine nothing, so what it remembers of GL still
// belongs to the old context.
void GlScreen::loseContext() {
    eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(display_, context_);
    makeContext();
}

engine::ColorAlpha GlScreen::pixel(int x, int y) const {
    engine::ColorAlpha color;
    glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &color);
    return color;
}

// Returns RGBA rows from top to bottom. A screen of 960 x 640 has 3840 bytes in a row and 2457600
// in all.
engine::Image GlScreen::picture() const {
    engine::Image image{width_, height_, true, {}};
    const auto rowBytes = static_cast<std::ptrdiff_t>(width_) * 4;
    image.pixels.resize(static_cast<std::size_t>(rowBytes * height_));
    glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    // GL counts rows from the bottom.
    for (int row = 0; row < height_ / 2; ++row) {
        // Swaps the first row with the last, the second with the last but one, and so on. With an
        // odd height the middle row stays: of 5 rows, 0 and 4 and then 1 and 3 change places.
        const auto upper = image.pixels.begin() + row * rowBytes;
        std::swap_ranges(upper, upper + rowBytes, image.pixels.end() - (row + 1) * rowBytes);
    }
    return image;
}

void GlScreen::savePng(const std::string& path) const {
    // A copy, so making it opaque changes the file but not the screen. Alpha is the fourth byte of
    // a pixel: 3, 7, 11 and so on.
    engine::Image image = picture();
    // A screen shows no alpha.
    for (std::size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    saveFile(encodePng(image), path);
}
