/*
 * Calls methods of one Java object by name and signature, from whichever native thread asks. Each
 * call attaches the thread if need be, gets the object afresh through the class loader kept by the
 * constructor, finds the method and hands both to a lambda that passes the arguments and takes the
 * result. getSecretKey adds a private file to this path, for when Java has no key to give.
 */
#include "platform/java/side.h"

#include "engine/system/files.h"
#include "engine/system/log.h"

#include <sodium.h>

#include <algorithm>

namespace platform {

namespace {

// Java for one call: the thread joins it when it is not part of it, and leaves nothing behind.
class Visit {
public:
    explicit Visit(JavaVM* machine) : machine_(machine) {
        // A thread that Java knows already stays attached afterwards: detaching it would take the
        // environment from the Java code further up its stack. So joined_ is set only for one
        // attached here.
        if (machine->GetEnv(reinterpret_cast<void**>(&java_), JNI_VERSION_1_4) == JNI_EDETACHED) {
            joined_ = machine->AttachCurrentThread(reinterpret_cast<void**>(&java_), nullptr) == JNI_OK;
            if (!joined_) java_ = nullptr;
        }
        // On a thread that stays attached, local references last until it returns to Java, so
        // without a frame they would pile up call by call.
        if (java_) java_->PushLocalFrame(32);
    }
    ~Visit() {
        if (java_) java_->PopLocalFrame(nullptr);
        if (joined_) machine_->DetachCurrentThread();
    }
    Visit(const Visit&) = delete;
    Visit& operator=(const Visit&) = delete;

    operator JNIEnv*() const { return java_; }
    JNIEnv* operator->() const { return java_; }

private:
    JavaVM* machine_;
    JNIEnv* java_ = nullptr;
    bool joined_ = false;
};

// What a call gave, or nothing when it threw.
template <class T>
T calm(JNIEnv* java, T result) {
    // With an exception pending hardly any JNI function may be called, so it is cleared before the
    // next one. T() is then null, 0 or false.
    if (!java->ExceptionCheck()) return result;
    java->ExceptionClear();
    return T();
}

jvalue reference(jobject object) {
    jvalue value;
    value.l = object;
    return value;
}

} // namespace

std::string fromJava(JNIEnv* java, jstring text) {
    if (!text) return {};
    const jmethodID getBytes =
        java->GetMethodID(java->GetObjectClass(text), "getBytes", "(Ljava/lang/String;)[B");
    const jvalue charset = reference(java->NewStringUTF("UTF-8"));
    // An emoji such as U+1F600 comes as the four bytes F0 9F 98 80; GetStringUTFChars would give
    // six.
    const auto bytes = static_cast<jbyteArray>(calm(java, java->CallObjectMethodA(text, getBytes, &charset)));
    std::string result(bytes ? size_t(java->GetArrayLength(bytes)) : 0, '\0');
    if (bytes)
        java->GetByteArrayRegion(bytes, 0, jsize(result.size()), reinterpret_cast<jbyte*>(result.data()));
    return result;
}

jstring toJava(JNIEnv* java, const std::string& text) {
    const jbyteArray bytes = java->NewByteArray(jsize(text.size()));
    if (!bytes) return calm(java, jstring());
    java->SetByteArrayRegion(bytes, 0, jsize(text.size()), reinterpret_cast<const jbyte*>(text.data()));
    const jclass type = java->FindClass("java/lang/String");
    const jmethodID create = java->GetMethodID(type, "<init>", "([BLjava/lang/String;)V");
    const jvalue values[] = {reference(bytes), reference(java->NewStringUTF("UTF-8"))};
    return static_cast<jstring>(calm(java, java->NewObjectA(type, create, values)));
}

JavaSide::JavaSide(JavaVM* machine, const std::string& package)
    : machine_(machine), application_(package + "/Zorta_ostrel") {
    const Visit java(machine);
    if (!java) return;
    // FindClass asks the loader of the Java method now running. On a thread attached from native
    // code that is the system's, which doesn't know the application's classes, so the loader is
    // fetched here, early.
    const jclass type = calm(java, java->FindClass((package + "/GameRenderer").c_str()));
    if (!type) return;
    const jmethodID getLoader =
        java->GetMethodID(java->GetObjectClass(type), "getClassLoader", "()Ljava/lang/ClassLoader;");
    const jobject loader = calm(java, java->CallObjectMethodA(type, getLoader, nullptr));
    // A local reference would end with this visit's frame and be of no use to other threads.
    if (loader) loader_ = java->NewGlobalRef(loader);
}

jobject JavaSide::getInstance(JNIEnv* java) const {
    if (!loader_) return nullptr;
    std::string className = application_;
    // loadClass wants dots where FindClass takes slashes: org/example/Zorta_ostrel becomes
    // org.example.Zorta_ostrel.
    std::replace(className.begin(), className.end(), '/', '.');
    const jmethodID load = java->GetMethodID(java->GetObjectClass(loader_), "loadClass",
                                             "(Ljava/lang/String;)Ljava/lang/Class;");
    const jvalue name = reference(toJava(java, className));
    const auto type = static_cast<jclass>(calm(java, java->CallObjectMethodA(loader_, load, &name)));
    if (!type) return nullptr;
    const jmethodID get = calm(java, java->GetStaticMethodID(type, "getInstance", "()Ljava/lang/Object;"));
    return get ? calm(java, java->CallStaticObjectMethodA(type, get, nullptr)) : nullptr;
}

template <class Call>
bool JavaSide::call(const std::string& method, const std::string& signature, const Call& call) {
    const Visit java(machine_);
    const jobject object = java ? getInstance(java) : nullptr;
    const jmethodID found =
        object
            ? calm(java, java->GetMethodID(java->GetObjectClass(object), method.c_str(), signature.c_str()))
            : nullptr;
    if (!found) {
        engine::log("%s has no method %s%s", application_, method, signature);
        return false;
    }
    // The result tells that the method was found and called, not that it went well. If it threw,
    // callInt still gives true with 0, and callText with an empty text; callVoid has its own
    // isDone for that.
    call(java, object, found);
    return true;
}

bool JavaSide::callVoid(const std::string& method, const std::string& signature, const std::string& text) {
    const bool takesText = signature == "(Ljava/lang/String;)V";
    if (!takesText && signature != "()V") return false;
    bool isDone = false;
    call(method, signature, [&](JNIEnv* java, jobject object, jmethodID found) {
        // JNI reads as many values as the signature names, so for ()V this null is not looked at.
        const jvalue value = reference(takesText ? toJava(java, text) : nullptr);
        java->CallVoidMethodA(object, found, &value);
        isDone = calm(java, true);
    });
    return isDone;
}

bool JavaSide::callInt(const std::string& method, int& result) {
    return call(method, "()I", [&](JNIEnv* java, jobject object, jmethodID found) {
        result = calm(java, java->CallIntMethodA(object, found, nullptr));
    });
}

bool JavaSide::callText(const std::string& method, std::string& result) {
    return call(method, "()Ljava/lang/String;", [&](JNIEnv* java, jobject object, jmethodID found) {
        result =
            fromJava(java, static_cast<jstring>(calm(java, java->CallObjectMethodA(object, found, nullptr))));
    });
}

bool JavaSide::getSecretKey(std::string& key) {
    const std::string path =
        engine::files().getPrivateFolder() + "secrets.key"; // no other application reads it
    key = engine::readFile(path);
    if (!key.empty()) return true; // for good, even if the application has the method by now
    // The key is still empty here and nothing is written, so the next call asks again.
    if (const Visit java(machine_); !java || !getInstance(java)) return true; // nobody can say yet
    if (callText("getSecretKey", key)) return true;
    std::string fresh(crypto_secretbox_KEYBYTES, '\0');
    randombytes_buf(fresh.data(), fresh.size());
    // A fresh key counts only once it is on disk, since the next start couldn't find it otherwise.
    // If writing fails, key stays empty.
    if (engine::replaceFile(path, fresh)) key = fresh;
    return true;
}

void JavaSide::open(const engine::EditBox& field) {
    constexpr const char* kSignature = "(ILjava/lang/String;Ljava/lang/String;IZ)V";
    // Raised before the call, so that Java gets the new number: after the third opening isOpen(3)
    // holds and isOpen(2) no longer does. close leaves the number as it is.
    ++opening_;
    call("openKeyboard", kSignature, [&](JNIEnv* java, jobject object, jmethodID found) {
        const std::string& text = field.getString();
        jvalue values[5];
        values[0].i = opening_;
        // The cursor counts bytes and must not lie beyond the end, or substr throws. With "hello"
        // and 2, Java gets "he" and "llo".
        values[1].l = toJava(java, text.substr(0, field.getCursor()));
        values[2].l = toJava(java, text.substr(field.getCursor()));
        values[3].i = field.getMaxLength();
        values[4].z = field.isSecret();
        java->CallVoidMethodA(object, found, values);
        java->ExceptionClear();
    });
}

void JavaSide::close() {
    callVoid("closeKeyboard", "()V", {});
}

} // namespace platform
