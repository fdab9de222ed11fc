package org.libsdl.app;

import android.content.Context;
import android.view.MotionEvent;
import android.view.View;

public class SDLSurface extends View {
    public SDLSurface(Context context) {}
    public boolean onTouch(View view, MotionEvent event) { return true; }
}
