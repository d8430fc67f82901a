#pragma once

#include "platform/storage/FolderStore.h"
#include "platform/storage/Keyring.h"
#include "platform/storage/SecretStore.h"

#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>

namespace quellan::platform {

/// Secrets that outlive the process. `get` and `set` work on a copy in memory and never wait; a thread keeps the
/// desktop's keyring in step with it.
///
/// What the keyring does not take, or is slow to, goes to a file in `folder`. Such a file is newer than the keyring's
/// entry and overrides it until it can be moved there; an empty one says that the keyring's entry is out of date.
/// What neither takes, since the disk is full, is tried again until one does.
class KeyringSecretStore : public SecretStore {
public:
    /// Starts to read the keyring, which lasts for as long as the user takes to unlock it.
    explicit KeyringSecretStore(const std::string& folder);
    /// Tries once more to save what is still unsaved.
    ~KeyringSecretStore() override;

    std::string get(const std::string& name) const override;
    void set(const std::string& name, const std::string& secret, SecretKind kind) override;
    bool isReading() const override;
    void readAgain() override;
    bool keepsPasswords() const override;
    bool writeHasFailed() const override;

private:
    struct Change {
        std::string secret;
        SecretKind kind;

        bool operator==(const Change&) const = default;
    };
    using Changes = std::map<std::string, Change>;

    void run();
    bool readKeyring();
    void saveChanges(std::unique_lock<std::mutex>& lock);
    bool save(const std::string& name, const Change& change, bool useKeyring);
    bool saveToFile(const std::string& name, const Change& change);
    bool awaitKeyring(const std::function<bool()>& call);

    FolderStore mFiles;
    Keyring mKeyring;

    mutable std::mutex mMutex;
    std::condition_variable mSignal;
    /// The newest change of each secret, until it is stored.
    Changes mUnsaved;
    bool mHasNews = false;
    bool mWriteHasFailed = false;
    bool mReading = true;
    bool mHasKeyring = false;
    bool mStopping = false;
    std::thread mThread;
};

} // namespace quellan::platform
