#pragma once

#include <string>
#include <string_view>

#include "support/Numbers.h"
#include "system/load/ILoadProgress.h"
#include "system/load/SerialTasks.h"

namespace quellan {

class BaseLoader;

/// A chain of loaders. One with a name remembers in the local record how many bytes it fetched, and measures its
/// progress against that the next time. A file that fails does not stop it.
class BatchLoader : public SerialTasks, public ILoadProgress {
public:
    /// The data is the percentage. Not sent while the size is unknown.
    static constexpr EventType EVENT_PROGRESS = "batchLoaderProgress";

    /// `size` is the byte count to expect until one has been remembered.
    explicit BatchLoader(std::string_view name = {}, double size = NOT_A_NUMBER) : mName(name), mExpectedSize(size) {}

    /// Before the start. Loaders run in the order added.
    void addLoader(const Ref<BaseLoader>& loader);

    int getLoadedBytes() const override { return mByteCount; }
    int getTotalBytes() const override { return mByteCount; }

protected:
    void setUp() override;
    void finishTask() override;

private:
    bool remembersSize() const;
    void onLoaderProgress(XEvent& event);

    std::string mName;
    double mExpectedSize;
    int mByteCount = 0;
};

} // namespace quellan
