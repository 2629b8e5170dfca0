package com.kestronet.kssocial;

public record KSSGamesLeaderboard(String leaderboardId, String name, boolean isAscending) {}
