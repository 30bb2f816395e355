package com.velmoran.rnvt.android.chs.ostrel;

/**
 * The game's native side. All but setFolders runs on the thread that draws; surfaceCreated comes for every new
 * surface, the first one starts the game.
 */
public final class GameRenderer {
    public static final int BEGAN = 0, MOVED = 1, ENDED = 2, CANCELLED = 3;

    public static native void setFolders(String data, String home);
    public static native void surfaceCreated(int width, int height);
    public static native void drawFrame();
    public static native void touch(int phase, int finger, float x, float y); // pixels, from the upper left
    public static native void back();
    public static native void pause();
    public static native void resume();

    private GameRenderer() {}
}
