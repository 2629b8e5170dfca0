#include "SocialSDK/MainSocialDelegate.h"

#include <unordered_set>

using kssocial::KSSocialDelegate;
using kssocial::KSSocialException;
using kssocial::KSSocialUser;
using kssocial::SocialNetwork;

static std::unordered_set<KSSocialDelegate*> listeners;

// Who joins meanwhile hears the next reply; who leaves is not called any more.
template <class... Parameters, class... Arguments>
static void forward(void (KSSocialDelegate::*reply)(Parameters...), const Arguments&... arguments) {
    const std::unordered_set<KSSocialDelegate*> snapshot = listeners;
    for (KSSocialDelegate* const listener : snapshot) {
        if (listeners.count(listener)) (listener->*reply)(arguments...);
    }
}

MainSocialDelegate* MainSocialDelegate::instance() {
    static MainSocialDelegate delegate;
    return &delegate;
}

void MainSocialDelegate::subscribe(KSSocialDelegate* listener) { listeners.insert(listener); }

void MainSocialDelegate::unsubscribe(KSSocialDelegate* listener) { listeners.erase(listener); }

void MainSocialDelegate::onFriendsIdsSuccess(SocialNetwork network, const std::vector<std::string>& ids) {
    forward(&KSSocialDelegate::onFriendsIdsSuccess, network, ids);
}

void MainSocialDelegate::onFriendsIdsError(SocialNetwork network, const KSSocialException& error) {
    forward(&KSSocialDelegate::onFriendsIdsError, network, error);
}

void MainSocialDelegate::onUsersSuccess(SocialNetwork network, const std::vector<KSSocialUser>& users) {
    forward(&KSSocialDelegate::onUsersSuccess, network, users);
}

void MainSocialDelegate::onUsersError(SocialNetwork network, const KSSocialException& error) {
    forward(&KSSocialDelegate::onUsersError, network, error);
}
