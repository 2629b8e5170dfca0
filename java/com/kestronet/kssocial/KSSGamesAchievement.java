package com.kestronet.kssocial;

public record KSSGamesAchievement(
        String achievementId, String name, String description, boolean isIncremental, int state,
        int currentSteps, int totalSteps) {}
