/*
 * Creates autoreleased root nodes, sized to the window at construction.
 */
#include "engine/node/Scene.h"

#include "engine/director/Director.h"

namespace engine {

Scene* Scene::create() { return autoreleased(new Scene); }

Scene::Scene() { setContentSize(Director::instance().getWindowSize()); }

}
