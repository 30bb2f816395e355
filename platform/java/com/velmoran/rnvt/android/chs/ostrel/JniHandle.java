package com.velmoran.rnvt.android.chs.ostrel;

/** What a sales channel reports to the game, from any thread. */
public final class JniHandle {
    public static native void loginForPlatForm(String account, int type);
    public static native void updateShare();

    private JniHandle() {}
}
