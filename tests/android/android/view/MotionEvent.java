package android.view;

/** A touch that Android has cancelled, of fingers 0 and 1. */
public class MotionEvent {
    public static final int ACTION_CANCEL = 3, FLAG_CANCELED = 0x20;

    public int getActionMasked() { return ACTION_CANCEL; }
    public int getActionIndex() { return 0; }
    public int getFlags() { return 0; }
    public int getPointerCount() { return 2; }
    public int getPointerId(int index) { return index; }
}
