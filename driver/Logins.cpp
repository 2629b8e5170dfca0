/*
 * Keeps the game's logins back once hold has been called, until accept or refuse settles them. The
 * wrapper at the end passes a call straight on or notes its network in a set, which those two go
 * through.
 */
#include "driver/Logins.h"

#include "SocialSDK/KSSocial.h"
#include "SocialSDK/MainSocialDelegate.h"

#include <set>

using kssocial::SocialNetwork;

// The linker leads the game's calls of KSSocial::login to the first; the second is the login itself.
extern "C" {
void __wrap__ZN8kssocial8KSSocial5loginENS_13SocialNetworkE(SocialNetwork network);
void __real__ZN8kssocial8KSSocial5loginENS_13SocialNetworkE(SocialNetwork network);
}

namespace driver::logins {

static bool areHeld = false;
// Entries stay after an answer, so accept and refuse can be repeated; a network asked for twice
// gets one answer a round.
static std::set<SocialNetwork> held;

void hold() { areHeld = true; }

void accept() {
    for (const SocialNetwork network : held) __real__ZN8kssocial8KSSocial5loginENS_13SocialNetworkE(network);
}

void refuse() {
    for (const SocialNetwork network : held) MainSocialDelegate::instance()->onLoginError(network, {});
}

}

void __wrap__ZN8kssocial8KSSocial5loginENS_13SocialNetworkE(SocialNetwork network) {
    if (network != SocialNetwork::GameCenter && driver::logins::areHeld)
        driver::logins::held.insert(network);
    else
        __real__ZN8kssocial8KSSocial5loginENS_13SocialNetworkE(network);
}
