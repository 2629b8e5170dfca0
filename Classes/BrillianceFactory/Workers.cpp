/*
 * Looks up friends for the joint factory, builds their avatars and asks them back through
 * Facebook. Both findWorker and callBack may meet a uid without a profile, and neither treats that
 * as an error.
 */
#include "Classes/BrillianceFactory/Workers.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/Friends/Invitation.h"
#include "Classes/UserController/UserController.h"

#include <string>

using kssocial::SocialNetwork;

PersonalData* findWorker(int uid) { return UserController::instance()->getFriendByUid(std::to_string(uid)); }

FriendIcon* makeFramedAvatar(PersonalData* worker, Batch* batch) {
    FriendIcon* const icon = silent(worker ? FriendIcon::create(*worker, batch, nullptr)
                                           : FriendIcon::create(NQ::NQAmfCpp(), batch, nullptr));
    // Depth 10 keeps the frame above the avatar's own parts.
    addPicture(icon, batch, "friends_avatar_frame.png", at(middleOf(icon)).z(10));
    // With equal scales a press has no visible effect, and the icon is disabled as well.
    icon->pressedScale = icon->normalScale;
    icon->setIsEnabled(false);
    return icon;
}

bool canBeCalledBack(const PersonalData& worker) {
    return worker.getSocial().haveSocialId(SocialNetwork::Facebook);
}

// Unknown uids and friends without a Facebook id are dropped silently. If three uids leave one
// usable id, the request goes to that one; if they leave none, nothing is sent.
void callBack(const std::vector<int>& uids) {
    std::vector<std::string> ids;
    for (const int uid : uids) {
        const PersonalData* const worker = findWorker(uid);
        if (worker && canBeCalledBack(*worker))
            ids.push_back(worker->getSocial().getSocialId(SocialNetwork::Facebook));
    }
    if (!ids.empty()) inviteOnFacebook(phrase("return_friend_request_message"), ids);
}
