/*
 * Answers two separate questions: a given window is judged by its dynamic type, while the open
 * ones are looked up by name in the window manager.
 */
#include "Classes/Tutorial/LessonWindows.h"

#include "Classes/Tutorial/TutorialBubble.h"
#include "Classes/Tutorial/TutorialDemoWindow.h"
#include "Classes/Tutorial/TutorialMan.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"

bool isLessonWindow(const Window& window) {
    return dynamic_cast<const TutorialMan*>(&window) || dynamic_cast<const TutorialBubble*>(&window) ||
           dynamic_cast<const TutorialDemoWindow*>(&window);
}

// By their names, as one that closes is no singleton's instance any more.
bool isLessonOpen() {
    // TutorialMan passes the test above but isn't asked for here.
    const WindowManager& windows = *WindowManager::instance();
    return windows.haveWindow("TutorialBubble") || windows.haveWindow("TutorialDemoWindow") ||
           windows.haveWindow("AssistanceWindow");
}
