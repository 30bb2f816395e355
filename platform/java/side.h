// The Java side of the application, reached through JNI from any thread.
#pragma once

#include "engine/system/java.h"

#include <jni.h>

namespace platform {

class JavaSide : public engine::Java {
public:
    // While the library is loaded. The loader of one class of the application finds all the others.
    JavaSide(JavaVM* machine, const char* anyClass);

    bool callVoid(const std::string& className, const std::string& method, const std::string& signature,
                  const std::string& text) override;
    bool callInt(const std::string& className, const std::string& method, int& result) override;
    bool callText(const std::string& className, const std::string& method, std::string& result) override;

private:
    template <class Call>
    bool call(const std::string& className, const std::string& method, const char* signature,
              const Call& call);
    jobject getInstance(JNIEnv* java, std::string className) const;

    JavaVM* machine_;
    jobject loader_ = nullptr;
};

// Java's own form of UTF-8 has no emoji, so texts cross as bytes.
std::string fromJava(JNIEnv* java, jstring text);
jstring toJava(JNIEnv* java, const std::string& text);

} // namespace platform
