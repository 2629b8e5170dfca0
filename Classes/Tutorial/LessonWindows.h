#pragma once

class Window;

// The tutor, his bubble and his demonstrations.
bool isLessonWindow(const Window& window);

// Whether one of them, or the hint about a full storage, takes all touches.
bool isLessonOpen();
