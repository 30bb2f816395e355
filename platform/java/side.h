// The Java side of the application, reached through JNI from any thread. Its keyboard too: each time that it
// opens has a number, so that what it still says about an earlier field is known.
#pragma once

#include "engine/scene/editbox.h"
#include "engine/system/java.h"

#include <jni.h>

namespace platform {

class JavaSide : public engine::Java, public engine::Keyboard {
public:
    // While the library is loaded. The package is the application's, with slashes.
    JavaSide(JavaVM* machine, const std::string& package);

    bool callVoid(const std::string& method, const std::string& signature, const std::string& text) override;
    bool callInt(const std::string& method, int& result) override;
    bool callText(const std::string& method, std::string& result) override;

    bool getSecretKey(std::string& key) override;

    void open(const engine::EditBox& field) override;
    void close() override;
    bool isOpen(int opening) const { return opening == opening_; }

private:
    template <class Call>
    bool call(const std::string& method, const std::string& signature, const Call& call);
    jobject getInstance(JNIEnv* java) const;

    JavaVM* machine_;
    std::string application_;  // the class of the object that is called
    jobject loader_ = nullptr; // finds it, also for threads that know only Java's own classes
    int opening_ = 0;
};

// Java's own form of UTF-8 has no emoji, so texts cross as bytes.
std::string fromJava(JNIEnv* java, jstring text);
jstring toJava(JNIEnv* java, const std::string& text);

} // namespace platform
