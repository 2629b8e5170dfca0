package com.kestronet.kssocial;

/** A person as a social network knows them; the birth date may be null. */
public record KSSUser(
        int socialId, String userId, String nick, String fullName, String firstName, String lastName,
        String middleName, String location, String gender, int age, KSSDate birthDate, String avatarUrl) {
    /** The address of a picture of about that size. */
    public String getAvatarUrl(int width, int height) {
        return avatarUrl;
    }
}
