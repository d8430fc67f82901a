#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <system_error>

namespace quellan::test {

/// A fresh folder that is removed, with all that is in it, when the object goes.
class TempFolder {
public:
    TempFolder() : mPath(std::filesystem::temp_directory_path() / "quellan-XXXXXX") {
        if (!::mkdtemp(mPath.data())) {
            throw std::runtime_error("Cannot make a temporary folder");
        }
    }

    ~TempFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(mPath, ignored);
    }

    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;

    const std::string& path() const { return mPath; }

private:
    std::string mPath;
};

} // namespace quellan::test
