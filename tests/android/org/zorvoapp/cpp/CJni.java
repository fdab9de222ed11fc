package org.zorvoapp.cpp;

import java.util.concurrent.BlockingQueue;
import java.util.concurrent.LinkedBlockingQueue;

/** What the game calls. */
public class CJni {
    static final BlockingQueue<String> calls = new LinkedBlockingQueue<>();
    static boolean fails;

    static int zorvoGetValue(int code) {
        note("value " + code);
        return code == 1 ? 0 : code == 3 ? 5 : -1;
    }
    static void zorvoSendMessage(int code) { note("command " + code); }
    static void onEventNew(String name, String parameters) { note(name + " " + parameters); }
    static void logString(String text) { note("log " + text); }

    private static void note(String call) {
        calls.add(call);
        if (fails) throw new IllegalStateException("the shell is out of order");
    }
}
