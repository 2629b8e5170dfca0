#pragma once

#include <string>

// What the library asks of the Java layer's main activity.
namespace activity {

// Whether the textures were lost while the game was in the background.
bool isNeedResetCache();
void removeSplashScreen();
bool isOtherMusicPlaying();
// Scheme and host of the authorisation server, without a slash at the end.
std::string getAuthorizationAddress();

}
