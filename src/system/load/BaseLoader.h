#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "system/load/DataContainer.h"
#include "system/load/ILoadProgress.h"
#include "system/load/Task.h"

namespace quellan {

class LoadingManager;

/// A task that fills one key of the asset cache. It finishes at once when the key is filled already, waits when another
/// loader is at work on it, and otherwise fetches the file, which arrives on a later frame.
///
/// A loader owns itself while it runs and disposes itself at its end. It always ends: when the file cannot be fetched
/// or read, it logs a warning, leaves the key empty and finishes with `failed` set.
class BaseLoader : public Task, public ILoadProgress {
public:
    /// Comes just before `FINISHED_EVENT`.
    static constexpr EventType EVENT_LOADED = "singleLoaderLoaded";
    static constexpr EventType EVENT_PROGRESS = "singleLoaderProgress";

    explicit BaseLoader(std::string_view file) : mFile(file) {}

    /// Chooses another file, before the start.
    void load(std::string_view file) { mFile = file; }
    /// The asset path that is fetched.
    const std::string& getFilePath() const { return mFile; }
    /// The key that is filled.
    virtual std::string getFile() const { return mFile; }
    std::string_view getExtension() const;

    void startTask() override;
    bool failed() const { return mFailed; }

    int getLoadedBytes() const override { return mFetchedBytes; }
    int getTotalBytes() const override { return mFetchedBytes; }

protected:
    /// Gets the data for a key that this loader has claimed; by default by fetching the file for `processData`.
    virtual void acquire();
    /// Turns the file into its final form and, now or later, calls `applyData`. Throws `FormatError` on a bad file.
    virtual void processData(Bytes bytes);
    void applyData(Asset data);

    void fail(std::string_view reason);
    /// For a failure that has been logged already.
    void failQuietly();

    void finishTask() override;
    void onDispose() override;

private:
    void onCacheEvent(XEvent& event);
    void advance();
    void onFetched(Bytes bytes);
    void releaseKey();

    std::string mFile;
    Weak<LoadingManager> mCache;
    std::uint64_t mFetch = 0;
    int mFetchedBytes = 0;
    bool mHoldsKey = false;
    bool mFailed = false;
};

} // namespace quellan
