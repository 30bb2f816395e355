package com.velmoran.rnvt.android.chs.ostrel;

/**
 * The game's native side. All but setFolders runs on the thread that draws. surfaceCreated comes with every new
 * drawing context, for which all pictures are loaded anew; the first one starts the game. When only the size is
 * another, as after a turn of the phone, surfaceChanged is enough and costs nothing.
 *
 * What the application has to do for it:
 * - Unpack data/ into a folder before it names that in setFolders: the game reads plain files.
 * - Keep the names of this package's classes and methods when the code is made smaller: the game looks for them by name
 *   (-keep class com.velmoran.rnvt.android.chs.ostrel.** { *; }, and the same for org.libsdl.app).
 * - For sound, bring SDL's Java classes along (org.libsdl.app, of the same version as its library) and call, before the
 *   first surfaceCreated, System.loadLibrary("SDL2"), SDL.setupJNI() and SDL.setContext(context). Else it is silent.
 * - Call setPreserveEGLContextOnPause(true) of a GLSurfaceView: most phones then keep the pictures while it is away.
 */
public final class GameRenderer {
    public static final int BEGAN = 0, MOVED = 1, ENDED = 2, CANCELLED = 3;

    public static native void setFolders(String data, String home);
    public static native void surfaceCreated(int width, int height);
    public static native void surfaceChanged(int width, int height);
    public static native void drawFrame();
    public static native void touch(int phase, int finger, float x, float y); // pixels, from the upper left
    public static native void back();
    public static native void pause(); // ends before the surface goes
    public static native void resume();

    /*
     * Typing. The game draws its fields itself; the application keeps the same text in one of its own, out of sight, for
     * the keyboard to work on. Its main class has two methods for that, which are called on the thread that draws:
     *
     *     void openKeyboard(int opening, String before, String after, int length, boolean secret)
     *     void closeKeyboard()
     *
     * "before" and "after" are the text on both sides of the cursor, "length" is the most characters (code points) that
     * the field takes, 0 for any number, and a secret is not for the keyboard to learn. Opening it again replaces all
     * that. What the keyboard says carries the number of its opening: what comes too late is for no other field.
     *
     * The same class may say where passwords are safe:
     *
     *     String getSecretKey()
     *
     * a text that only this application can read on this phone, always the same: from the phone's keystore. An empty one
     * means "not now". Without the method the key lies in the home folder, which no other application can read, and
     * a phone on which it once lies there goes on with it.
     */
    public static native void typed(int opening, String before, String composing, String after); // after each change
    public static native void confirmed(int opening); // the key that says Send, Done or Next; closeKeyboard may follow
    public static native void typingDone(int opening); // the player has put the keyboard away
    public static native void keyboardCovers(int height); // pixels of the surface, from below; 0 when it has gone

    private GameRenderer() {}
}
