// The Java side of the application.
//
// Out: an object that "getInstance" of a class gives, and its methods by name and signature; a missing class,
// object or method is skipped in silence. In: calls by name, for whoever asked for them.
#pragma once

#include <string>

namespace engine {

class Java {
public:
    virtual ~Java() = default;

    // Methods of the application's object; its host knows which one that is. With signature "()V" nothing is
    // passed, else always the text, also an empty one. False when there is no such method, or it threw.
    virtual bool callVoid(const std::string& method, const std::string& signature,
                          const std::string& text) = 0;
    virtual bool callInt(const std::string& method, int& result) = 0;
    virtual bool callText(const std::string& method, std::string& result) = 0;

    // Where secrets are safe: behind a text that only this application can read on this machine, always the
    // same, or in a desktop's keyring. False and nothing where the Java side has none.
    virtual bool getSecretKey(std::string&) { return false; }
    virtual class Keyring* getKeyring() { return nullptr; }
};

Java& java(); // without one, nothing is found
void setJava(Java* java);

// Calls from the Java side come on a thread of their own: the listener only hands them on to the main thread.
// Whoever listens later still hears the last one.
using JavaListener = void (*)(const std::string& text, int number);
void onJavaCall(const std::string& method, JavaListener listener);
void javaCalls(const std::string& method, const std::string& text, int number); // for the host

} // namespace engine
