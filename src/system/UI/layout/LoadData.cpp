#include "system/UI/layout/LoadData.h"

namespace quellan {

void LoadData::waitFor(XLibrary& library) {
    mPending.emplace_back(&library);
    registerXEventListener(library, XLibrary::XLIBRARY_COMPLETE, &LoadData::onComplete);
    registerXEventListener(library, XLibrary::XLIBRARY_FAILED, [this] { finish(false); });
}

void LoadData::start() {
    mPending.empty() ? finish(true) : keepAlive();
}

void LoadData::onComplete(XEvent& event) {
    std::erase(mPending, event.targetAs<XLibrary>());
    if (mPending.empty()) {
        finish(true);
    }
}

void LoadData::finish(bool complete) {
    dispose();
    mOnDone(complete);
}

} // namespace quellan
