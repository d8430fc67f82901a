#pragma once

#include <map>
#include <optional>
#include <string>

struct _GCancellable; // NOLINT(bugprone-reserved-identifier): GLib's name.

namespace quellan::platform {

/// This application's entries in the desktop's keyring. Its calls block, for as long as the user takes to unlock
/// the keyring, so they belong on a thread of their own.
class Keyring {
public:
    /// Keyrings of different scopes do not see each other's entries.
    explicit Keyring(std::string scope);
    ~Keyring();
    Keyring(const Keyring&) = delete;
    Keyring& operator=(const Keyring&) = delete;

    /// None when there is no keyring.
    std::optional<std::map<std::string, std::string>> readAll();
    /// The empty text removes the entry.
    bool write(const std::string& name, const std::string& secret);

    /// Fails the running call and all later ones. May be called from any thread.
    void cancel();

private:
    std::string mScope;
    _GCancellable* mCancellable;
};

} // namespace quellan::platform
