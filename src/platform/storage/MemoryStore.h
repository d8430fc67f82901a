/*
 * Keeps the entries in a map, so opening and writing succeed without touching a disk.
 */
#pragma once

#include "platform/storage/LocalStore.h"

#include <map>
#include <optional>
#include <string>

namespace quellan::platform {

/// A store that lasts only as long as the object.
class MemoryStore : public LocalStore {
public:
    bool open() override { return true; }

    std::optional<std::string> read(const std::string& name) const override {
        const auto found = mEntries.find(name);
        return found == mEntries.end() ? std::nullopt : std::optional(found->second);
    }

    bool write(const std::string& name, const std::string& text) override {
        mEntries[name] = text;
        return true;
    }

    void remove(const std::string& name) override { mEntries.erase(name); }

protected:
    // Overwrites whatever stands under `to`. When `from` is missing, the bracket lookup creates
    // it, so `to` ends up as an empty text instead of the call failing.
    bool rename(const std::string& from, const std::string& to) override {
        mEntries[to] = mEntries[from];
        remove(from);
        return true;
    }

private:
    std::map<std::string, std::string> mEntries;
};

} // namespace quellan::platform
