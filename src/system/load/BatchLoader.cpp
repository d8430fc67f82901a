#include "system/load/BatchLoader.h"

#include <algorithm>

#include "system/load/BaseLoader.h"

namespace quellan {

void BatchLoader::setUp() {
    SerialTasks::setUp();
    // PENDING(LocalRecord): with a name and a context, mExpectedSize = get("LoadData")[mName] where that is set
}

void BatchLoader::addLoader(Ref<BaseLoader> loader) {
    registerXEventListener(loader, BaseLoader::EVENT_PROGRESS, &BatchLoader::onLoaderProgress);
    registerXEventListener(loader, BaseLoader::EVENT_LOADED, &BatchLoader::onLoaderLoaded);
    addTask(loader);
}

// A file arrives in one piece, so each report of a loader is its last.
void BatchLoader::onLoaderProgress(XEvent& event) {
    constexpr double COMPLETE = 100;
    mByteCount += event.targetAs<BaseLoader>()->getTotalBytes();
    if (mExpectedSize > 0) {
        dispatchSimpleXEvent(EVENT_PROGRESS, std::min(COMPLETE, COMPLETE * mByteCount / mExpectedSize));
    }
}

void BatchLoader::onLoaderLoaded(XEvent& event) {
    if (const auto* loader = event.targetAs<BaseLoader>(); loader->failed()) {
        mFailedFiles.push_back(loader->getFilePath());
    }
}

void BatchLoader::finishTask() {
    // PENDING(LocalRecord): with a name and a context, store mByteCount under "LoadData"[mName] and write
    SerialTasks::finishTask();
}

} // namespace quellan
