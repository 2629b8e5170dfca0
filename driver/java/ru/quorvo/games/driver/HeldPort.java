package ru.quorvo.games.driver;

import java.io.Closeable;
import java.io.IOException;
import java.net.InetAddress;
import java.net.InetSocketAddress;
import java.net.StandardSocketOptions;
import java.nio.channels.SocketChannel;

/** Keeps the port of a stopped server from other programs. The server itself can have it back at any time. */
final class HeldPort implements Closeable {
    private final SocketChannel socket = SocketChannel.open();

    HeldPort(int port) throws IOException {
        socket.setOption(StandardSocketOptions.SO_REUSEADDR, true);
        socket.bind(new InetSocketAddress(InetAddress.getLoopbackAddress(), port));
    }

    @Override
    public void close() throws IOException {
        socket.close();
    }
}
