/*
 * Drives a loader by one decision, `advance`, taken at the start and again at each cache event for
 * its key. A free key is claimed and fetched, a key in work is waited for, and a filled one ends
 * the task. Fetched bytes pass through `processData` to `applyData`, which puts the result into
 * the cache. On failure or disposal a claimed key is given up, so that a waiting loader can claim
 * it.
 */
#include "system/load/BaseLoader.h"

#include <exception>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>

#include "support/Log.h"
#include "system/basic/UncaughtErrors.h"
#include "system/load/AssetPath.h"
#include "system/load/LoadingManager.h"
#include "system/utils/Utils.h"

namespace quellan {

std::string_view BaseLoader::getExtension() const {
    return Utils::getExtension(mFile);
}

void BaseLoader::startTask() {
    keepAlive();
    mCache = &LoadingManager::instance();
    registerXEventListener(mCache, LoadingManager::ASSET_ADDED, &BaseLoader::onCacheEvent);
    registerXEventListener(mCache, LoadingManager::ASSET_GIVEN_UP, &BaseLoader::onCacheEvent);
    advance();
}

void BaseLoader::onCacheEvent(XEvent& event) {
    if (event.data.textView() == getFile()) {
        // One loader's listeners must not keep the others from finishing.
        guarded([this] { advance(); });
    }
}

// Goes by the key's state rather than by the event: a loader that was told first may have dropped the data again.
void BaseLoader::advance() {
    if (!mCache || !mCache->valid()) {
        dispose();
        return;
    }
    const DataState state = mCache->getDataState(getFile());
    if (state == DataState::Available) {
        mHoldsKey = false;
        finishTask();
    } else if (state == DataState::Unavailable && !mHoldsKey) {
        // Must be set before `acquire`, which can fail at once, as for a path outside the asset
        // folder. `releaseKey` gives the key up only if it finds the flag set.
        mHoldsKey = true;
        mCache->setDataState(getFile(), DataState::Loading);
        acquire();
    }
}

void BaseLoader::acquire() {
    std::optional<std::string> address = assetAddress(mFile);
    if (!address) {
        fail("the path leaves the asset folder");
        return;
    }
    // Disposing cancels the fetch, so the listener never outlives this loader.
    mFetch = mCache->fetcher().fetch(std::move(*address), [this](platform::FetchResult result) {
        guarded([&] { result.error.empty() ? onFetched(std::move(result.bytes)) : fail(result.error); });
    });
}

void BaseLoader::onFetched(Bytes bytes) {
    mFetchedBytes = static_cast<int>(bytes.size());
    mCache->setTotalBytes(mCache->totalBytes() + mFetchedBytes);
    dispatchSimpleXEvent(EVENT_PROGRESS);
    // A listener to the progress event may have disposed this loader, and then the bytes must not
    // be processed.
    if (!valid()) {
        return;
    }
    try {
        processData(std::move(bytes));
    } catch (const std::exception& error) {
        fail(error.what());
    }
}

void BaseLoader::processData(Bytes bytes) {
    applyData(std::make_shared<const Bytes>(std::move(bytes)));
}

// Does not finish the task itself: that is left to `advance`, once the cache reports the key as
// filled. The claim is dropped first, so that the disposal that follows does not give up a filled
// key.
void BaseLoader::applyData(Asset data) {
    mHoldsKey = false;
    LoadingManager::instance().addData(getFile(), std::move(data));
}

void BaseLoader::fail(std::string_view reason) {
    logWarning("Cannot load {}: {}", mFile, reason);
    failQuietly();
}

void BaseLoader::failQuietly() {
    mFailed = true;
    // Comes before `finishTask`, so that the key is already free when listeners hear that the
    // loader has ended.
    releaseKey();
    finishTask();
}

void BaseLoader::finishTask() {
    releaseXEventListeners(mCache);
    dispatchSimpleXEvent(EVENT_LOADED);
    Task::finishTask();
    dispose();
}

void BaseLoader::releaseKey() {
    // The listeners go first. Otherwise the event from giving up the key could lead back to
    // `advance`, which would find the key free and unclaimed and fetch the same file again.
    releaseXEventListeners(mCache);
    // The exchange clears the claim, so a second call, as from `onDispose` after a failure, gives
    // nothing up.
    if (std::exchange(mHoldsKey, false) && mCache) {
        mCache->giveUp(getFile());
    }
}

void BaseLoader::onDispose() {
    if (mCache) {
        mCache->fetcher().cancel(mFetch);
    }
    releaseKey();
    Task::onDispose();
}

} // namespace quellan
