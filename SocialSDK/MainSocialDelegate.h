#pragma once

#include "SocialSDK/KSSocialDelegate.h"

// Passes the results of the social SDK on to its listeners, which may come and go meanwhile. Those of the
// open graph and of the games service are only logged.
class MainSocialDelegate : public kssocial::KSSocialDelegate {
public:
    using SocialNetwork = kssocial::SocialNetwork;
    using KSSocialException = kssocial::KSSocialException;
    using KSSocialUser = kssocial::KSSocialUser;
    using KSSocialSystemAccount = kssocial::KSSocialSystemAccount;

    static MainSocialDelegate* instance();
    // Leaves the SDK without a delegate. The next instance() is a new one, with the same listeners.
    ~MainSocialDelegate() override;

    // Listeners are not owned.
    static void subscribe(KSSocialDelegate* listener);
    static void unsubscribe(KSSocialDelegate* listener);
    static void clear();

    void onLoginSuccess(SocialNetwork network) override;
    void onLoginError(SocialNetwork network, const KSSocialException& error) override;
    void onCurrentUserSuccess(SocialNetwork network, const KSSocialUser& user) override;
    void onCurrentUserError(SocialNetwork network, const KSSocialException& error) override;
    void onFriendsIdsSuccess(SocialNetwork network, const std::vector<std::string>& ids) override;
    void onFriendsIdsError(SocialNetwork network, const KSSocialException& error) override;
    void onUsersSuccess(SocialNetwork network, const std::vector<KSSocialUser>& users) override;
    void onUsersError(SocialNetwork network, const KSSocialException& error) override;
    void onUserSuccess(SocialNetwork network, const KSSocialUser& user) override;
    void onUserError(SocialNetwork network, const KSSocialException& error) override;
    void onPostSuccess(SocialNetwork network, const std::string& text) override;
    void onPostError(SocialNetwork network, const KSSocialException& error) override;
    void onPostDialogSuccess(SocialNetwork network, const std::string& text) override;
    void onPostDialogError(SocialNetwork network, const KSSocialException& error) override;
    void onInviteSuccess(SocialNetwork network, const std::string& text,
                         const std::vector<std::string>& ids) override;
    void onInviteError(SocialNetwork network, const KSSocialException& error) override;
    void onTwitterIdsSuccess(bool followers, const std::vector<std::string>& ids) override;
    void onTwitterIdsError(bool followers, const KSSocialException& error) override;
    void onTwitterAccountsSuccess(const std::vector<KSSocialSystemAccount>& accounts) override;
    void onTwitterAccountsError(const KSSocialException& error) override;

private:
    MainSocialDelegate() = default;
};
