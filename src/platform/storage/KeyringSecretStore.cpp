#include "platform/storage/KeyringSecretStore.h"

#include <chrono>
#include <future>
#include <map>
#include <string>

namespace quellan::platform {

namespace {

/// How long the exit waits for the keyring to take what is unsaved.
constexpr std::chrono::seconds PATIENCE{3};
/// A keyring that takes longer is locked or stuck.
constexpr std::chrono::milliseconds USUAL_ANSWER_TIME{500};

} // namespace

KeyringSecretStore::KeyringSecretStore(const std::string& folder) : mFiles(folder), mKeyring(folder) {
    for (const std::string& name : mFiles.names()) {
        mSecrets[name] = mFiles.read(name).value_or("");
        mUnsaved.push_back({name, mSecrets[name], SecretKind::Token});
    }
    mThread = std::thread(&KeyringSecretStore::run, this);
}

KeyringSecretStore::~KeyringSecretStore() {
    {
        std::unique_lock lock(mMutex);
        mSignal.wait_for(lock, PATIENCE, [this] { return mUnsaved.empty(); });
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

bool KeyringSecretStore::isReading() const {
    const std::lock_guard lock(mMutex);
    return mReading;
}

void KeyringSecretStore::readAgain() {
    const std::lock_guard lock(mMutex);
    mReading = true;
    mSignal.notify_all();
}

void KeyringSecretStore::run() {
    bool hasKeyring = false;
    std::unique_lock lock(mMutex);
    while (true) {
        mSignal.notify_all();
        mSignal.wait(lock, [this] { return mReading || mStopping || !mUnsaved.empty(); });
        if (mReading) {
            lock.unlock();
            hasKeyring = awaitKeyring([this] { return readKeyring(); });
            lock.lock();
            mReading = false;
        } else if (!mUnsaved.empty()) {
            const Change change = mUnsaved.front();
            lock.unlock();
            save(change, hasKeyring);
            lock.lock();
            mUnsaved.pop_front();
        } else {
            return;
        }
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
    if (useKeyring && awaitKeyring([&] { return mKeyring.write(change.name, change.secret); })) {
        mFiles.remove(change.name);
    } else {
        saveToFile(change);
    }
}

void KeyringSecretStore::saveToFile(const Change& change) {
    const std::string text = change.kind == SecretKind::Token ? change.secret : "";
    if (mFiles.read(change.name) != text) {
        mFiles.write(change.name, text);
    }
}

/// A call may hang until the process is killed, so what waits behind a slow one goes to the files meanwhile.
bool KeyringSecretStore::awaitKeyring(const std::function<bool()>& call) {
    std::future<bool> result = std::async(std::launch::async, call);
    while (result.wait_for(USUAL_ANSWER_TIME) != std::future_status::ready) {
        std::map<std::string, Change> newest;
        {
            const std::lock_guard lock(mMutex);
            for (const Change& change : mUnsaved) {
                newest[change.name] = change;
            }
        }
        for (const auto& [name, change] : newest) {
            saveToFile(change);
        }
    }
    return result.get();
}

} // namespace quellan::platform
