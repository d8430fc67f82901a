#pragma once

// A run of the client that, unlike a `Game`, leaves its server and its device behind for the next.

#include <cstdint>
#include <memory>
#include <string>

#include "harness/UIDriver.h"
#include "harness/app/Client.h"
#include "platform/storage/MemoryStore.h"
#include "platform/storage/SecretStore.h"

namespace quellan::test {

/// What a device keeps between two runs of the client.
struct DeviceStorage {
    std::shared_ptr<platform::LocalStore> store = std::make_shared<platform::MemoryStore>();
    std::shared_ptr<platform::SecretStore> secrets = std::make_shared<platform::SecretStore>();
};

namespace detail {
/// A base, because the driver needs the client's clock.
struct Launched {
    Launched(const DeviceStorage& storage, ClientOptions options);

    Client client;
};
} // namespace detail

/// One run of the client, with a player's hands on it. Declare the server before it.
class Visit : public detail::Launched, public UIDriver {
public:
    explicit Visit(const DeviceStorage& storage, const ClientOptions& options = {});

    void frame(std::uint32_t milliseconds = FakeClock::FRAME_MS) override { client.frame(milliseconds); }

    void tapWhenShown(const std::string& path);
    /// From the login screen to the load, as a guest in the colony at this place of the list.
    void startAsGuest(int colonyIndex = 0);
    void awaitMap();
};

} // namespace quellan::test
