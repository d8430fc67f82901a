#pragma once

#include "platform/storage/LocalStore.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace quellan::platform {

/// A store with one file for each entry, in a folder that only the user can read. Names are plain file names.
class FolderStore : public LocalStore {
public:
    explicit FolderStore(std::string folder) : mFolder(std::move(folder)) {}

    /// Makes the folder when it is missing.
    bool open() override;
    std::optional<std::string> read(const std::string& name) const override;
    bool write(const std::string& name, const std::string& text) override;
    void remove(const std::string& name) override;

    std::vector<std::string> names() const;

protected:
    bool rename(const std::string& from, const std::string& to) override;

private:
    std::string pathOf(const std::string& name) const { return mFolder + "/" + name; }

    std::string mFolder;
};

} // namespace quellan::platform
