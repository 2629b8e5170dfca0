package com.kestronet.kssocial;

/** Why a request to a social network failed. The library tells kinds apart by the simple class name. */
public class KSSException extends Exception {
    private static final long serialVersionUID = 1;

    private final int code;

    public KSSException(int code, String description) {
        super(description);
        this.code = code;
    }

    public int getCode() {
        return code;
    }

    public String getDescription() {
        return getMessage();
    }
}
