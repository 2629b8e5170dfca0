#include "desktop/LostPress.h"

#include <SDL.h>

// SDL still makes a touch of it.
static bool isLostPress(const SDL_Event& event) {
    return event.type == SDL_FINGERDOWN && event.tfinger.touchId == SDL_MOUSE_TOUCHID &&
           SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
}

static int keepEvent(void*, SDL_Event* event) {
    if (isLostPress(*event)) {
        SDL_Event press{};
        press.type = SDL_MOUSEBUTTONDOWN;
        press.button.windowID = event->tfinger.windowID;
        press.button.button = SDL_BUTTON_LEFT;
        SDL_GetMouseState(&press.button.x, &press.button.y);
        SDL_PushEvent(&press);
    }
    // Touches are of no other use: SDL tells those on a screen as a mouse, too.
    return event->type < SDL_FINGERDOWN || event->type > SDL_FINGERMOTION;
}

void bringBackLostPresses() {
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "1");
    SDL_SetEventFilter(keepEvent, nullptr);
}
