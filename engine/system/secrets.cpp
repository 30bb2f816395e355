#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/settings.h"

#include <libsecret/secret.h>

#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

namespace engine {

namespace {

using namespace std::chrono_literals;

// What the game reads and writes is in memory. A thread of its own carries it to and from the desktop's
// Secret Service, which may ask the user to open his keyring and never answer. An empty text stands for
// "nothing stored".
class Vault {
public:
    Vault() : home_(files().getPrivateFolder()) {
        const char* bus = std::getenv("DBUS_SESSION_BUS_ADDRESS");
        served_ = bus && *bus && !home_.empty();
        if (served_)
            std::thread(&Vault::serve, this).detach();
        else
            loaded_ = true;
    }

    std::string read(std::string_view key) {
        std::unique_lock lock(mutex_);
        if (!changed_.wait_for(lock, 2s, [&] { return loaded_ || asking_; })) {
            log("the keyring does not answer; secrets are kept in memory only");
            loaded_ = true;
        }
        changed_.wait_for(lock, 60s, [&] { return loaded_; }); // the user is asked to open the keyring
        loaded_ = true;
        const auto found = values_.find(key);
        return found != values_.end() ? found->second : std::string();
    }

    void write(std::string_view key, std::string_view value) {
        const std::lock_guard lock(mutex_);
        values_.insert_or_assign(std::string(key), std::string(value));
        if (served_) waiting_.emplace_back(key, value);
        changed_.notify_all();
    }

    void flush() {
        std::unique_lock lock(mutex_);
        changed_.wait_for(lock, 1s, [&] { return waiting_.empty(); });
    }

private:
    void serve() {
        load();
        std::unique_lock lock(mutex_);
        for (;;) {
            changed_.wait(lock, [&] { return !waiting_.empty(); });
            const auto [key, value] = waiting_.front();
            lock.unlock();
            store(key, value);
            lock.lock();
            waiting_.pop_front();
            changed_.notify_all();
        }
    }

    void load() {
        GHashTable* ours = attributes(nullptr);
        GList* items = search(ours, SECRET_SEARCH_NONE);
        bool locked = false;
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
            items = search(ours, SECRET_SEARCH_UNLOCK);
        }
        g_hash_table_unref(ours);

        std::map<std::string, std::string, std::less<>> found;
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
        values_.merge(found); // what the game wrote meanwhile is newer and stays
        loaded_ = true;
        changed_.notify_all();
    }

    GList* search(GHashTable* wanted, int flags) {
        GError* error = nullptr;
        GList* items = secret_password_searchv_sync(
            &schema(), wanted, SecretSearchFlags(SECRET_SEARCH_ALL | SECRET_SEARCH_LOAD_SECRETS | flags),
            nullptr, &error);
        report(error);
        return items;
    }

    void store(const std::string& key, const std::string& value) {
        GError* error = nullptr;
        GHashTable* place = attributes(key.c_str());
        if (value.empty())
            secret_password_clearv_sync(&schema(), place, nullptr, &error);
        else
            secret_password_storev_sync(&schema(), place, SECRET_COLLECTION_DEFAULT, "Tarroquin",
                                        value.c_str(), nullptr, &error);
        g_hash_table_unref(place);
        report(error);
    }

    static void report(GError* error) {
        if (!error) return;
        log("keyring: %s", error->message);
        g_error_free(error);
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
    std::mutex mutex_;
    std::condition_variable changed_;
    std::map<std::string, std::string, std::less<>> values_;
    std::deque<std::pair<std::string, std::string>> waiting_;
    bool served_ = false, loaded_ = false, asking_ = false;
};

Vault& vault() {
    static Vault* const vault = new Vault; // its thread may outlive main
    return *vault;
}

} // namespace

std::string Secrets::read(std::string_view key) const {
    return vault().read(key);
}
void Secrets::write(std::string_view key, std::string_view value) {
    vault().write(key, value);
}
void Secrets::remove(std::string_view key) {
    vault().write(key, {});
}
void Secrets::flush() {
    vault().flush();
}

Secrets& secrets() {
    static Secrets secrets;
    return secrets;
}

} // namespace engine
