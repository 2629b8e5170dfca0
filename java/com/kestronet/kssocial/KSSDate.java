package com.kestronet.kssocial;

public record KSSDate(int day, int month, int year) {}
