#include "Classes/BaseGameNode/BaseGameNode.h"

#include "Classes/LoadingScreen/LoadingScreen.h"

void BaseGameNode::initialize() { addChild(LoadingScreen::instance()); }
