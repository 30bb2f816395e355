/*
 * Keeps secrets as items in the desktop's keyring, through libsecret calls that block the thread
 * until the service has answered. An item is found by two attributes, the installation's folder
 * and the secret's key: load searches by folder alone and gets all of that installation's, while
 * store names both and so replaces or clears one.
 */
#include "platform/standin/keyring.h"

#include "engine/system/log.h"

#include <libsecret/secret.h>

namespace platform {

namespace {

const SecretSchema& schema() {
    // The zeroed rest matters: libsecret reads attributes up to the first without a name. Searches
    // match the schema's name too, so with another name earlier items would not be found.
    static const SecretSchema schema = [] {
        SecretSchema s{};
        s.name = "tarroquin.Secret";
        s.attributes[0] = {"home", SECRET_SCHEMA_ATTRIBUTE_STRING};
        s.attributes[1] = {"key", SECRET_SCHEMA_ATTRIBUTE_STRING};
        return s;
    }();
    return schema;
}

// Installations of one user keep their secrets apart by their private folder.
GHashTable* attributes(const std::string& home, const char* key = nullptr) {
    // The table neither copies nor frees its strings, so home and key must outlive it.
    GHashTable* table = g_hash_table_new(g_str_hash, g_str_equal);
    g_hash_table_insert(table, const_cast<char*>("home"), const_cast<char*>(home.c_str()));
    if (key) g_hash_table_insert(table, const_cast<char*>("key"), const_cast<char*>(key));
    return table;
}

// Takes the error over and frees it, so it can't be used afterwards.
bool isFine(GError* error) {
    if (!error) return true;
    engine::log("keyring: %s", error->message);
    g_error_free(error);
    return false;
}

void read(SecretRetrievable* entry, engine::Settings::Values& values) {
    GHashTable* facts = secret_retrievable_get_attributes(entry);
    const auto* key = static_cast<const char*>(g_hash_table_lookup(facts, "key"));
    SecretValue* value = secret_retrievable_retrieve_secret_sync(entry, nullptr, nullptr);
    const char* text = value ? secret_value_get_text(value) : nullptr;
    // Both texts are borrowed, key from facts and text from value, so these are released only
    // afterwards. An entry that lacks either is left out and doesn't make load fail.
    if (key && text) values.emplace(key, text);
    if (value) secret_value_unref(value);
    g_hash_table_unref(facts);
}

} // namespace

SecretService::Answer SecretService::load(const std::string& home, bool mayAsk,
                                          engine::Settings::Values& values) {
    // Without SECRET_SEARCH_ALL a single match would come back. Unlocking can show the user a
    // password prompt, hence mayAsk.
    const int flags =
        SECRET_SEARCH_ALL | SECRET_SEARCH_LOAD_SECRETS | (mayAsk ? SECRET_SEARCH_UNLOCK : SECRET_SEARCH_NONE);
    GError* error = nullptr;
    GHashTable* ours = attributes(home);
    GList* items = secret_password_searchv_sync(&schema(), ours, SecretSearchFlags(flags), nullptr, &error);
    g_hash_table_unref(ours);
    bool isLocked = false;
    for (GList* item = items; item; item = item->next) {
        // One locked item makes the answer Locked, but the others are still read, so values may be
        // filled in part.
        if (SECRET_IS_ITEM(item->data) && secret_item_get_locked(SECRET_ITEM(item->data)))
            isLocked = true;
        else
            read(SECRET_RETRIEVABLE(item->data), values);
    }
    g_list_free_full(items, g_object_unref);
    if (!isFine(error)) return Refuses;
    return isLocked ? Locked : Open;
}

bool SecretService::store(const std::string& home, const std::string& key, const std::string& value) {
    GError* error = nullptr;
    GHashTable* place = attributes(home, key.c_str());
    if (value.empty())
        secret_password_clearv_sync(&schema(), place, nullptr, &error);
    else
        secret_password_storev_sync(&schema(), place, SECRET_COLLECTION_DEFAULT, "Tarroquin", value.c_str(),
                                    nullptr, &error);
    g_hash_table_unref(place);
    // The error decides, not libsecret's own result, which for clearing is also false when nothing
    // matched.
    return isFine(error);
}

} // namespace platform
