/*
 * Sets the two stores as a pair, in memory at setup and later as a caller chooses. Neither may be
 * null, since the accessors dereference them unchecked, and references fetched before a switch can
 * dangle.
 */
#include "system/browsergame/Storage.h"

#include <utility>

#include "platform/storage/KeyringSecretStore.h"
#include "platform/storage/MemoryStore.h"

namespace quellan {

void Storage::setUp() {
    use(std::make_shared<platform::MemoryStore>(), std::make_shared<platform::SecretStore>());
}

void Storage::useFolder(const std::string& folder) {
    use(std::make_shared<platform::FolderStore>(folder),
        std::make_shared<platform::KeyringSecretStore>(folder + "/secrets"));
}

void Storage::use(std::shared_ptr<platform::LocalStore> store, std::shared_ptr<platform::SecretStore> secrets) {
    mStore = std::move(store);
    mSecrets = std::move(secrets);
}

} // namespace quellan
