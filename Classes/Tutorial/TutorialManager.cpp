#include "Classes/Tutorial/TutorialManager.h"

#include "Classes/UserController/UserController.h"

bool TutorialManager::isActive() const { return UserController::instance()->getTutorialStep() >= 0; }
