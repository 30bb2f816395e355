// The Java side of the application, reached through JNI from any thread. Its keyboard too: each time that it
// opens has a number, so that what it still says about an earlier field is known.
#pragma once

#include "engine/scene/editbox.h"
#include "engine/system/java.h"

#include <jni.h>

namespace platform {

class JavaSide : public engine::Java, public engine::Keyboard {
public:
    // While the library is loaded. The loader of one class of the application finds all the others.
    JavaSide(JavaVM* machine, const char* anyClass);

    bool callVoid(const std::string& className, const std::string& method, const std::string& signature,
                  const std::string& text) override;
    bool callInt(const std::string& className, const std::string& method, int& result) override;
    bool callText(const std::string& className, const std::string& method, std::string& result) override;

    bool getSecretKey(std::string& key) override;

    void open(const engine::EditBox& field) override;
    void close() override;
    bool isOpen(int opening) const { return opening == opening_; }

private:
    template <class Call>
    bool call(const std::string& className, const std::string& method, const char* signature,
              const Call& call);
    jobject getInstance(JNIEnv* java, std::string className) const;

    JavaVM* machine_;
    jobject loader_ = nullptr;
    int opening_ = 0;
};

// Java's own form of UTF-8 has no emoji, so texts cross as bytes.
std::string fromJava(JNIEnv* java, jstring text);
jstring toJava(JNIEnv* java, const std::string& text);

} // namespace platform
