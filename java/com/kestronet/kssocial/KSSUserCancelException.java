package com.kestronet.kssocial;

/** The person turned back. */
public final class KSSUserCancelException extends KSSException {
    private static final long serialVersionUID = 1;

    public KSSUserCancelException() {
        super(0, "cancelled");
    }
}
