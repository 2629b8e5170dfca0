/*
 * Fans each reply of the social SDK out to a set of listeners. Every handler hands its arguments
 * to forward(), which walks a copy of the set and calls the same handler on each listener still
 * subscribed. The set is static and apart from the single instance, so listeners may subscribe
 * before that instance exists and stay when it is deleted. Listeners are held as bare pointers and
 * must unsubscribe before they die.
 */
#include "SocialSDK/MainSocialDelegate.h"

#include "SocialSDK/KSSocial.h"

#include <unordered_set>

using kssocial::KSSocialDelegate;

// Null until instance() is first called, and again after the destructor.
static MainSocialDelegate* theInstance = nullptr;
static std::unordered_set<KSSocialDelegate*> listeners;

// Who joins meanwhile hears the next reply; who leaves is not called any more.
template <class... Parameters, class... Arguments>
static void forward(void (KSSocialDelegate::*reply)(Parameters...), const Arguments&... arguments) {
    // A reply may subscribe or unsubscribe listeners, which would invalidate iterators over the
    // live set. The order of the calls is unspecified.
    const std::unordered_set<KSSocialDelegate*> snapshot = listeners;
    for (KSSocialDelegate* const listener : snapshot) {
        // Looks up the pointer without following it. If A's reply unsubscribes and destroys B, B
        // is still in the snapshot but count() gives 0, so it is not touched.
        if (listeners.count(listener)) (listener->*reply)(arguments...);
    }
}

// Only creates the object; making it the SDK's delegate is not done here.
MainSocialDelegate* MainSocialDelegate::instance() {
    if (!theInstance) theInstance = new MainSocialDelegate;
    return theInstance;
}

MainSocialDelegate::~MainSocialDelegate() {
    // Otherwise instance() would go on returning the deleted object.
    theInstance = nullptr;
    kssocial::KSSocial::delegate = nullptr;
}

// Called from within a reply, this also ends the round: the remaining entries of the snapshot fail
// the check in forward().
void MainSocialDelegate::clear() { listeners.clear(); }

// Subscribing twice has no further effect: the listener is called once for a reply, and one
// unsubscribe() removes it.
void MainSocialDelegate::subscribe(KSSocialDelegate* listener) { listeners.insert(listener); }

// Does nothing for a listener that is not in the set.
void MainSocialDelegate::unsubscribe(KSSocialDelegate* listener) { listeners.erase(listener); }

void MainSocialDelegate::onLoginSuccess(SocialNetwork network) {
    // The pointer names the base class's member, but the call through it is virtual, so each
    // listener's own override runs.
    forward(&KSSocialDelegate::onLoginSuccess, network);
}

void MainSocialDelegate::onLoginError(SocialNetwork network, const KSSocialException& error) {
    forward(&KSSocialDelegate::onLoginError, network, error);
}

void MainSocialDelegate::onCurrentUserSuccess(SocialNetwork network, const KSSocialUser& user) {
    forward(&KSSocialDelegate::onCurrentUserSuccess, network, user);
}

void MainSocialDelegate::onCurrentUserError(SocialNetwork network, const KSSocialException& error) {
    forward(&KSSocialDelegate::onCurrentUserError, network, error);
}

void MainSocialDelegate::onFriendsIdsSuccess(SocialNetwork network, const std::vector<std::string>& ids) {
    // All listeners get a reference to the same list; one that needs it after its handler returns
    // must copy it.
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

void MainSocialDelegate::onUserSuccess(SocialNetwork network, const KSSocialUser& user) {
    forward(&KSSocialDelegate::onUserSuccess, network, user);
}

void MainSocialDelegate::onUserError(SocialNetwork network, const KSSocialException& error) {
    forward(&KSSocialDelegate::onUserError, network, error);
}

void MainSocialDelegate::onPostSuccess(SocialNetwork network, const std::string& text) {
    forward(&KSSocialDelegate::onPostSuccess, network, text);
}

void MainSocialDelegate::onPostError(SocialNetwork network, const KSSocialException& error) {
    forward(&KSSocialDelegate::onPostError, network, error);
}

void MainSocialDelegate::onPostDialogSuccess(SocialNetwork network, const std::string& text) {
    forward(&KSSocialDelegate::onPostDialogSuccess, network, text);
}

void MainSocialDelegate::onPostDialogError(SocialNetwork network, const KSSocialException& error) {
    forward(&KSSocialDelegate::onPostDialogError, network, error);
}

void MainSocialDelegate::onInviteSuccess(SocialNetwork network, const std::string& text,
                                         const std::vector<std::string>& ids) {
    forward(&KSSocialDelegate::onInviteSuccess, network, text, ids);
}

void MainSocialDelegate::onInviteError(SocialNetwork network, const KSSocialException& error) {
    forward(&KSSocialDelegate::onInviteError, network, error);
}

// No network is passed on here; the flag comes first instead and reaches the listeners unchanged.
void MainSocialDelegate::onTwitterIdsSuccess(bool followers, const std::vector<std::string>& ids) {
    forward(&KSSocialDelegate::onTwitterIdsSuccess, followers, ids);
}

void MainSocialDelegate::onTwitterIdsError(bool followers, const KSSocialException& error) {
    forward(&KSSocialDelegate::onTwitterIdsError, followers, error);
}

// The account type has no fields, so a listener can learn only how many there are.
void MainSocialDelegate::onTwitterAccountsSuccess(const std::vector<KSSocialSystemAccount>& accounts) {
    forward(&KSSocialDelegate::onTwitterAccountsSuccess, accounts);
}

void MainSocialDelegate::onTwitterAccountsError(const KSSocialException& error) {
    forward(&KSSocialDelegate::onTwitterAccountsError, error);
}
