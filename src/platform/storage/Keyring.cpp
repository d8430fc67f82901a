/*
 * Stores secrets in the desktop's keyring through libsecret's blocking calls. Each entry carries a
 * scope and a name: `readAll` searches by scope alone, while `write` gives both to reach a single
 * entry. The calls share one cancellable, which nothing here resets.
 */
#include "platform/storage/Keyring.h"

#include <libsecret/secret.h>

#include <utility>

namespace quellan::platform {

namespace {

constexpr const char* SCOPE = "scope";
constexpr const char* NAME = "name";

const SecretSchema* schema() {
    static const SecretSchema SCHEMA = [] {
        // The fields start zeroed, so a null name follows the two attributes and ends the list.
        SecretSchema fields{};
        fields.name = "quellan.Secret";
        fields.attributes[0] = {SCOPE, SECRET_SCHEMA_ATTRIBUTE_STRING};
        fields.attributes[1] = {NAME, SECRET_SCHEMA_ATTRIBUTE_STRING};
        return fields;
    }();
    return &SCHEMA;
}

/// Frees the error and says whether there was one.
bool failed(GError*& error) {
    // Has to be noted before the clearing, which sets the pointer to null.
    const bool result = error != nullptr;
    g_clear_error(&error);
    return result;
}

void readItem(SecretRetrievable* item, GCancellable* cancellable, std::map<std::string, std::string>& secrets) {
    // An item whose secret cannot be fetched is passed over, and the others are still read.
    SecretValue* value = secret_retrievable_retrieve_secret_sync(item, cancellable, nullptr);
    if (!value) {
        return;
    }
    GHashTable* attributes = secret_retrievable_get_attributes(item);
    const auto* name = static_cast<const char*>(g_hash_table_lookup(attributes, NAME));
    // The text is null when the secret is not plain text. It belongs to `value`, so it is copied
    // before that is released.
    if (const char* text = secret_value_get_text(value); name && text) {
        secrets[name] = text;
    }
    g_hash_table_unref(attributes);
    secret_value_unref(value);
}

} // namespace

Keyring::Keyring(std::string scope) : mScope(std::move(scope)), mCancellable(g_cancellable_new()) {}

Keyring::~Keyring() {
    g_object_unref(mCancellable);
}

std::optional<std::map<std::string, std::string>> Keyring::readAll() {
    secret_service_disconnect(); // The keyring may have been started anew since the last attempt.
    const auto flags = SecretSearchFlags(SECRET_SEARCH_ALL | SECRET_SEARCH_UNLOCK | SECRET_SEARCH_LOAD_SECRETS);
    GError* error = nullptr;
    GList* items = secret_password_search_sync(schema(), flags, mCancellable, &error, SCOPE, mScope.c_str(), nullptr);
    // An empty list is null as well, so only the error tells a failed search from a keyring
    // without entries.
    if (failed(error)) {
        return std::nullopt;
    }
    std::map<std::string, std::string> secrets;
    for (GList* item = items; item; item = item->next) {
        readItem(static_cast<SecretRetrievable*>(item->data), mCancellable, secrets);
    }
    // Frees the list and gives up the reference to each item.
    g_list_free_full(items, g_object_unref);
    return secrets;
}

bool Keyring::write(const std::string& name, const std::string& secret) {
    GError* error = nullptr;
    if (secret.empty()) {
        // The returned flag would be false when there was nothing to remove. Only the error
        // counts, so clearing a missing entry succeeds.
        secret_password_clear_sync(schema(), mCancellable, &error, SCOPE, mScope.c_str(), NAME, name.c_str(), nullptr);
        return !failed(error);
    }
    const std::string label = "Quellan: " + name;
    const bool stored =
        secret_password_store_sync(schema(), SECRET_COLLECTION_DEFAULT, label.c_str(), secret.c_str(), mCancellable,
                                   &error, SCOPE, mScope.c_str(), NAME, name.c_str(), nullptr);
    // `failed` stands first so that the error is freed in any case.
    return !failed(error) && stored;
}

void Keyring::cancel() {
    g_cancellable_cancel(mCancellable);
}

} // namespace quellan::platform
