package com.kestronet.kssocial;

import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.security.MessageDigest;
import java.security.NoSuchAlgorithmException;
import java.security.SecureRandom;
import java.util.HexFormat;
import java.util.List;
import java.util.Optional;
import java.util.UUID;
import java.util.stream.IntStream;
import ru.quorvo.games.android.tillbrook.Tillbrook;
import ru.quorvo.games.desktop.DebugLog;
import ru.quorvo.games.desktop.Device;
import ru.quorvo.games.desktop.ServerRequest;

/**
 * A made-up network, in which the player has an account and some of the server's neighbours for friends. The
 * account is a random token that the device remembers, also after a logout; the server knows it by that.
 */
enum LocalNetwork {
    NEIGHBOURS(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 13, 14, 15),
    VILLAGE_POST(2, 9, 10, 11, 12),
    TEA_PARTY(3, 2, 4, 6, 8, 11),
    COUNTY_FAIR(4, 3, 5, 7, 12);

    /** By their numbers, from 1. */
    private static final List<String> neighbours = List.of(
        "Granny Tilly", "Mabel", "Oscar", "Poppy", "Barnaby", "Hazel", "Fergus", "Clover", "Wilbur",
        "Juniper", "Otto", "Rosalind", "Tobias", "Marigold", "Ned");
    /** From this one on they don't play until they are invited. */
    private static final int FIRST_NEWCOMER = 13;

    /** What the library calls it. */
    final int number;
    private final int[] friends;

    LocalNetwork(int number, int... friends) {
        this.number = number;
        this.friends = friends;
    }

    static Optional<LocalNetwork> of(int number) {
        return List.of(values()).stream().filter(network -> network.number == number).findAny();
    }

    boolean isLoggedIn() {
        return Boolean.parseBoolean(Device.remembered(key("loggedIn"), "false"));
    }

    void logIn() {
        Device.remember(key("loggedIn"), "true");
    }

    void logOut() {
        Device.remember(key("loggedIn"), "false");
    }

    KSSAuthInfo authInfo() {
        return new KSSAuthInfo(number, secret("token"), secret("secret"), 0);
    }

    KSSUser player() {
        return person(playerId(), "Farmer", "");
    }

    List<String> friends() {
        return IntStream.of(friends).mapToObj(LocalNetwork::neighbourId).toList();
    }

    Optional<KSSUser> user(String id) {
        for (int i = 0; i < neighbours.size(); ++i) {
            if (!id.equals(neighbourId(i + 1))) continue;
            return Optional.of(person(id, neighbours.get(i), onServer("shr/avatars/" + (i + 1) + ".png")));
        }
        return id.equals(playerId()) ? Optional.of(player()) : Optional.empty();
    }

    /** Nobody reads it. Gives the id of the post. */
    String post(String message) {
        DebugLog.write("post", this, message);
        return UUID.randomUUID().toString();
    }

    /** Whom an invitation without names is for. */
    List<String> newcomers() {
        return IntStream.of(friends).filter(n -> n >= FIRST_NEWCOMER).mapToObj(LocalNetwork::neighbourId).toList();
    }

    /** The newcomers live on the server, which answers for them. False when it can't be reached. */
    boolean invite(List<String> ids) {
        if (newcomers().stream().noneMatch(ids::contains)) return true;
        try {
            ServerRequest.post(onServer("network/invite"), secret("token") + " " + String.join(" ", ids));
            return true;
        } catch (IOException failure) {
            return false;
        }
    }

    private static String onServer(String path) {
        return Tillbrook.server() + "/" + path;
    }

    private static String neighbourId(int neighbour) {
        return "neighbour-" + neighbour;
    }

    private KSSUser person(String id, String name, String avatarUrl) {
        return new KSSUser(number, id, name, name, name, "", "", "", "", 0, null, avatarUrl);
    }

    /** As the server derives it: the start of the token's hash. */
    private String playerId() {
        try {
            byte[] token = secret("token").getBytes(StandardCharsets.UTF_8);
            return HexFormat.of().formatHex(MessageDigest.getInstance("SHA-256").digest(token), 0, 8);
        } catch (NoSuchAlgorithmException impossible) {
            throw new IllegalStateException(impossible);
        }
    }

    /** Made up at its first use. */
    private String secret(String name) {
        if (Device.remembered(key(name), "").isEmpty()) {
            byte[] random = new byte[16];
            new SecureRandom().nextBytes(random);
            Device.remember(key(name), HexFormat.of().formatHex(random));
        }
        return Device.remembered(key(name), "");
    }

    private String key(String name) {
        return "network." + number + "." + name;
    }
}
