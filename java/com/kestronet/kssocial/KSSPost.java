package com.kestronet.kssocial;

/** Something for a wall; the library fills it in. */
public final class KSSPost {
    public String message;
    public String name;
    public String caption;
    public String description;
    public String link;
    public String imageURL;
}
