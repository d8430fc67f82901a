#include "platform/storage/KeyringSecretStore.h"

namespace quellan::platform {

namespace {

/// How long start and exit wait for the keyring.
constexpr std::chrono::seconds PATIENCE{3};

} // namespace

KeyringSecretStore::KeyringSecretStore(const std::string& folder) : mFiles(folder), mKeyring(folder) {
    for (const std::string& name : mFiles.names()) {
        mSecrets[name] = mFiles.read(name).value_or("");
        mUnsaved.push_back({name, mSecrets[name], SecretKind::Token});
    }
    mThread = std::thread(&KeyringSecretStore::run, this);
    std::unique_lock lock(mMutex);
    waitUntilIdle(lock);
}

KeyringSecretStore::~KeyringSecretStore() {
    {
        std::unique_lock lock(mMutex);
        waitUntilIdle(lock);
        mStopping = true;
    }
    mKeyring.cancel();
    mSignal.notify_all();
    mThread.join();
}

std::string KeyringSecretStore::get(const std::string& name) const {
    const std::lock_guard lock(mMutex);
    return SecretStore::get(name);
}

void KeyringSecretStore::set(const std::string& name, const std::string& secret, SecretKind kind) {
    const std::lock_guard lock(mMutex);
    if (const auto held = mSecrets.find(name); held != mSecrets.end() && held->second == secret) {
        return;
    }
    mSecrets[name] = secret;
    mUnsaved.push_back({name, secret, kind});
    mSignal.notify_all();
}

void KeyringSecretStore::run() {
    const bool hasKeyring = readKeyring();
    std::unique_lock lock(mMutex);
    mKeyringRead = true;
    while (true) {
        mSignal.notify_all();
        mSignal.wait(lock, [this] { return mStopping || !mUnsaved.empty(); });
        if (mUnsaved.empty()) {
            return;
        }
        const Change change = mUnsaved.front();
        lock.unlock();
        save(change, hasKeyring);
        lock.lock();
        mUnsaved.pop_front();
    }
}

bool KeyringSecretStore::readKeyring() {
    auto stored = mKeyring.readAll();
    if (stored) {
        const std::lock_guard lock(mMutex);
        mSecrets.merge(*stored); // keeps what is there already, which is newer
    }
    return stored.has_value();
}

void KeyringSecretStore::save(const Change& change, bool useKeyring) {
    if (useKeyring && mKeyring.write(change.name, change.secret)) {
        mFiles.remove(change.name);
        return;
    }
    const std::string text = change.kind == SecretKind::Token ? change.secret : "";
    if (mFiles.read(change.name) != text) {
        mFiles.write(change.name, text);
    }
}

void KeyringSecretStore::waitUntilIdle(std::unique_lock<std::mutex>& lock) {
    mSignal.wait_for(lock, PATIENCE, [this] { return mKeyringRead && mUnsaved.empty(); });
}

} // namespace quellan::platform
