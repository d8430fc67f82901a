#include "platform/storage/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "platform/storage/FolderStore.h"

namespace quellan::platform {

FolderLock::FolderLock(const std::string& folder) {
    FolderStore(folder).open();
    // The folder itself is locked, which needs no room on the disk. A browser that we start must not inherit the lock.
    mFolder = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    mHeldElsewhere = mFolder >= 0 && ::flock(mFolder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FolderLock::~FolderLock() {
    if (mFolder >= 0) {
        ::close(mFolder);
    }
}

} // namespace quellan::platform
