#include "engine/system/drawer.h"
#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/settings.h"

#include <libsecret/secret.h>

#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <thread>

namespace engine {

using namespace std::chrono_literals;

// What the game writes goes into the drawer at once. A thread of its own carries it on to the desktop's
// Secret Service, which may be missing, or ask the user to open his keyring and never answer. An empty text
// stands for "nothing stored", so that the keyring hears of a removal too.
class Secrets::Vault {
public:
    Vault()
        : home_(files().getPrivateFolder()), drawer_(home_.empty() ? "" : home_ + "secrets.bin"),
          waiting_(drawer_.read()), values_(waiting_) {}

    static void open(const std::shared_ptr<Vault>& vault) {
        const char* bus = std::getenv("DBUS_SESSION_BUS_ADDRESS");
        vault->loaded_ = !bus || !*bus || vault->home_.empty();
        if (!vault->loaded_) std::thread([vault] { vault->serve(); }).detach();
    }

    void close() {
        const std::lock_guard lock(mutex_);
        closed_ = true;
        changed_.notify_all();
    }

    std::string read(std::string_view key) {
        std::unique_lock lock(mutex_);
        const auto isKnown = [&] { return loaded_ || values_.contains(key); };
        if (!changed_.wait_for(lock, 10s, [&] { return isKnown() || asking_; })) {
            log("the keyring does not answer");
            loaded_ = true;
        }
        if (!changed_.wait_for(lock, 60s, isKnown)) loaded_ = true; // the user is asked to open the keyring
        const auto found = values_.find(key);
        return found != values_.end() ? found->second : std::string();
    }

    void write(std::string_view key, std::string_view value) {
        const std::lock_guard lock(mutex_);
        const auto known = values_.find(key);
        if (known != values_.end() && known->second == value) return;
        values_.insert_or_assign(std::string(key), std::string(value));
        waiting_.insert_or_assign(std::string(key), std::string(value));
        drawer_.put(std::string(key), std::string(value));
        changed_.notify_all();
    }

private:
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
            answers = store(key, value);
            lock.lock();
            if (!answers || waiting_[key] != value) continue; // written again meanwhile
            waiting_.erase(key);
            drawer_.remove(key, value);
        }
    }

    bool load() {
        GHashTable* ours = attributes(nullptr);
        GList* items = nullptr;
        bool answers = search(ours, SECRET_SEARCH_NONE, items), locked = false;
        for (GList* item = items; item; item = item->next) {
            locked |= SECRET_IS_ITEM(item->data) && secret_item_get_locked(SECRET_ITEM(item->data));
        }
        if (locked) {
            {
                const std::lock_guard lock(mutex_);
                asking_ = true;
                changed_.notify_all();
            }
            g_list_free_full(items, g_object_unref);
            answers = search(ours, SECRET_SEARCH_UNLOCK, items);
        }
        g_hash_table_unref(ours);

        Settings::Values found;
        for (GList* item = items; item; item = item->next) {
            SecretRetrievable* entry = SECRET_RETRIEVABLE(item->data);
            GHashTable* facts = secret_retrievable_get_attributes(entry);
            const auto* key = static_cast<const char*>(g_hash_table_lookup(facts, "key"));
            SecretValue* value = secret_retrievable_retrieve_secret_sync(entry, nullptr, nullptr);
            const char* text = value ? secret_value_get_text(value) : nullptr;
            if (key && text) found.emplace(key, text);
            if (value) secret_value_unref(value);
            g_hash_table_unref(facts);
        }
        g_list_free_full(items, g_object_unref);

        const std::lock_guard lock(mutex_);
        values_.merge(found); // what the drawer holds or the game wrote meanwhile is newer and stays
        return answers;
    }

    bool search(GHashTable* wanted, int flags, GList*& items) {
        GError* error = nullptr;
        items = secret_password_searchv_sync(
            &schema(), wanted, SecretSearchFlags(SECRET_SEARCH_ALL | SECRET_SEARCH_LOAD_SECRETS | flags),
            nullptr, &error);
        return isFine(error);
    }

    bool store(const std::string& key, const std::string& value) {
        GError* error = nullptr;
        GHashTable* place = attributes(key.c_str());
        if (value.empty())
            secret_password_clearv_sync(&schema(), place, nullptr, &error);
        else
            secret_password_storev_sync(&schema(), place, SECRET_COLLECTION_DEFAULT, "Tarroquin",
                                        value.c_str(), nullptr, &error);
        g_hash_table_unref(place);
        return isFine(error);
    }

    static bool isFine(GError* error) {
        if (!error) return true;
        log("keyring: %s", error->message);
        g_error_free(error);
        return false;
    }

    // Installations of one user keep their secrets apart by their private folder.
    GHashTable* attributes(const char* key) const {
        GHashTable* table = g_hash_table_new(g_str_hash, g_str_equal);
        g_hash_table_insert(table, const_cast<char*>("home"), const_cast<char*>(home_.c_str()));
        if (key) g_hash_table_insert(table, const_cast<char*>("key"), const_cast<char*>(key));
        return table;
    }

    static const SecretSchema& schema() {
        static const SecretSchema schema = [] {
            SecretSchema s{};
            s.name = "tarroquin.Secret";
            s.attributes[0] = {"home", SECRET_SCHEMA_ATTRIBUTE_STRING};
            s.attributes[1] = {"key", SECRET_SCHEMA_ATTRIBUTE_STRING};
            return s;
        }();
        return schema;
    }

    const std::string home_;
    Drawer drawer_;
    std::mutex mutex_;
    std::condition_variable changed_;
    Settings::Values waiting_, values_; // what the keyring has not taken yet, and all that is known
    bool loaded_ = false, asking_ = false, closed_ = false;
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
void Secrets::write(std::string_view key, std::string_view value) {
    vault().write(key, value);
}
void Secrets::remove(std::string_view key) {
    vault().write(key, {});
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
