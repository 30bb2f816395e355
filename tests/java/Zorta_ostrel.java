package com.velmoran.rnvt.android.chs.ostrel;

import java.util.ArrayList;
import java.util.List;

/**
 * An application without a screen. It starts the game's library, plays a moment, and writes down what the game asks of
 * the Java side: arguments are the library, its data, a folder for its files, and the pattern that the calls must fit.
 */
public class Zorta_ostrel {
    private static final String ID = "id \u6b66\u5c06 \ud83d\ude00"; // two Chinese characters and an emoji
    private static final String NAME = "\u8d75\u4e91\ud83d\ude00";
    private static Zorta_ostrel instance = new Zorta_ostrel();
    private static final List<String> calls = new ArrayList<>();
    private static int keyboard;

    public static Object getInstance() { return instance; }

    public String getMyIme() { return note("getMyIme", ID); }
    public int getPlatFormStatus() { return note("getPlatFormStatus", 7); }
    public void gotoUrl(String address) { note("gotoUrl " + address, null); }
    public void intoMainCity() { note("intoMainCity", null); }
    public void openKeyboard(int opening, String before, String after, int length, boolean secret) {
        keyboard = opening;
        note("openKeyboard " + String.join(",", before, after, "" + length, "" + secret), null);
    }
    public void closeKeyboard() { note("closeKeyboard", null); }
    public void sdkLogin() { throw new IllegalStateException("no channel here"); }

    private synchronized <T> T note(String call, T answer) {
        calls.add(call);
        return answer;
    }

    private static void tap(float x, float y) {
        for (int phase : new int[] {GameRenderer.BEGAN, GameRenderer.ENDED}) {
            GameRenderer.touch(phase, 0, x, y);
            GameRenderer.drawFrame();
        }
    }

    /** As a phone's keyboard does: letter by letter, and settled when it is whole. */
    private static void type(String before, String word) {
        for (int i = 1; i <= word.length(); ++i) {
            GameRenderer.typed(keyboard, before, word.substring(0, i), "");
        }
        GameRenderer.typed(keyboard, before + word, "", "");
        GameRenderer.drawFrame();
    }

    public static void main(String[] arguments) {
        System.load(arguments[0]);
        GameRenderer.setFolders(arguments[1], arguments[2]);
        GameRenderer.surfaceCreated(960, 640);
        GameRenderer.touch(GameRenderer.BEGAN, 0, 96, 64);
        GameRenderer.drawFrame();
        GameRenderer.touch(GameRenderer.ENDED, 0, 96, 64);
        GameRenderer.back();
        GameRenderer.drawFrame();
        tap(590, 520);
        GameRenderer.typed(keyboard, "", NAME, "");
        GameRenderer.confirmed(keyboard);
        type("", NAME);
        GameRenderer.typed(keyboard - 1, "another field's", "", "");
        type(NAME, "!?"); // one character too many
        GameRenderer.back(); // the keyboard goes first
        tap(590, 520);
        GameRenderer.pause();
        GameRenderer.surfaceCreated(960, 640);
        instance = new Zorta_ostrel() { // its next version, with a safe place for new passwords
            public String getSecretKey() { return "from the keystore"; }
        };
        GameRenderer.resume();
        GameRenderer.surfaceChanged(480, 320);
        tap(48, 32);
        JniHandle.loginForPlatForm(ID + ",secret", 5);

        final String said = String.join(" / ", calls).replace(ID, "ID").replace(NAME, "NAME");
        System.out.println(said);
        System.exit(said.matches(arguments[3]) ? 0 : 1);
    }
}
