#pragma once

#include <jni.h>

// A log-out may take the X server away first, which ends the process. From now on the game tells its last
// before that. To be called on the render thread, while the game runs.
void leaveGameWithDisplay(JNIEnv* env);
