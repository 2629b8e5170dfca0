package com.kestronet.kssocial;

/** The player may be null. */
public record KSSGamesLeaderboardScore(
        String leaderboardId, long rank, long rawScore, String displayRank, String displayScore,
        KSSUser player) {}
