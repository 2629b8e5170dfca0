package com.kestronet.kssocial;

import java.util.HashMap;
import java.util.Map;

/** A story for a timeline; the library fills it in. */
public final class KSSOpenGraphRequest {
    public String namespace;
    public String action;
    private final Map<String, String> params = new HashMap<>();

    public void putParam(String name, String value) {
        params.put(name, value);
    }

    public Map<String, String> params() {
        return params;
    }
}
