/*
 * Answers calls by looking up name and signature in a table of small functions. Those that set the
 * player, the server and the address fill customer_, and a purchase or delivery gives the store a
 * copy of it as it is at that moment, so they have to come first. Web pages go to a separate
 * process, and one that fails is reported back through javaCalls. The device's id is made at the
 * first request and then read from the settings.
 */
#include "platform/standin/java.h"

#include "engine/system/log.h"
#include "engine/system/process.h"
#include "engine/system/settings.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <random>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace platform {

using engine::log;

namespace {

constexpr const char* kNothing = "()V";
constexpr const char* kText = "(Ljava/lang/String;)V";

// The address comes from outside: only the web's own kinds, and as one argument, which no shell ever reads.
void openPage(const std::string& address) {
    const bool isWeb =
        strncasecmp(address.c_str(), "https://", 8) == 0 || strncasecmp(address.c_str(), "http://", 7) == 0;
    // The character has to be unsigned: as signed ones, the bytes of UTF-8 letters would be
    // negative and count as control characters.
    if (!isWeb ||
        std::any_of(address.begin(), address.end(), [](unsigned char c) { return c <= ' ' || c == 127; })) {
        log("not opened, because it is no web address");
        return;
    }
    char program[] = "xdg-open";
    std::string argument = address;
    char* const arguments[] = {program, argument.data(), nullptr};
    pid_t browser = 0;
    // posix_spawnp returns the error's number itself, so errno isn't asked.
    if (const int error = posix_spawnp(&browser, program, nullptr, nullptr, arguments, environ)) {
        log("%s: %s", program, std::strerror(error));
        return engine::javaCalls("pageNotOpened", address, 0);
    }
    // Somebody has to wait for the child, or it would remain as a zombie. The address is copied,
    // because the caller's string may be gone by then, and pageNotOpened comes from this thread in
    // that case.
    std::thread([browser, address] { // it may stay as long as the browser is open
        int status = 0;
        waitpid(browser, &status, 0);
        if (WIFEXITED(status) && WEXITSTATUS(status) != 0) engine::javaCalls("pageNotOpened", address, 0);
    })
        .detach();
}

} // namespace

bool JavaStandIn::callVoid(const std::string& method, const std::string& signature, const std::string& text) {
    using Self = JavaStandIn;
    // An ignored method still gives true, which tells it apart from an unknown one.
    constexpr auto ignore = [](Self&, const std::string&) {};
    // What a channel is told about the player may be private, so nothing else of it is kept, and none logged.
    static constexpr struct {
        const char *name, *signature;
        void (*run)(Self& self, const std::string& text);
    } kMethods[] = {
        {"gotoUrl", kText, [](Self&, const std::string& address) { openPage(address); }},
        {"go2FbUrl", kText, [](Self&, const std::string& address) { openPage(address); }},
        {"destroySDK", kNothing, [](Self&, const std::string&) { engine::endProcess(); }},
        {"setPlayerId", kText, [](Self& self, const std::string& id) { self.customer_.player = id; }},
        {"setServerId", kText, [](Self& self, const std::string& id) { self.customer_.server = id; }},
        {"setVerifiUrl", kText, [](Self& self, const std::string& url) { self.customer_.address = url; }},
        {"checkProductList", kNothing,
         [](Self& self, const std::string&) { self.store_.deliver(self.customer_); }},
        {"handelBuyProduct", kText,
         [](Self& self, const std::string& product) { self.store_.buy(self.customer_, product); }},
        {"sdkLogin", kNothing, ignore},
        {"setFreeGoldUrl", kText, ignore},
        {"setShareUrl", kText, ignore},
        {"setRoldName", kText, ignore},
        {"intoMainCity", kNothing, ignore},
        {"setLevel", kText, ignore},
        {"setServerName", kText, ignore},
        {"submitExtendData", kNothing, ignore},
    };
    for (const auto& known : kMethods) {
        // Both must match, as with JNI's own lookup: gotoUrl with ()V is unknown.
        if (method != known.name || signature != known.signature) continue;
        log("Java: %s", method);
        known.run(*this, text);
        return true;
    }
    return false;
}

bool JavaStandIn::callInt(const std::string& method, int& result) {
    if (method != "getPlatFormStatus") return false;
    result = 1; // the game's own accounts
    return true;
}

bool JavaStandIn::callText(const std::string& method, std::string& result) {
    if (method != "getMyIme") return false;
    result = engine::settings().getString("device_id");
    if (result.empty()) {
        std::random_device chance;
        // Each number is padded to eight hex digits, 7 to 00000007, so the id always has 32.
        for (int i = 0; i < 4; ++i) result += engine::format("%08x", chance());
        engine::settings().setString("device_id", result);
        engine::settings().flush();
    }
    return true;
}

engine::Keyring* JavaStandIn::getKeyring() {
    // A variable that is set but empty counts as no bus. The keyring remains this object's, so the
    // pointer is good only as long as the object lives.
    const char* const bus = std::getenv("DBUS_SESSION_BUS_ADDRESS");
    return bus && *bus ? &keyring_ : nullptr;
}

} // namespace platform
