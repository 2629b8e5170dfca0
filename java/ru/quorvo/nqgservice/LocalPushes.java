package ru.quorvo.nqgservice;

import java.util.HashMap;
import java.util.Map;
import java.util.Timer;
import java.util.TimerTask;
import ru.quorvo.games.desktop.Links;

/** Notices that the desktop shows at their time, as long as the process lives. */
final class LocalPushes {
    private final Timer timer = new Timer("notices", true);
    private final Map<Integer, TimerTask> waiting = new HashMap<>();

    /** Takes the place of an earlier one with the same id. */
    void add(String text, int id, int due) {
        remove(id);
        TimerTask notice = new TimerTask() {
            @Override
            public void run() {
                Links.showNotice(text);
            }
        };
        waiting.put(id, notice);
        timer.schedule(notice, Math.max(0, due * 1000L - System.currentTimeMillis()));
    }

    void remove(int id) {
        TimerTask notice = waiting.remove(id);
        if (notice != null) notice.cancel();
    }
}
