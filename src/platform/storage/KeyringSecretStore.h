#pragma once

#include "platform/storage/FolderStore.h"
#include "platform/storage/Keyring.h"
#include "platform/storage/SecretStore.h"

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>

namespace quellan::platform {

/// Secrets that outlive the process. `get` and `set` work on a copy in memory and never wait; a thread keeps the
/// desktop's keyring in step with it.
///
/// What the keyring does not take, or is slow to, goes to a file in `folder`. Such a file is newer than the keyring's
/// entry and overrides it until it can be moved there; an empty one says that the keyring's entry is out of date.
class KeyringSecretStore : public SecretStore {
public:
    /// Starts to read the keyring, which lasts for as long as the user takes to unlock it.
    explicit KeyringSecretStore(const std::string& folder);
    /// Saves what is still unsaved.
    ~KeyringSecretStore() override;

    std::string get(const std::string& name) const override;
    void set(const std::string& name, const std::string& secret, SecretKind kind) override;
    bool isReading() const override;
    void readAgain() override;

private:
    struct Change {
        std::string name;
        std::string secret;
        SecretKind kind;
    };

    void run();
    bool readKeyring();
    void save(const Change& change, bool useKeyring);
    void saveToFile(const Change& change);
    bool awaitKeyring(const std::function<bool()>& call);

    FolderStore mFiles;
    Keyring mKeyring;

    mutable std::mutex mMutex;
    std::condition_variable mSignal;
    std::deque<Change> mUnsaved;
    bool mReading = true;
    bool mStopping = false;
    std::thread mThread;
};

} // namespace quellan::platform
