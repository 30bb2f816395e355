/*
 * Keeps names and values in a file sealed with libsodium. put() and remove() take their turn at
 * the folder, read the key, open what it opens, change one entry and write the whole again. The
 * key comes from the Java side or, where that has none to offer, from a file in the user's
 * configuration. When the usual file is closed to the present key, write() uses a second one named
 * after that key and leaves the first untouched.
 */
#include "engine/system/drawer.h"

#include "engine/base/aside.h"
#include "engine/system/files.h"
#include "engine/system/java.h"
#include "engine/system/log.h"

#include <pwd.h>
#include <sodium.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

namespace engine {

namespace {

// A file is the nonce, then the mark, then the encrypted text. The first two take 24 + 16 bytes,
// so a text of 100 makes a file of 140.
constexpr size_t kKey = crypto_secretbox_KEYBYTES, kNonce = crypto_secretbox_NONCEBYTES,
                 kMark = crypto_secretbox_MACBYTES;

std::string random(size_t size) {
    std::string bytes(size, '\0');
    randombytes_buf(bytes.data(), size);
    return bytes;
}

unsigned char* raw(std::string& bytes) {
    return reinterpret_cast<unsigned char*>(bytes.data());
}
const unsigned char* raw(const std::string& bytes, size_t from = 0) {
    return reinterpret_cast<const unsigned char*>(bytes.data()) + from;
}

std::string keyFile() {
    const auto of = [](const char* name) {
        const char* const value = std::getenv(name);
        return std::string(value ? value : "");
    };
    std::string folder = of("XDG_CONFIG_HOME"), home = of("HOME");
    if (home.empty()) {
        if (const passwd* const user = getpwuid(getuid())) home = user->pw_dir;
    }
    if (folder.empty()) folder = home + "/.config";
    return folder + "/Tarroquin/secrets.key";
}

std::string readKey() {
    std::string secret, key(kKey, '\0');
    // True with an empty secret means that there is no key just now. The key file isn't asked
    // then, or entries would be sealed with a key that is not used later.
    if (java().getSecretKey(secret)) {
        if (secret.empty()) return "";
        crypto_generichash(raw(key), kKey, raw(secret), secret.size(), nullptr, 0);
        return key;
    }
    key = readFile(keyFile());
    // A file of the wrong length counts as no key.
    return key.size() == kKey ? key : "";
}

// Of two games that make one at the same time, both use the first.
std::string makeKey() {
    std::string secret;
    if (java().getSecretKey(secret)) return ""; // it may have one the next time
    // The process number keeps two running games from writing the same draft.
    const std::string path = keyFile(), fresh = format("%s.%d.new", path, getpid());
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    if (!replaceFile(fresh, random(kKey))) return "";
    // A file of the wrong length would make the link below fail each time, and no key would ever
    // come about.
    if (isThere(path) && readFile(path).size() != kKey) putAside(path); // broken, or somebody else's
    std::filesystem::create_hard_link(fresh, path, error);              // fails when there is one already
    unlink(fresh.c_str());
    // Read back instead of returning the fresh bytes, as the link of another game may have come
    // first.
    return readKey();
}

} // namespace

// sodium_init() must come before the other calls of the library. If it fails the path is empty,
// and then read() gives nothing and put() returns false.
Drawer::Drawer(const std::string& path) : path_(sodium_init() < 0 ? "" : path) {}

// Takes no turn: replaceFile() swaps in a finished file, so a reader meets the old one or the new
// one, not a half.
Settings::Values Drawer::read() const {
    return openAll(readKey());
}

// False when there is something that this key doesn't open.
bool Drawer::open(const std::string& path, const std::string& key, Settings::Values& values) const {
    // A missing file counts as opened, so the first write goes to the usual path.
    if (!isThere(path)) return true;
    const std::string sealed = readFile(path);
    // max() keeps the unsigned difference from wrapping: a file of 10 bytes gives an empty text
    // and is turned down below.
    std::string text(std::max(sealed.size(), kNonce + kMark) - kNonce - kMark, '\0');
    if (key.empty() || sealed.size() < kNonce + kMark ||
        crypto_secretbox_open_easy(raw(text), raw(sealed, kNonce), sealed.size() - kNonce, raw(sealed),
                                   raw(key)) != 0) {
        log("%s cannot be opened", path);
        return false;
    }
    // merge() leaves names that are already there, so the file opened first wins.
    values.merge(Settings::parse(text));
    return true;
}

Settings::Values Drawer::openAll(const std::string& key) const {
    Settings::Values values;
    if (path_.empty()) return values;
    if (!key.empty()) open(ownPath(key), key, values); // the newer one, if there are two
    open(path_, key, values);
    return values;
}

// A hash of the key, 16 bytes as 32 hex digits: the same key finds its file again, and the name
// doesn't show the key.
std::string Drawer::ownPath(const std::string& key) const {
    unsigned char mark[crypto_generichash_BYTES_MIN];
    char name[2 * sizeof mark + 1];
    crypto_generichash(mark, sizeof mark, raw(key), key.size(), nullptr, 0);
    return path_ + "." + sodium_bin2hex(name, sizeof name, mark, sizeof mark);
}

// All that a key opens goes into one file, and an empty one away.
bool Drawer::write(const Settings::Values& values, const std::string& key) const {
    // Filled only to learn whether the key opens the file. The caller has already gathered these
    // entries into values.
    Settings::Values former;
    const std::string own = ownPath(key);
    const bool isUsual = open(path_, key, former);
    if (!isUsual && !open(own, key, former)) return false;
    const std::string& path = isUsual ? path_ : own;
    if (values.empty()) {
        unlink(path.c_str());
    } else {
        // One key seals many times, so each write needs a nonce of its own. It is no secret and
        // goes in front of the sealed text.
        const std::string text = Settings::print(values), nonce = random(kNonce);
        std::string sealed(text.size() + kMark, '\0');
        crypto_secretbox_easy(raw(sealed), raw(text), text.size(), raw(nonce), raw(key));
        if (!replaceFile(path, nonce + sealed)) return false;
    }
    // Only after the usual file has taken everything in. If writing failed, the second file is
    // still there.
    if (isUsual) unlink(own.c_str());
    return true;
}

// Another game of the same player may have put something in meanwhile, so each change begins with the file.
bool Drawer::put(const std::string& name, const std::string& value) {
    if (path_.empty()) return false;
    // Held until the return, so that no other game writes between the reading and the writing
    // here.
    const FolderTurn turn(path_);
    std::string key = readKey();
    if (key.empty()) key = makeKey();
    if (key.empty()) return false;
    Settings::Values values = openAll(key);
    values.insert_or_assign(name, value);
    return write(values, key);
}

void Drawer::remove(const std::string& name, const std::string& value) {
    const FolderTurn turn(path_);
    const std::string key = readKey();
    Settings::Values values = openAll(key);
    const auto held = values.find(name);
    // Without a key openAll() finds nothing and this returns, so write() gets no empty key.
    if (held == values.end() || held->second != value) return;
    values.erase(held);
    write(values, key);
}

} // namespace engine
