/*
 * Sets up OpenGL ES on Mesa's surfaceless platform, with a pbuffer in place of a window. open()
 * makes the context and addSurface() its surface, and also makes both current. If that last step
 * fails, everything is closed again, and the null context_ tells isReady(). use() changes only the
 * surface, while renew() replaces the context as well.
 */
#include "platform/headless/screen.h"

#include "engine/system/log.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

namespace platform {

Screen::Screen(int width, int height) : width_(width), height_(height) {
    open();
}

Screen::~Screen() {
    close();
}

void Screen::open() {
    // By name: older phones lack the function, and must load the library all the same.
    const auto getDisplay =
        reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
    const EGLDisplay display =
        getDisplay ? getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr) : EGL_NO_DISPLAY;
    // Without the function above, the display is EGL_NO_DISPLAY, and this call fails and ends the
    // attempt.
    if (!eglInitialize(display, nullptr, nullptr)) {
        engine::log("no drawing without a display: EGL error %d", eglGetError());
        return;
    }
    eglBindAPI(EGL_OPENGL_ES_API);
    // The sizes are minimums: EGL may choose a configuration with more bits.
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
    EGLint found = 0;
    eglChooseConfig(display, wanted, &config_, 1, &found);
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
    // Stored only once the display is initialised; until then close() has nothing to do.
    display_ = display;
    context_ = eglCreateContext(display, config_, EGL_NO_CONTEXT, version);
    addSurface();
}

void Screen::addSurface() {
    const EGLint size[] = {EGL_WIDTH, width_, EGL_HEIGHT, height_, EGL_NONE};
    surface_ = eglCreatePbufferSurface(display_, config_, size);
    if (!eglMakeCurrent(display_, surface_, surface_, context_)) {
        engine::log("no drawing without a display: EGL error %d", eglGetError());
        close();
    }
}

bool Screen::use(int width, int height) {
    // Asked before addSurface(), which makes this context current and would hide that another one
    // was.
    const bool isInUse = eglGetCurrentContext() == context_;
    if (!context_ || (isInUse && width == width_ && height == height_)) return isInUse;
    width_ = width;
    height_ = height;
    // The old surface goes only after the new one has taken its place. The context stays, and with
    // it all its textures and programs.
    void* const old = surface_;
    addSurface();
    eglDestroySurface(display_, old);
    return isInUse;
}

void Screen::close() {
    if (!display_) return;
    // Released first, as EGL puts off destroying a context or surface for as long as it is
    // current.
    eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    if (context_) eglDestroyContext(display_, context_);
    if (surface_) eglDestroySurface(display_, surface_);
    // Cleared so that closing twice does no harm, as when addSurface() has failed and the
    // destructor follows. The display is kept.
    context_ = surface_ = nullptr;
}

void Screen::renew() {
    close();
    open();
}

} // namespace platform
