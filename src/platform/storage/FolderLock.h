#pragma once

#include <string>

namespace quellan::platform {

/// Claims a folder for as long as it lives, or its process does. The folder is made when it is missing.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    /// Somebody else had claimed it first. False too where nothing can be locked.
    bool heldElsewhere() const { return mHeldElsewhere; }

private:
    int mFolder = -1;
    bool mHeldElsewhere = false;
};

} // namespace quellan::platform
