#pragma once

#include <map>
#include <string>

namespace quellan::platform {

enum class SecretKind {
    Token,    ///< Without a keyring it goes to a file that only the user can read.
    Password, ///< Without a keyring it is forgotten when the process ends.
};

/// Tokens and passwords by name; the empty text stands for none. This base holds them in memory only.
class SecretStore {
public:
    virtual ~SecretStore() = default;

    virtual std::string get(const std::string& name) const {
        const auto found = mSecrets.find(name);
        return found == mSecrets.end() ? std::string() : found->second;
    }

    virtual void set(const std::string& name, const std::string& secret, SecretKind) { mSecrets[name] = secret; }

    /// While this holds, `get` may lack secrets that are stored.
    virtual bool isReading() const { return false; }
    /// Looks once more for the secrets that could not be read.
    virtual void readAgain() {}
    /// Whether passwords outlast the process, as far as is known.
    virtual bool keepsPasswords() const { return true; }
    /// Whether a secret would be lost if the process ended now.
    virtual bool writeHasFailed() const { return false; }

protected:
    std::map<std::string, std::string> mSecrets;
};

} // namespace quellan::platform
