package com.kestronet.kssocial;

import java.util.List;
import ru.quorvo.games.android.tillbrook.FrameLoop;

/** Social networks. None can be reached from here: nobody is logged in, and every request fails. */
public final class KSSocialCpp {
    /** The platform's games service; the game asks for its login at every return and waits for no answer. */
    private static final int GAME_CENTER = 9;

    private static final KSSException unavailable = new KSSException(0, "not available on a desktop");

    private KSSocialCpp() {}

    private static native void onLoginSuccess(int network);

    private static native void onLoginError(int network, KSSException error);

    private static native void onCurrentUserSuccess(int network, KSSUser user);

    private static native void onCurrentUserError(int network, KSSException error);

    private static native void onUserSuccess(int network, KSSUser user);

    private static native void onUserError(int network, KSSException error);

    private static native void onFriendsIdsSuccess(int network, List<String> ids);

    private static native void onFriendsIdsError(int network, KSSException error);

    private static native void onUsersSuccess(int network, List<KSSUser> users);

    private static native void onUsersError(int network, KSSException error);

    private static native void onPostSuccess(int network, String id);

    private static native void onPostError(int network, KSSException error);

    private static native void onPostDialogSuccess(int network, String id);

    private static native void onPostDialogError(int network, KSSException error);

    private static native void onInviteSuccess(int network, String request, List<String> ids);

    private static native void onInviteError(int network, KSSException error);

    private static native void onFacebookOpenGraphSuccess(String id);

    private static native void onFacebookOpenGraphError(KSSException error);

    private static native void onTwitterIdsSuccess(boolean followers, List<String> ids);

    private static native void onTwitterIdsError(boolean followers, KSSException error);

    private static native void onGamesAchievementListSuccess(List<?> achievements);

    private static native void onGamesAchievementListError(KSSException error);

    private static native void onGamesLeaderboardListSuccess(List<?> leaderboards);

    private static native void onGamesLeaderboardListError(KSSException error);

    private static native void onGamesAchievementActionSuccess(int action, String id);

    private static native void onGamesAchievementActionError(int action, String id, KSSException error);

    private static native void onGamesCurrentPlayerScoreSuccess(Object score);

    private static native void onGamesCurrentPlayerScoreError(KSSException error);

    private static native void onGamesSubmitScoreSuccess(String id, long score);

    private static native void onGamesSubmitScoreError(String id, long score, KSSException error);

    private static native void onGamesScoreListSuccess(String id, int type, List<?> scores, String title);

    private static native void onGamesScoreListError(String id, int type, KSSException error);

    public static void login(int network) {
        if (network == GAME_CENTER) return;
        FrameLoop.post(() -> onLoginError(network, new KSSUserCancelException()));
    }

    public static void logout(int network) {}

    public static boolean isLoggedIn(int network) {
        return false;
    }

    public static KSSAuthInfo getAuthInfo(int network) {
        return null;
    }

    public static void getCurrentUser(int network) {
        FrameLoop.post(() -> onCurrentUserError(network, unavailable));
    }

    public static void getFriendsIds(int network) {
        FrameLoop.post(() -> onFriendsIdsError(network, unavailable));
    }

    public static void getUsers(int network, List<String> ids) {
        FrameLoop.post(() -> onUsersError(network, unavailable));
    }

    public static void getUser(int network, String id) {
        FrameLoop.post(() -> onUserError(network, unavailable));
    }

    public static void postOnWall(int network, KSSPost post) {
        FrameLoop.post(() -> onPostError(network, unavailable));
    }

    public static void postOnWallDialog(int network, KSSPost post) {
        FrameLoop.post(() -> onPostDialogError(network, unavailable));
    }

    public static void sendInvite(int network, KSSInvite invite) {
        FrameLoop.post(() -> onInviteError(network, unavailable));
    }

    public static void facebookOpenGraphTimeline(KSSOpenGraphRequest request) {
        FrameLoop.post(() -> onFacebookOpenGraphError(unavailable));
    }

    public static void twitterGetFollowersIds() {
        FrameLoop.post(() -> onTwitterIdsError(true, unavailable));
    }

    public static void twitterGetFollowingsIds() {
        FrameLoop.post(() -> onTwitterIdsError(false, unavailable));
    }

    public static void gamesShowAchievements() {}

    public static void gamesShowLeaderboard(String id) {}

    public static void gamesGetAchievementList(boolean reload) {
        FrameLoop.post(() -> onGamesAchievementListError(unavailable));
    }

    public static void gamesGetLeaderboardList(boolean reload) {
        FrameLoop.post(() -> onGamesLeaderboardListError(unavailable));
    }

    public static void gamesAchievementAction(int action, String id, int steps) {
        FrameLoop.post(() -> onGamesAchievementActionError(action, id, unavailable));
    }

    public static void gamesGetCurrentPlayerScore(String id, int span, int collection) {
        FrameLoop.post(() -> onGamesCurrentPlayerScoreError(unavailable));
    }

    public static void gamesSubmitScore(String id, long score) {
        FrameLoop.post(() -> onGamesSubmitScoreError(id, score, unavailable));
    }

    public static void gamesGetScores(
            String id, int type, int span, int collection, int count, boolean reload) {
        FrameLoop.post(() -> onGamesScoreListError(id, type, unavailable));
    }

    public static void gamesGetMoreScores(String id, int count, int direction) {
        FrameLoop.post(() -> onGamesScoreListError(id, 0, unavailable));
    }
}
