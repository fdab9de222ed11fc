package android.util;

public class Log {
    public static int e(String tag, String text, Throwable thrown) {
        System.out.println("! " + text + ": " + thrown);
        return 0;
    }
}
