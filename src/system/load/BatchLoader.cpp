/*
 * Runs loaders one after another and adds up the bytes they report. The expected size is read in
 * `setUp`, turns the sum into a percentage on the way, and is replaced in the local record by the
 * real sum at the end.
 */
#include "system/load/BatchLoader.h"

#include <algorithm>

#include "system/browsergame/LocalRecord.h"
#include "system/load/BaseLoader.h"

namespace quellan {

void BatchLoader::setUp() {
    SerialTasks::setUp();
    if (remembersSize()) {
        mExpectedSize = LocalRecord::instance().get(LocalRecord::LOAD_DATA)[mName].toNumber(mExpectedSize);
    }
}

void BatchLoader::addLoader(const Ref<BaseLoader>& loader) {
    registerXEventListener(loader, BaseLoader::EVENT_PROGRESS, &BatchLoader::onLoaderProgress);
    addTask(loader);
}

// A file arrives in one piece, so each report of a loader is its last.
void BatchLoader::onLoaderProgress(XEvent& event) {
    constexpr double COMPLETE = 100;
    mByteCount += event.targetAs<BaseLoader>()->getTotalBytes();
    // An unknown size is not a number, which fails this comparison, so nothing is sent.
    if (mExpectedSize > 0) {
        // With 2000 bytes expected, 500 give 25 percent. If the files have grown to 2500, the
        // result stays at 100 instead of 125.
        dispatchSimpleXEvent(EVENT_PROGRESS, std::min(COMPLETE, COMPLETE * mByteCount / mExpectedSize));
    }
}

bool BatchLoader::remembersSize() const {
    return !mName.empty() && LocalRecord::instance().hasContext();
}

void BatchLoader::finishTask() {
    if (remembersSize()) {
        LocalRecord::instance().edit(LocalRecord::LOAD_DATA).set(mName, mByteCount);
        LocalRecord::instance().write();
    }
    SerialTasks::finishTask();
}

} // namespace quellan
