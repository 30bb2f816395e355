/*
 * Carries calls both ways between C++ and a Java host that may be absent. Outgoing calls go
 * through one replaceable object; incoming ones are matched to listeners by method name under one
 * mutex, and one that finds no listener is kept for whoever registers later.
 */
#include "engine/system/java.h"

#include "engine/system/log.h"

#include <map>
#include <mutex>

namespace engine {

namespace {

struct NoJava : Java {
    bool callVoid(const std::string&, const std::string&, const std::string&) override { return false; }
    bool callInt(const std::string&, int&) override { return false; }
    bool callText(const std::string&, std::string&) override { return false; }
} noJava;

Java* current = &noJava;

std::mutex listenersMutex;
std::map<std::string, JavaListener> listeners;
struct Call {
    std::string text;
    int number;
};
std::map<std::string, Call> unheard; // the last of each method

} // namespace

Java& java() {
    return *current;
}

void setJava(Java* java) {
    current = java ? java : &noJava;
}

void onJavaCall(const std::string& method, JavaListener listener) {
    const std::lock_guard lock(listenersMutex);
    listeners[method] = listener;
    // Extracting the entry delivers it only once. The mutex is still held here, so a listener must
    // not call onJavaCall or javaCalls itself.
    if (const auto call = unheard.extract(method)) listener(call.mapped().text, call.mapped().number);
}

void javaCalls(const std::string& method, const std::string& text, int number) {
    const std::lock_guard lock(listenersMutex);
    const auto found = listeners.find(method);
    if (found != listeners.end()) {
        found->second(text, number);
    } else {
        unheard.insert_or_assign(method, Call{text, number});
    }
}

} // namespace engine
