package android.content;

public class Intent {
    public Intent(Context from, Class<?> opens) {}
}
