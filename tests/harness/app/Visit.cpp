/*
 * Drives one run of the client from the login screen to the map, on storage that outlives it.
 * Launched builds the client with that storage plugged in, and UIDriver then runs on its clock.
 * startAsGuest() stops at the last tap, so awaitMap() has to follow before a test touches the
 * world.
 */
#include "harness/app/Visit.h"

#include <cstdint>
#include <string>
#include <utility>

#include "game/world/World.h"
#include "system/UI/XContainer.h"
#include "system/UI/XList.h"
#include "system/browsergame/Storage.h"

namespace quellan::test {
namespace {

constexpr std::uint32_t LOAD_PATIENCE_MS = 60'000;

ClientOptions onDevice(const DeviceStorage& storage, ClientOptions options) {
    options.parameters.emplace("lang", "en-US");
    // The copy shares ownership of both stores, so they live as long as this callback does. It
    // replaces any prepare step in the options passed in.
    options.prepare = [storage] { Storage::instance().use(storage.store, storage.secrets); };
    return options;
}

} // namespace

detail::Launched::Launched(const DeviceStorage& storage, ClientOptions options)
    : client(onDevice(storage, std::move(options))) {}

Visit::Visit(const DeviceStorage& storage, const ClientOptions& options)
    : Launched(storage, options), UIDriver(client.clock()) {}

void Visit::tapWhenShown(const std::string& path) {
    waitForElement(path);
    tap(path);
    settle();
}

void Visit::startAsGuest(int colonyIndex) {
    tapWhenShown("uiBtPlay");
    waitForElement("uiTxtServerName");
    tapWhenShown("uiBtOk");
    waitForElement("uiBtColony");
    tap(element<XList>("uiList").getContainerAt(colonyIndex));
    tap("uiBtOk");
}

void Visit::awaitMap() {
    // existing() is asked first, so instance() isn't called before there is a world.
    waitFor([] { return World::existing() && World::instance().ready(); }, "the map", LOAD_PATIENCE_MS);
    settle();
}

} // namespace quellan::test
