package com.kestronet.kssocial;

import java.util.List;
import java.util.function.BiConsumer;
import java.util.function.Consumer;
import ru.quorvo.games.android.tillbrook.FrameLoop;

/** Social networks. No real one can be reached from here: see {@link LocalNetwork}. There is no games service. */
public final class KSSocialCpp {
    /** The platform's games service; the game asks for its login at every return and waits for no answer. */
    private static final int GAME_CENTER = 9;

    private static final KSSException unavailable = new KSSException(0, "not available on a desktop");
    private static final KSSException notLoggedIn = new KSSException(1, "not logged in");
    private static final KSSException unknownUser = new KSSException(2, "no such user");
    private static final KSSException unreachable = new KSSException(3, "no connection");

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

    private static native void onGamesAchievementListSuccess(List<KSSGamesAchievement> achievements);

    private static native void onGamesAchievementListError(KSSException error);

    private static native void onGamesLeaderboardListSuccess(List<KSSGamesLeaderboard> leaderboards);

    private static native void onGamesLeaderboardListError(KSSException error);

    private static native void onGamesAchievementActionSuccess(int action, String id);

    private static native void onGamesAchievementActionError(int action, String id, KSSException error);

    private static native void onGamesCurrentPlayerScoreSuccess(KSSGamesLeaderboardScore score);

    private static native void onGamesCurrentPlayerScoreError(KSSException error);

    private static native void onGamesSubmitScoreSuccess(String id, long score);

    private static native void onGamesSubmitScoreError(String id, long score, KSSException error);

    private static native void onGamesScoreListSuccess(
            String id, int type, List<KSSGamesLeaderboardScore> scores, String title);

    private static native void onGamesScoreListError(String id, int type, KSSException error);

    /** With the next frame: the answer if the player is logged in to the network then, else the failure. */
    private static void answer(
            int network, Consumer<LocalNetwork> success, BiConsumer<Integer, KSSException> failure) {
        FrameLoop.post(() -> LocalNetwork.of(network)
            .filter(LocalNetwork::isLoggedIn)
            .ifPresentOrElse(success, () -> failure.accept(network, notLoggedIn)));
    }

    public static void login(int network) {
        if (network == GAME_CENTER) return;
        LocalNetwork.of(network).ifPresent(LocalNetwork::logIn);
        answer(network, local -> onLoginSuccess(network), KSSocialCpp::onLoginError);
    }

    public static void logout(int network) {
        LocalNetwork.of(network).ifPresent(LocalNetwork::logOut);
    }

    public static boolean isLoggedIn(int network) {
        return LocalNetwork.of(network).filter(LocalNetwork::isLoggedIn).isPresent();
    }

    public static KSSAuthInfo getAuthInfo(int network) {
        return isLoggedIn(network) ? LocalNetwork.of(network).orElseThrow().authInfo() : null;
    }

    public static void getCurrentUser(int network) {
        answer(network, local -> onCurrentUserSuccess(network, local.player()),
            KSSocialCpp::onCurrentUserError);
    }

    public static void getFriendsIds(int network) {
        answer(network, local -> onFriendsIdsSuccess(network, local.friends()),
            KSSocialCpp::onFriendsIdsError);
    }

    /** Leaves out whom the network doesn't know. */
    public static void getUsers(int network, List<String> ids) {
        answer(network,
            local -> onUsersSuccess(network, ids.stream().flatMap(id -> local.user(id).stream()).toList()),
            KSSocialCpp::onUsersError);
    }

    public static void getUser(int network, String id) {
        answer(network,
            local -> local.user(id).ifPresentOrElse(
                user -> onUserSuccess(network, user), () -> onUserError(network, unknownUser)),
            KSSocialCpp::onUserError);
    }

    public static void postOnWall(int network, KSSPost post) {
        answer(network, local -> onPostSuccess(network, local.post(post.message)), KSSocialCpp::onPostError);
    }

    public static void postOnWallDialog(int network, KSSPost post) {
        answer(network, local -> onPostDialogSuccess(network, local.post(post.message)),
            KSSocialCpp::onPostDialogError);
    }

    public static void sendInvite(int network, KSSInvite invite) {
        answer(network, local -> {
            List<String> ids = invite.userIdsToInvite().isEmpty() ? local.newcomers() : invite.userIdsToInvite();
            if (local.invite(ids)) {
                onInviteSuccess(network, local.post(invite.message), ids);
            } else {
                onInviteError(network, unreachable);
            }
        }, KSSocialCpp::onInviteError);
    }

    public static void facebookOpenGraphTimeline(KSSOpenGraphRequest request) {
        answer(LocalNetwork.NEIGHBOURS.number, local -> onFacebookOpenGraphSuccess(local.post(request.action)),
            (network, error) -> onFacebookOpenGraphError(error));
    }

    public static void twitterGetFollowersIds() {
        getTwitterIds(true);
    }

    public static void twitterGetFollowingsIds() {
        getTwitterIds(false);
    }

    /** Everybody follows back. */
    private static void getTwitterIds(boolean followers) {
        answer(LocalNetwork.VILLAGE_POST.number, local -> onTwitterIdsSuccess(followers, local.friends()),
            (network, error) -> onTwitterIdsError(followers, error));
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
