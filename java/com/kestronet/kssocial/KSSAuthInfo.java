package com.kestronet.kssocial;

public record KSSAuthInfo(int socialId, String accessToken, String tokenSecret, long expirationDate) {}
