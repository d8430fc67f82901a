/*
 * Keeps a ledger around the hostile link. The player first calls allow for a path, send then
 * spends one of these allowances for each counted request, and a request that finds none becomes a
 * line in the faults. For requests that name an inventory slot, send also notes which item the
 * client shows there, and pass compares it with what the realm holds when the request gets
 * through. A response marked unsent gives the allowance back, so that the client may try again.
 */
#include "play/agreement/CountingLink.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/plugins/InventoryManager.h"
#include "platform/Clock.h"
#include "standin/game/Realm.h"

namespace quellan::test {
namespace {

/// The rest reads, sets a value, or is nothing that a player does.
constexpr std::string_view COUNTED_PATHS[] = {"building/create",
                                              "building/destroy",
                                              "building/production/collect",
                                              "building/production/finish",
                                              "building/upgrade",
                                              "building/upgrade/cancel",
                                              "building/upgrade/quicken",
                                              "friends/request",
                                              "friends/unfriend",
                                              "guild/apply",
                                              "guild/create",
                                              "guild/demote",
                                              "guild/donate",
                                              "guild/invite",
                                              "guild/leave",
                                              "guild/promote",
                                              "location/build",
                                              "location/invest",
                                              "lottery/play",
                                              "message/write",
                                              "player/buy/container",
                                              "player/buy/location",
                                              "player/buy/transporter",
                                              "player/item/destroy",
                                              "player/item/equip",
                                              "player/item/unequip",
                                              "player/research",
                                              "player/sell/container",
                                              "player/sell/transporter",
                                              "shop/buy",
                                              "transporter/boost",
                                              "transporter/item",
                                              "transporter/item/unequip",
                                              "transporter/repair"};

/// Longer than a request ever waits for its turn. What the client has refused to do must not excuse a repetition.
constexpr std::int64_t LONGEST_WAIT_MS = 60'000;

/// They name a slot of the inventory, and mean what the player sees there.
constexpr std::string_view ITEM_PATHS[] = {"player/item/destroy", "player/item/equip", "transporter/item"};

// Allowances and journal lines share this clock, so their times can be compared directly.
std::int64_t now() {
    return platform::Clock::current().milliseconds();
}

// Finds the item by going through the client's inventory until one reports this slot. An empty
// slot gives 0, the same value that pass uses for a slot the realm does not have.
int itemSeenIn(int slot) {
    const InventoryManager& inventory = InventoryManager::instance();
    const auto isThere = [&](const auto& entry) { return inventory.getItemSlot(entry.first) == slot; };
    const auto found = std::ranges::find_if(inventory.getAllItems(), isThere);
    return found == inventory.getAllItems().end() ? 0 : found->first;
}

} // namespace

// Moments are appended as the clock runs, so the oldest allowance stands at the front, where send
// drops and spends them.
void CountingLink::allow(const std::string& path) {
    mAllowed[path].push_back(now());
}

platform::TransferId CountingLink::send(platform::HttpRequest request, platform::HttpListener listener) {
    const int number = ++mSent;
    // Wraps the listener so that the answer is journalled under the number of its request before
    // the client reacts to it.
    const auto traced = [this, number, listener = std::move(listener)](const platform::HttpResponse& response) {
        mJournal.detail(fmt::format("{} <{}  {} {:.200}", now(), number, response.error, response.body));
        listener(response);
    };
    // The base class must take the request first, because everything below reads it back as the
    // last entry of requests().
    const platform::TransferId id = HostileLink::send(std::move(request), traced);
    const Request& sent = requests().back();
    mJournal.detail(fmt::format("{} >{}  {} {:.200}", now(), number, sent.path, sent.params.toJson()));
    // The binary search needs COUNTED_PATHS to stay in alphabetical order; a path added out of
    // order could go uncounted.
    if (std::ranges::binary_search(COUNTED_PATHS, sent.path)) {
        std::deque<std::int64_t>& allowed = mAllowed[sent.path];
        // Drops what is too old to explain this request. With the clock at 70,001 an allowance
        // from 10,000 is gone, while at 70,000 it would still count.
        while (!allowed.empty() && allowed.front() < now() - LONGEST_WAIT_MS) {
            allowed.pop_front();
        }
        if (allowed.empty()) {
            mFaults.push_back("sent once too often: " + sent.path + " " + sent.params.toJson());
        } else {
            allowed.pop_front();
        }
    }
    // The item is noted at the moment of sending, under path and parameters together. An equal
    // request sent before this one is passed on overwrites the entry.
    if (std::ranges::count(ITEM_PATHS, sent.path) > 0) {
        mMeantItems[sent.path + sent.params.toJson()] = itemSeenIn(sent.params["fromSlot"].toInt());
    }
    return id;
}

platform::HttpResponse CountingLink::pass(const Request& request) {
    // Taking the entry out means that each note is judged once; a request without a note skips the
    // check.
    if (const auto meant = mMeantItems.extract(request.path + request.params.toJson())) {
        const std::vector<int>& slots = realm().player(playerId()).inventory;
        const int slot = request.params["fromSlot"].toInt();
        // This must be read before the base class handles the request, which may change the
        // inventory. A slot past the end counts as 0, so an empty slot on both sides is no fault.
        if (const int held = slot < std::ssize(slots) ? slots[slot] : 0; held != meant.mapped()) {
            mFaults.push_back(fmt::format("{} meant item {}, and gets item {}", request.path, meant.mapped(), held));
        }
    }
    platform::HttpResponse response = HostileLink::pass(request);
    // Success is told by the start of the body alone; any other body is journalled in full with
    // its error.
    const bool succeeded = response.body.starts_with(R"({"data")");
    mJournal.detail(fmt::format("{} *  {}  {}", now(), request.path, succeeded ? "" : response.body + response.error));
    mJournal.reach(succeeded ? "paths that answered" : "paths that failed", request.path);
    // Nothing has left, so the allowance spent in send is renewed with the present time, and a
    // repetition finds it.
    if (response.unsent) {
        allow(request.path);
    }
    return response;
}

} // namespace quellan::test
