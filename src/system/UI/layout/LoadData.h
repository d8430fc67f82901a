#pragma once

#include <utility>
#include <vector>

#include "system/UI/XLibrary.h"

namespace quellan {

/// One request to the library registry. It owns itself until its libraries are complete, or one of them has failed.
class LoadData : public BaseObject {
public:
    explicit LoadData(Callback<bool> onDone) : mOnDone(std::move(onDone)) {}

    void waitFor(XLibrary& library);
    /// Calls back at once when there is nothing to wait for.
    void start();

private:
    void onComplete(XEvent& event);
    void finish(bool complete);

    Callback<bool> mOnDone;
    std::vector<Ref<XLibrary>> mPending;
};

} // namespace quellan
