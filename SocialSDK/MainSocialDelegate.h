#pragma once

#include "SocialSDK/KSSocialDelegate.h"

// Passes every reply of the social SDK on to its listeners, which may come and go meanwhile.
class MainSocialDelegate : public kssocial::KSSocialDelegate {
public:
    static MainSocialDelegate* instance();

    static void subscribe(KSSocialDelegate* listener);
    static void unsubscribe(KSSocialDelegate* listener);

    void onFriendsIdsSuccess(kssocial::SocialNetwork network, const std::vector<std::string>& ids) override;
    void onFriendsIdsError(kssocial::SocialNetwork network,
                           const kssocial::KSSocialException& error) override;
    void onUsersSuccess(kssocial::SocialNetwork network,
                        const std::vector<kssocial::KSSocialUser>& users) override;
    void onUsersError(kssocial::SocialNetwork network, const kssocial::KSSocialException& error) override;
};
