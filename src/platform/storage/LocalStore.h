#pragma once

#include <optional>
#include <string>

namespace quellan::platform {

/// Small named texts that outlive the process.
class LocalStore {
public:
    virtual ~LocalStore() = default;

    /// False when the store cannot even be read.
    virtual bool open() = 0;

    /// None when nothing is stored under the name. An entry that is there but cannot be read gives the empty text.
    virtual std::optional<std::string> read(const std::string& name) const = 0;
    /// Replaces the entry in one step: whenever the process dies, the old or the new text is left.
    virtual bool write(const std::string& name, const std::string& text) = 0;
    virtual void remove(const std::string& name) = 0;

    /// Moves a damaged entry to an unused name, where it can be rescued, and returns that name.
    std::optional<std::string> setAside(const std::string& name);

protected:
    virtual bool rename(const std::string& from, const std::string& to) = 0;
};

} // namespace quellan::platform
