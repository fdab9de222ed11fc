package android.view;

public interface WindowManager {
    class LayoutParams {
        public static final int FLAG_FORCE_NOT_FULLSCREEN = 0x800;
        public float preferredRefreshRate;
    }
}
