#include "engine/system/drawer.h"
#include "engine/system/files.h"
#include "engine/system/java.h"
#include "engine/system/keyring.h"
#include "engine/system/log.h"

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace engine {

using namespace std::chrono_literals;

// What the game writes goes into the drawer at once. A thread of its own carries it on to the desktop's
// keyring, which may be missing, or ask the user to open it and never answer. An empty text stands for
// "nothing stored", so that the keyring hears of a removal too.
class Secrets::Vault {
public:
    Vault()
        : home_(files().getPrivateFolder()), drawer_(home_.empty() ? "" : home_ + "secrets.bin"),
          keyring_(home_.empty() ? nullptr : java().getKeyring()), waiting_(drawer_.read()),
          values_(waiting_), loaded_(!keyring_) {}

    static void open(const std::shared_ptr<Vault>& vault) {
        if (vault->keyring_) std::thread([vault] { vault->serve(); }).detach();
    }

    void close() {
        const std::lock_guard lock(mutex_);
        closed_ = true;
        changed_.notify_all();
    }

    std::string read(std::string_view key) {
        std::unique_lock lock(mutex_);
        while (!values_.contains(key) && !isLoaded()) changed_.wait_for(lock, kMoment);
        const auto found = values_.find(key);
        return found != values_.end() ? found->second : std::string();
    }

    Settings::Values readAll(std::string_view prefix) {
        std::unique_lock lock(mutex_);
        while (!isLoaded()) changed_.wait_for(lock, kMoment);
        Settings::Values found;
        for (const auto& [key, value] : values_) {
            if (key.starts_with(prefix) && !value.empty()) found.emplace(key, value);
        }
        return found;
    }

    void write(std::string_view key, std::string_view value) {
        const std::lock_guard lock(mutex_);
        const auto known = values_.find(key);
        if (known != values_.end() && known->second == value) return;
        values_.insert_or_assign(std::string(key), std::string(value));
        waiting_.insert_or_assign(std::string(key), std::string(value));
        unwritten_.emplace(key);
        writeAll();
        changed_.notify_all();
    }

    bool flush() {
        const std::lock_guard lock(mutex_);
        return writeAll();
    }

    bool isOpen() {
        const std::lock_guard lock(mutex_);
        return isLoaded();
    }

private:
    static constexpr auto kMoment = 50ms;

    bool writeAll() {
        std::erase_if(unwritten_, [this](const std::string& key) { return drawer_.put(key, values_[key]); });
        return unwritten_.empty();
    }

    // Or given up: it gets longer while the user is asked to open it.
    bool isLoaded() {
        if (!loaded_ && std::chrono::steady_clock::now() > patientUntil_) {
            log("the keyring does not answer");
            loaded_ = true;
        }
        return loaded_;
    }

    // Ends when the keyring refuses: then the drawer keeps what is in it until the next start.
    void serve() {
        bool answers = load();
        std::unique_lock lock(mutex_);
        loaded_ = true;
        changed_.notify_all();
        while (answers) {
            changed_.wait(lock, [&] { return closed_ || !waiting_.empty(); });
            if (closed_) return;
            const auto [key, value] = *waiting_.begin();
            lock.unlock();
            answers = keyring_->store(home_, key, value);
            lock.lock();
            if (!answers || waiting_[key] != value) continue; // written again meanwhile
            waiting_.erase(key);
            unwritten_.erase(key);
            drawer_.remove(key, value);
        }
    }

    bool load() {
        Settings::Values found;
        Keyring::Answer answer = keyring_->load(home_, false, found);
        if (answer == Keyring::Locked) {
            {
                const std::lock_guard lock(mutex_);
                patientUntil_ = std::chrono::steady_clock::now() + 60s;
            }
            answer = keyring_->load(home_, true, found);
        }
        const std::lock_guard lock(mutex_);
        values_.merge(found); // what the drawer holds or the game wrote meanwhile is newer and stays
        return answer == Keyring::Open;
    }

    const std::string home_;
    Drawer drawer_;
    Keyring* const keyring_;
    std::mutex mutex_;
    std::condition_variable changed_;
    Settings::Values waiting_, values_; // what the keyring has not taken yet, and all that is known
    std::set<std::string> unwritten_;   // the keys of what is only in memory
    bool loaded_ = false, closed_ = false;
    std::chrono::steady_clock::time_point patientUntil_ = std::chrono::steady_clock::now() + 10s;
};

Secrets::~Secrets() {
    clear();
}

Secrets::Vault& Secrets::vault() const {
    if (!vault_) Vault::open(vault_ = std::make_shared<Vault>());
    return *vault_;
}

std::string Secrets::read(std::string_view key) const {
    return vault().read(key);
}
Settings::Values Secrets::readAll(std::string_view prefix) const {
    return vault().readAll(prefix);
}
void Secrets::write(std::string_view key, std::string_view value) {
    vault().write(key, value);
}
void Secrets::remove(std::string_view key) {
    vault().write(key, {});
}
bool Secrets::flush() {
    return vault().flush();
}
bool Secrets::isOpen() const {
    return vault().isOpen();
}

void Secrets::clear() {
    if (vault_) vault_->close();
    vault_ = nullptr;
}

Secrets& secrets() {
    static Secrets secrets;
    return secrets;
}

} // namespace engine
