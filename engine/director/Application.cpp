/*
 * Keeps a pointer to the application constructed last and forwards its frame interval to the
 * director.
 */
#include "engine/director/Application.h"

#include "engine/director/Director.h"

namespace engine {

static Application* theOne = nullptr;

Application::Application() { theOne = this; }

Application::~Application() {
    // An older application must not clear a newer one's entry.
    if (theOne == this) theOne = nullptr;
}

Application* Application::current() { return theOne; }

int Application::run() { return onLaunch() ? 0 : 1; }

void Application::setAnimationInterval(double seconds) { Director::instance().setAnimationInterval(seconds); }

}
