package android.app;

import android.content.Context;
import android.content.Intent;
import android.os.Bundle;

public class Activity extends Context {
    protected void onCreate(Bundle saved) {}
    public boolean isTaskRoot() { return true; }
    public void startActivity(Intent what) {}
    public void finish() {}
}
