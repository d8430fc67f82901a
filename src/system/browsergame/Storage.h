#pragma once

#include <memory>
#include <string>

#include "platform/storage/LocalStore.h"
#include "platform/storage/SecretStore.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// Where the local record and the secrets are kept. Until told otherwise that is in memory, so that no test can
/// touch the user's own.
class Storage : public BaseObject, public Singleton<Storage> {
public:
    /// Keeps them in a folder and in the desktop's keyring.
    void useFolder(const std::string& folder);
    void use(std::shared_ptr<platform::LocalStore> store, std::shared_ptr<platform::SecretStore> secrets);

    platform::LocalStore& store() { return *mStore; }
    platform::SecretStore& secrets() { return *mSecrets; }

protected:
    void setUp() override;

private:
    std::shared_ptr<platform::LocalStore> mStore;
    std::shared_ptr<platform::SecretStore> mSecrets;
};

} // namespace quellan
