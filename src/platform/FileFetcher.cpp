/*
 * Keeps each fetch in a map under a rising id until it ends or is cancelled. A web address goes to
 * the transport at once, while a local one waits for `poll` to read it. Both ways end in `finish`,
 * which takes the entry out of the map and then runs its listener.
 */
#include "platform/FileFetcher.h"

#include <cstddef>
#include <string_view>
#include <utility>

#include "platform/Clock.h"
#include "platform/Files.h"
#include "platform/net/CurlTransport.h"

namespace quellan::platform {
namespace {

constexpr std::size_t MAX_DOWNLOAD_BYTES = 256 << 20;
/// Half a frame.
constexpr std::uint32_t FOLLOW_UP_MS = 8;
constexpr std::string_view FILE_SCHEME = "file://";

bool isWebAddress(std::string_view address) {
    return address.starts_with("http://") || address.starts_with("https://");
}

Bytes copyOf(std::string_view content) {
    return {content.begin(), content.end()};
}

FetchResult resultOf(const HttpResponse& response) {
    if (response.ok()) {
        return {copyOf(response.body), {}};
    }
    // The transport's own error goes first; a plain refusal by the server reads like "status 404".
    return {{}, response.error.empty() ? "status " + std::to_string(response.status) : response.error};
}

} // namespace

FileFetcher::FileFetcher() : mBaseFolder(executableFolder() + "/../assets") {}

FileFetcher::~FileFetcher() = default;

void FileFetcher::addMemoryFile(std::string address, Bytes content) {
    mMemoryFiles.insert_or_assign(std::move(address), std::move(content));
}

void FileFetcher::addMemoryFile(std::string address, std::string_view content) {
    addMemoryFile(std::move(address), copyOf(content));
}

FileFetcher::FetchId FileFetcher::fetch(std::string address, Listener listener) {
    const FetchId id = ++mLastId;
    // A memory file wins over the web. Transfer 0 marks the fetch as local, so `poll` will read
    // it.
    const TransferId transfer = isWebAddress(address) && !mMemoryFiles.contains(address) ? download(id, address) : 0;
    mFetches[id] = {std::move(address), std::move(listener), transfer};
    return id;
}

void FileFetcher::cancel(FetchId fetch) {
    // Once the entry is out, neither `poll` nor a late answer can find the listener. A transfer
    // other than 0 implies that the transport exists.
    if (const auto entry = mFetches.extract(fetch); entry && entry.mapped().transfer != 0) {
        mTransport->cancel(entry.mapped().transfer);
    }
}

void FileFetcher::poll() {
    // What a listener starts is served too while there is time, and then waits for the next poll: so a long chain of
    // files neither takes a frame for each nor stalls one.
    const FetchId lastDue = mLastId;
    const Clock& clock = Clock::current();
    const auto hasTime = [&, start = clock.milliseconds()] { return clock.milliseconds() - start < FOLLOW_UP_MS; };
    for (auto next = mFetches.begin(); next != mFetches.end() && (next->first <= lastDue || hasTime());) {
        const FetchId id = next->first;
        if (next->second.transfer == 0) {
            finish(id, readLocal(next->second.address));
        }
        // The listener may have started or cancelled any fetch, so an iterator kept across it
        // could be invalid. Looking up the next higher id is not affected, and new fetches come
        // last.
        next = mFetches.upper_bound(id);
    }
    if (mTransport && !idle()) {
        mTransport->poll();
    }
}

TransferId FileFetcher::download(FetchId id, const std::string& url) {
    if (!mTransport) {
        mTransport = makeCurlTransport();
    }
    // The callback holds the id and not the entry, so `finish` can look up whether the fetch is
    // still wanted.
    return mTransport->send({.url = url, .maxAnswerBytes = MAX_DOWNLOAD_BYTES},
                            [this, id](const HttpResponse& response) { finish(id, resultOf(response)); });
}

FetchResult FileFetcher::readLocal(const std::string& address) const {
    if (const auto inMemory = mMemoryFiles.find(address); inMemory != mMemoryFiles.end()) {
        // Hands out a copy, as the same address may be fetched again.
        return {inMemory->second, {}};
    }
    std::string path = address.starts_with(FILE_SCHEME) ? address.substr(FILE_SCHEME.size()) : address;
    if (!path.starts_with('/')) {
        path = mBaseFolder + "/" + path;
    }
    if (std::optional<Bytes> content = readFile(path)) {
        return {std::move(*content), {}};
    }
    return {{}, "no readable file at " + path};
}

void FileFetcher::finish(FetchId id, FetchResult result) {
    // Taking the entry out first makes the listener run once at most. It also keeps the listener
    // alive while it runs, even if it cancels its own fetch.
    if (auto entry = mFetches.extract(id)) {
        entry.mapped().listener(std::move(result));
    }
}

} // namespace quellan::platform
