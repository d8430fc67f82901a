#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "support/Bytes.h"
#include "support/Text.h"

namespace quellan::platform {

class Transport;

struct FetchResult {
    Bytes bytes;
    /// Why there are no bytes; empty on success.
    std::string error;
};

/// Fetches whole files by address: an http, https or file URL, or a path. Listeners run only inside `poll`,
/// where they may start and cancel fetches.
class FileFetcher {
public:
    /// Never 0.
    using FetchId = std::uint64_t;
    using Listener = std::function<void(FetchResult)>;

    FileFetcher();
    ~FileFetcher();

    /// The folder that relative paths start from; at first the baked assets beside the program's folder.
    const std::string& baseFolder() const { return mBaseFolder; }
    void setBaseFolder(std::string folder) { mBaseFolder = std::move(folder); }

    /// From now on the address gives these bytes, whatever stands there on the disk or the web.
    void addMemoryFile(std::string address, Bytes content);
    void addMemoryFile(std::string address, std::string_view content);

    /// The listener runs exactly once, unless the fetch is cancelled.
    FetchId fetch(std::string address, Listener listener);
    /// Does nothing for a fetch that has ended.
    void cancel(FetchId fetch);

    bool idle() const { return mFetches.empty(); }
    void poll();

private:
    struct Fetch {
        std::string address;
        Listener listener;
        std::uint64_t transfer = 0; ///< 0 for a local file
    };

    std::uint64_t download(FetchId id, const std::string& url);
    FetchResult readLocal(const std::string& address) const;
    void finish(FetchId id, FetchResult result);

    std::string mBaseFolder;
    TextMap<Bytes> mMemoryFiles;
    std::map<FetchId, Fetch> mFetches;
    FetchId mLastId = 0;
    std::unique_ptr<Transport> mTransport;
};

} // namespace quellan::platform
