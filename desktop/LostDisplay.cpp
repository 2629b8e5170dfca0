#include "desktop/LostDisplay.h"

#include <X11/Xlib.h>
#include <unistd.h>

#include <cstdio>

static JNIEnv* renderThread = nullptr;

// Xlib calls it from within a call for the window, and lets nobody go on after it.
static int leaveGame(Display*) {
    const jclass frameLoop = renderThread->FindClass("ru/quorvo/games/android/tillbrook/FrameLoop");
    renderThread->CallStaticVoidMethod(frameLoop,
                                       renderThread->GetStaticMethodID(frameLoop, "toBackground", "()V"));
    std::fflush(nullptr);
    _exit(1);
}

void leaveGameWithDisplay(JNIEnv* env) {
    if (renderThread) return;
    renderThread = env;
    XSetIOErrorHandler(leaveGame);
}
