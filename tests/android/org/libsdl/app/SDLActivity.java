package org.libsdl.app;

import android.content.Context;
import android.os.Bundle;
import android.view.View;
import android.view.WindowManager;
import java.io.File;
import java.io.FileNotFoundException;
import java.io.IOException;
import java.io.InputStream;

/** What the app's activity finds in SDL's, and in Android's below it. The app has no files. */
public class SDLActivity extends Context {
    protected String[] getLibraries() { return null; }
    protected String[] getArguments() { return null; }
    protected SDLSurface createSDLSurface(Context context) { return new SDLSurface(context); }
    protected void pauseNativeThread() {}
    protected void resumeNativeThread() {}
    public void superOnBackPressed() {}

    protected void onCreate(Bundle saved) {}
    protected void onPause() {}
    protected void onResume() {}
    public void onWindowFocusChanged(boolean hasFocus) {}
    public boolean moveTaskToBack(boolean always) { return true; }
    public Window getWindow() { return new Window(); }
    public Assets getAssets() { return new Assets(); }
    public String getPackageCodePath() { return "app"; }
    public File getFilesDir() { return new File("files"); }
    public File getNoBackupFilesDir() { return new File("no_backup"); }

    public static class Window {
        public WindowManager.LayoutParams getAttributes() { return new WindowManager.LayoutParams(); }
        public void setAttributes(WindowManager.LayoutParams wishes) {}
        public void clearFlags(int flags) {}
        public View getDecorView() { return new View(); }
    }

    public static class Assets {
        public InputStream open(String name) throws IOException { throw new FileNotFoundException(name); }
    }
}
