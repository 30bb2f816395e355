// The game as a library inside a Java application: what GameRenderer and JniHandle of the application's
// package call.

#include "engine/application.h"
#include "engine/input/touches.h"
#include "engine/scene/director.h"
#include "engine/scene/editbox.h"
#include "engine/system/clock.h"
#include "engine/system/files.h"
#include "engine/system/java.h"
#include "engine/system/log.h"
#include "platform/headless/screen.h"
#include "platform/java/side.h"

#include <EGL/egl.h>
#include <dlfcn.h>

#include <algorithm>
#include <iterator>

// The package stands in the names of all that it calls.
#define PACKAGE com_velmoran_rnvt_android_chs_ostrel
// The ## operator pastes its operands as written, so PACKAGE has to be expanded on the way through
// CALLED. Pasted directly, the name would contain the word PACKAGE. RENDERER(back) yields a name
// that ends in _GameRenderer_back, by which the Java machine finds it.
#define NAME(package, type, name) Java_##package##_##type##_##name
#define CALLED(package, type, name) JNIEXPORT void JNICALL NAME(package, type, name)
#define RENDERER(name) CALLED(PACKAGE, GameRenderer, name)
#define HANDLE(name) CALLED(PACKAGE, JniHandle, name)
// The same detour for #: TEXT expands its argument first, while TEXT_OF(PACKAGE) alone would give
// "PACKAGE".
#define TEXT_OF(name) #name
#define TEXT(name) TEXT_OF(name)

using namespace engine;
using platform::fromJava;

namespace {

// Set in JNI_OnLoad, which runs while the library is being loaded, so the calls below use it
// without a test.
platform::JavaSide* side = nullptr;
// Stays null when the caller brings a context of its own.
platform::Screen* screen = nullptr; // in memory, for whoever has no surface to draw on
double lastFrame = 0;

// Android throws away what goes to stderr.
void useAndroidLog() {
    // Looked up at run time, since the library exists only on Android; elsewhere the log stays as
    // it was.
    void* const library = dlopen("liblog.so", RTLD_NOW);
    if (!library) return;
    using Write = int (*)(int priority, const char* tag, const char* text);
    // Static, so the lambda can use it without capturing anything.
    static const auto write = reinterpret_cast<Write>(dlsym(library, "__android_log_write"));
    constexpr int kInfo = 4;
    if (write) sendLogTo([](const char* line) { write(kInfo, "Tarroquin", line); });
}

} // namespace

extern "C" {

JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*) {
    useAndroidLog();
    std::string package = TEXT(PACKAGE);
    // JNI looks classes up by names with slashes.
    std::ranges::replace(package, '_', '/');
    side = new platform::JavaSide(machine, package);
    setJava(side);
    setKeyboard(side);
    return JNI_VERSION_1_4;
}

RENDERER(setFolders)(JNIEnv* java, jclass, jstring data, jstring home) {
    files().setResourceFolder(fromJava(java, data));
    files().setPrivateFolder(fromJava(java, home));
}

RENDERER(surfaceCreated)(JNIEnv*, jclass, jint width, jint height) {
    // A caller that draws on a real surface already has its context current on this thread.
    // Otherwise one in memory is made, before surfaceReady() needs it.
    if (eglGetCurrentContext() == EGL_NO_CONTEXT) screen = new platform::Screen(width, height);
    surfaceReady(width, height);
    // Taken after the start, so that the time spent loading is not part of the first frame's step.
    lastFrame = clock::monotonic();
}

RENDERER(surfaceChanged)(JNIEnv*, jclass, jint width, jint height) {
    // The surface in memory has to be resized here; a real one is the caller's business.
    if (screen) screen->use(width, height);
    director().setFrameSize({float(width), float(height)});
}

RENDERER(drawFrame)(JNIEnv*, jclass) {
    const double now = clock::monotonic();
    // Stores the new time and subtracts the old in one go. The difference is taken in double and
    // only then narrowed, as a float would lose the fractions of a large clock value.
    director().runFrame(float(now - std::exchange(lastFrame, now)));
}

RENDERER(touch)(JNIEnv*, jclass, jint phase, jint finger, jfloat x, jfloat y) {
    // The order is the numbering that the Java side uses: 0 is Began, 3 is Cancelled. Other
    // numbers are ignored.
    constexpr TouchPhase kPhases[] = {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended,
                                      TouchPhase::Cancelled};
    if (phase >= 0 && phase < int(std::size(kPhases))) director().touch(finger, kPhases[phase], {x, y});
}

RENDERER(back)(JNIEnv*, jclass) {
    // The key goes to the game only when enter() returns false, as with Escape on the desktop.
    if (!EditBox::enter()) director().keyBack();
}

RENDERER(typed)(JNIEnv* java, jclass, jint opening, jstring before, jstring composing, jstring after) {
    // The number tells which opening of the keyboard the text belongs to. What comes late, after
    // that one has ended, is dropped and cannot land in another field.
    if (!side->isOpen(opening)) return;
    EditBox::rewrite(fromJava(java, before), fromJava(java, composing), fromJava(java, after));
}

RENDERER(confirmed)(JNIEnv*, jclass, jint opening) {
    if (!side->isOpen(opening)) return;
    EditBox::settle();
    EditBox::confirm();
}

RENDERER(typingDone)(JNIEnv*, jclass, jint opening) {
    if (side->isOpen(opening)) EditBox::enter();
}

RENDERER(keyboardCovers)(JNIEnv*, jclass, jint height) {
    // Calls the engine's function and not itself, as the macro gives this one a longer name.
    keyboardCovers(float(height));
}

RENDERER(pause)(JNIEnv*, jclass) {
    // The game hears of the pause first, while the context can still be used; only then is the
    // director told that it goes.
    enterBackground();
    director().contextLeaving(); // the surface goes when this returns
}

RENDERER(resume)(JNIEnv*, jclass) {
    enterForeground();
}

HANDLE(loginForPlatForm)(JNIEnv* java, jclass, jstring account, jint type) {
    // Passed on under the name of the Java method, with its text and number.
    javaCalls("loginForPlatForm", fromJava(java, account), type);
}

HANDLE(updateShare)(JNIEnv*, jclass) {
    // There is nothing to hand over, so the text is empty and the number 0.
    javaCalls("updateShare", {}, 0);
}

} // extern "C"
