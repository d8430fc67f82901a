/*
 * Keeps secrets in memory and saves changes on a thread of its own, to the keyring or else to
 * files in a folder. `mSecrets` is what readers see, and `mUnsaved` is what still has to be
 * stored. `set` only records a change and signals; `run` reads the keyring when asked and then
 * works through the changes. `mMutex` guards both maps and the flags, and the thread releases it
 * during keyring calls and its file work.
 */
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
/// How soon a secret that could not be stored is tried again.
constexpr std::chrono::seconds RETRY_INTERVAL{2};

} // namespace

KeyringSecretStore::KeyringSecretStore(const std::string& folder) : mFiles(folder), mKeyring(folder) {
    // What the files hold is queued as unsaved, so it moves to the keyring once there is one. No
    // lock is needed before the thread starts.
    for (const std::string& name : mFiles.names()) {
        mSecrets[name] = mFiles.read(name).value_or("");
        mUnsaved[name] = {mSecrets[name], SecretKind::Token};
    }
    mThread = std::thread(&KeyringSecretStore::run, this);
}

KeyringSecretStore::~KeyringSecretStore() {
    {
        std::unique_lock lock(mMutex);
        // Waiting releases the lock, so the thread can go on saving. It ends early once nothing is
        // left or a save has failed.
        mSignal.wait_for(lock, PATIENCE, [this] { return mUnsaved.empty() || mWriteHasFailed; });
        mStopping = true;
    }
    // Cancelling has to come before the join, which would otherwise wait for a keyring call that
    // may hang.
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
    // An unchanged secret is not queued again.
    if (const auto held = mSecrets.find(name); held != mSecrets.end() && held->second == secret) {
        return;
    }
    mSecrets[name] = secret;
    mUnsaved[name] = {secret, kind};
    mHasNews = true;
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

bool KeyringSecretStore::keepsPasswords() const {
    const std::lock_guard lock(mMutex);
    // While the keyring is being read it is not yet known whether there is one, and the answer is
    // yes.
    return mReading || mHasKeyring;
}

bool KeyringSecretStore::writeHasFailed() const {
    const std::lock_guard lock(mMutex);
    return mWriteHasFailed;
}

void KeyringSecretStore::run() {
    std::unique_lock lock(mMutex);
    for (bool isLastRound = false; !isLastRound;) {
        // Noted at the start, so a stop that arrives during a round still gets one full round
        // after it.
        isLastRound = mStopping;
        if (mReading) {
            // `readKeyring` and `awaitKeyring` take the mutex themselves and would wait for ever
            // if it were still held here.
            lock.unlock();
            const bool hasKeyring = awaitKeyring([this] { return readKeyring(); });
            lock.lock();
            mHasKeyring = hasKeyring;
            mReading = false;
        }
        saveChanges(lock);
        mSignal.notify_all();
        // Without any news the wait ends after the interval, and what is still unsaved is tried
        // again.
        mSignal.wait_for(lock, RETRY_INTERVAL, [&] { return isLastRound || mReading || mStopping || mHasNews; });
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

void KeyringSecretStore::saveChanges(std::unique_lock<std::mutex>& lock) {
    // Cleared before the changes are copied, so a `set` during the saving leads to another round.
    mHasNews = false;
    const bool useKeyring = mHasKeyring;
    bool allSaved = true;
    // Goes through a copy, because `set` may alter the map while the lock is released.
    for (const auto& [name, change] : Changes(mUnsaved)) {
        lock.unlock();
        const bool saved = save(name, change, useKeyring);
        lock.lock();
        allSaved = allSaved && saved;
        if (saved && mUnsaved[name] == change) { // and not changed again meanwhile
            mUnsaved.erase(name);
        }
    }
    mWriteHasFailed = !allSaved;
}

bool KeyringSecretStore::save(const std::string& name, const Change& change, bool useKeyring) {
    if (useKeyring && awaitKeyring([&] { return mKeyring.write(name, change.secret); })) {
        // The file goes only after the keyring has taken the change, so a token is never without a
        // stored copy in between.
        mFiles.remove(name);
        return true;
    }
    return saveToFile(name, change);
}

bool KeyringSecretStore::saveToFile(const std::string& name, const Change& change) {
    // The text of a password is never written to a file. The empty file left instead is queued at
    // the next start as an empty secret, which removes the older entry from the keyring.
    const std::string text = change.kind == SecretKind::Token ? change.secret : "";
    // A file that already holds the text is left alone, which matters because `awaitKeyring` may
    // come here every half second. A missing file differs even from empty text, so it is made.
    return mFiles.read(name) == text || mFiles.write(name, text);
}

/// A call may hang until the process is killed, so what waits behind a slow one goes to the files meanwhile.
bool KeyringSecretStore::awaitKeyring(const std::function<bool()>& call) {
    std::future<bool> result = std::async(std::launch::async, call);
    while (result.wait_for(USUAL_ANSWER_TIME) != std::future_status::ready) {
        std::unique_lock lock(mMutex);
        // Copied under the lock and written without it. The changes stay in `mUnsaved`, so they
        // still get their turn with the keyring.
        const Changes waiting = mUnsaved;
        lock.unlock();
        for (const auto& [name, change] : waiting) {
            saveToFile(name, change);
        }
    }
    return result.get();
}

} // namespace quellan::platform
