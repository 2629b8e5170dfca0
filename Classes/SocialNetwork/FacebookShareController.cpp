#include "Classes/SocialNetwork/FacebookShareController.h"

void FacebookShareController::share(FacebookShareAction action, const std::string& text,
                                    FacebookShareState state) {
    if (state == ShareAsksPlayer) offers_.push_back({action, text});
}
