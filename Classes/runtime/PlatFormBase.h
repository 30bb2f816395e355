// What the game tells the world around it: the application's Java side, and services that count players.
#pragma once

#include "Classes/CommonFunction.h"
#include "engine/system/java.h"

class PlatFormBase {
public:
    // With the signature "()V" nothing is passed, else the text. What the Java side lacks is skipped.
    static bool callVoidMethod(const std::string& method, const std::string& signature,
                               const std::string& text) {
        return engine::java().callVoid(method, signature, text);
    }
    // In the machine's browser or its store; where there is none, the player reads the address. It comes from
    // outside: nothing else is opened.
    static void gotoUrl(const std::string& url, const char* method = "gotoUrl") {
        const bool isSafe =
            url.starts_with("https://") || url.starts_with("http://") || url.starts_with("market://");
        if (isSafe && !callVoidMethod(method, "(Ljava/lang/String;)V", url))
            engine::javaCalls("pageNotOpened", url, 0);
    }
};

// Where a service would learn what players do. There is none.
class AdMgr {
public:
    static void flurryLogEvent(std::string_view) {}
    static void flurryByPlayIDLogEvent(std::string_view) {}
    static void flurryLogEvt(std::string_view, std::string_view, std::string_view) {}
};
