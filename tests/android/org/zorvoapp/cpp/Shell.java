package org.zorvoapp.cpp;

import android.view.MotionEvent;
import java.util.concurrent.TimeUnit;

/**
 * A phone's shell in small: starts the game without a screen, answers it, and reports to it from a thread of its own, as
 * docs/phone.md has it.
 */
public class Shell {
    static native int run(String content, String data);

    /** Words: the library, the content, the player's folder, and whether the shell fails at all that it is asked. */
    public static void main(String[] words) throws Exception {
        CJni.fails = words[3].equals("fails");
        System.load(words[0]);
        expectRefusedPurchase();  // the game does not know yet where to store it
        Thread game = new Thread(() -> run(words[1], words[2]));
        game.setDaemon(true);  // it ends with a test that fails here
        game.start();
        if (CJni.fails) {
            expect("command 20001");  // it plays all the same
        } else {
            expect("value 1");
            expect("game_install lang@5#screen0");
            expect("game_start start_times@000#enter_days@000#enter_mons@00#max_level@0001#lang@5#ver@100");
        }
        expectRefusal("second game", run(words[1], words[2]));
        expectRefusal("game without a folder", run(words[1], null));
        GameActivity activity = new GameActivity();
        activity.createSDLSurface(activity).onTouch(null, new MotionEvent());
        activity.getArguments();  // there is no content.zip: the log says so
        Game.sendVideoStatus(1);
        Game.sendVideoWatched();
        Game.sendOfferwallStatus(1);
        Game.notifyShowOurBigAd();
        Game.notifyItemBought(99);
        Game.notifyItemBought(99);
        // As the system does it: what was bought has to be on disk now. Any softer end tidies up below the game's feet.
        new ProcessBuilder("kill", "-9", "" + ProcessHandle.current().pid()).start();
        Thread.sleep(60000);
    }

    static void expectRefusal(String what, int result) {
        if (result == 2) return;
        System.out.println("A " + what + " got " + result);
        Runtime.getRuntime().halt(1);
    }

    static void expectRefusedPurchase() {
        try {
            Game.notifyItemBought(99);
        } catch (IllegalStateException refused) {
            return;
        }
        System.out.println("A purchase that nobody stored was taken for delivered");
        Runtime.getRuntime().halt(1);
    }

    static void expect(String call) throws Exception {
        for (String next; (next = CJni.calls.poll(60, TimeUnit.SECONDS)) != null;) {
            System.out.println(next);
            if (next.equals(call)) return;
        }
        System.out.println("The game never said: " + call);
        Runtime.getRuntime().halt(1);
    }
}
