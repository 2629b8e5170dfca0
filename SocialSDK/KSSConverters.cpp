/*
 * Translates between Java objects and the C++ structures of the social networks. The fill
 * functions read a Java object by calling its methods by name and write the answers into a
 * structure of the caller. The create functions make a new Java object and set its fields from a
 * structure. Method and field names are plain strings here, so a change on the Java side shows
 * only at run time.
 */
#include "SocialSDK/KSSConverters.h"

#include "SocialSDK/KSSJavaBridge.h"

namespace kssocial {

using engine::java::Object;

static constexpr int kAvatarSize = 150;

// The class comes from the bridge by its name with slashes, and the object is then made from that
// class.
static Object create(JNIEnv* env, const char* className) {
    const Object type(env, KSSJavaBridge::getClassID(className));
    return Object::create(env, static_cast<jclass>(type.get()));
}

// The network comes from the caller, as the exception isn't asked for it.
void fillException(JNIEnv* env, SocialNetwork network, jobject exception, KSSocialException& out) {
    const Object source = Object::view(env, exception);
    out.socialNetwork = network;
    out.code = source.callInt("getCode");
    out.description = source.callText("getDescription");
    // The simple name has no package: a java.io.IOException gives "IOException".
    out.type = source.getClass().callText("getSimpleName");
}

void fillUser(JNIEnv* env, jobject user, KSSocialUser& out) {
    const Object source = Object::view(env, user);
    out.socialId = source.callInt("socialId");
    out.userId = source.callText("userId");
    out.nick = source.callText("nick");
    out.fullName = source.callText("fullName");
    out.firstName = source.callText("firstName");
    out.lastName = source.callText("lastName");
    out.middleName = source.callText("middleName");
    // The date is an object of its own, so the call needs its class as the result type. Day, month
    // and year are then read from it one by one.
    const Object birthDate = source.callObject("birthDate", "Lcom/kestronet/kssocial/KSSDate;");
    out.birthDay = birthDate.callInt("day");
    out.birthMonth = birthDate.callInt("month");
    out.birthYear = birthDate.callInt("year");
    // Passes 150 for both arguments, so the address is asked for a square picture.
    out.avatarUrl = source.callText("getAvatarUrl", {kAvatarSize, kAvatarSize});
    out.location = source.callText("location");
    out.gender = source.callText("gender");
    out.age = source.callInt("age");
}

void fillAchievement(JNIEnv* env, jobject achievement, KSSGamesAchievement& out) {
    const Object source = Object::view(env, achievement);
    // Set here and not read from Java, as for the leaderboards and scores below.
    out.socialNetwork = SocialNetwork::GooglePlay;
    out.achievementId = source.callText("achievementId");
    out.name = source.callText("name");
    out.description = source.callText("description");
    out.isIncremental = source.callBool("isIncremental");
    out.state = source.callInt("state");
    out.currentSteps = source.callInt("currentSteps");
    out.totalSteps = source.callInt("totalSteps");
}

void fillLeaderboard(JNIEnv* env, jobject leaderboard, KSSGamesLeaderboard& out) {
    const Object source = Object::view(env, leaderboard);
    out.socialNetwork = SocialNetwork::GooglePlay;
    out.leaderboardId = source.callText("leaderboardId");
    out.name = source.callText("name");
    out.isAscending = source.callBool("isAscending");
}

void fillLeaderboardScore(JNIEnv* env, jobject score, KSSGamesLeaderboardScore& out) {
    const Object source = Object::view(env, score);
    out.socialNetwork = SocialNetwork::GooglePlay;
    out.leaderboardId = source.callText("leaderboardId");
    out.displayRank = source.callText("displayRank");
    out.displayScore = source.callText("displayScore");
    // Rank and raw score are read as Java long values, so the Java methods must return long. The
    // display texts above are read separately and not made from these numbers.
    out.rank = source.callLong("rank");
    out.rawScore = source.callLong("rawScore");
    // The player is a full user object, so fillUser fills all its fields, birth date and avatar
    // included.
    fillUser(env, source.callObject("player", "Lcom/kestronet/kssocial/KSSUser;").get(), out.player);
}

// Sets all six fields, even those that are empty in the post.
Object createJavaPost(JNIEnv* env, const KSSocialPost& post) {
    Object made = create(env, "com/kestronet/kssocial/KSSPost");
    made.setField("message", post.message);
    made.setField("name", post.name);
    made.setField("caption", post.caption);
    made.setField("description", post.description);
    made.setField("link", post.link);
    made.setField("imageURL", post.imageURL);
    return made;
}

Object createJavaInvite(JNIEnv* env, const KSSocialInvite& invite) {
    Object made = create(env, "com/kestronet/kssocial/KSSInvite");
    made.setField("message", invite.message);
    made.setField("data", invite.data);
    made.setField("frictionless", invite.frictionless);
    // For an empty list the setter isn't called, and the Java object keeps what its constructor
    // gave it.
    if (!invite.userIdsToInvite.empty()) made.callVoid("setUserIdsToInvite", {invite.userIdsToInvite});
    return made;
}

Object createJavaOpenGraphRequest(JNIEnv* env, const KSSocialOpenGraphRequest& request) {
    Object made = create(env, "com/kestronet/kssocial/KSSOpenGraphRequest");
    // The Java field has the plain name; the C++ member is spelled nameSpace because namespace is
    // a keyword.
    made.setField("namespace", request.nameSpace);
    made.setField("action", request.action);
    // One Java call for each pair, in the order of the container; without parameters there is
    // none.
    for (const auto& [name, value] : request.params) made.callVoid("putParam", {name, value});
    return made;
}

}
