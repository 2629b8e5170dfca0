#include "SocialSDK/KSSocial.h"

#include "engine/java/JavaBridge.h"

namespace kssocial {

static constexpr const char* kSdkClass = "com/kestronet/kssocial/KSSocialCpp";

bool KSSocial::isLoggedIn(SocialNetwork network) {
    return engine::java::callBool(kSdkClass, "isLoggedIn", "(I)Z", static_cast<int>(network)).value_or(false);
}

void KSSocial::getFriendsIds(SocialNetwork network) {
    engine::java::callVoid(kSdkClass, "getFriendsIds", "(I)V", static_cast<int>(network));
}

void KSSocial::getUsers(SocialNetwork network, const std::vector<std::string>& ids) {
    engine::java::callVoid(kSdkClass, "getUsers", "(ILjava/util/List;)V", static_cast<int>(network), ids);
}

}
