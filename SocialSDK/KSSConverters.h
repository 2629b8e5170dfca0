#pragma once

#include "SocialSDK/KSSocialRecords.h"
#include "engine/java/JavaObject.h"

// Between the SDK's Java objects and the records. Null reads as an empty record.
namespace kssocial {

void fillException(JNIEnv* env, SocialNetwork network, jobject exception, KSSocialException& out);
void fillUser(JNIEnv* env, jobject user, KSSocialUser& out);
void fillAchievement(JNIEnv* env, jobject achievement, KSSGamesAchievement& out);
void fillLeaderboard(JNIEnv* env, jobject leaderboard, KSSGamesLeaderboard& out);
void fillLeaderboardScore(JNIEnv* env, jobject score, KSSGamesLeaderboardScore& out);

// Null when the class is missing.
engine::java::Object createJavaPost(JNIEnv* env, const KSSocialPost& post);
engine::java::Object createJavaInvite(JNIEnv* env, const KSSocialInvite& invite);
engine::java::Object createJavaOpenGraphRequest(JNIEnv* env, const KSSocialOpenGraphRequest& request);

}
