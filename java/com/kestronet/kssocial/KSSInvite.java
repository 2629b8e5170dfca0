package com.kestronet.kssocial;

import java.util.List;

/** An invitation; the library fills it in. Without ids the network asks whom to invite. */
public final class KSSInvite {
    public String message;
    public String data;
    public boolean frictionless;
    private List<String> userIds = List.of();

    public void setUserIdsToInvite(List<String> ids) {
        userIds = ids;
    }

    public List<String> userIdsToInvite() {
        return userIds;
    }
}
