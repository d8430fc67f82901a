#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "play/survival/HostileLink.h"

namespace quellan::test {

/// The hostile link, with a ledger of all that spends, moves or destroys: each thing that the player does may be sent
/// once, and once more only if nothing of it had left; and a plugin must still be where the player saw it. So it finds
/// what was paid twice or lost even where both sides agree.
class CountingLink : public HostileLink {
public:
    CountingLink(const standin::Options& options, Dice& dice, Spoiler& spoiler, Journal& journal)
        : HostileLink(options, dice, spoiler, journal), mJournal(journal) {}

    /// The player is about to do something that the client asks for on this path.
    void allow(const std::string& path);
    /// One line for each thing that should not have been sent.
    const std::vector<std::string>& faults() const { return mFaults; }

    platform::TransferId send(platform::HttpRequest request, platform::HttpListener listener) override;

protected:
    platform::HttpResponse pass(const Request& request) override;

private:
    Journal& mJournal;
    int mSent = 0;
    /// By path, the moments at which the player did what has not been sent yet.
    std::map<std::string, std::deque<std::int64_t>> mAllowed;
    std::map<std::string, int> mMeantItems;
    std::vector<std::string> mFaults;
};

} // namespace quellan::test
