#include "harness/app/Game.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "game/manager/LocationManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "game/world/entities/EntityManager.h"
#include "harness/TestGpu.h"
#include "platform/gpu/GlLayer.h"
#include "system/UI/XUIManager.h"
#include "system/gfx/RenderManager.h"
#include "system/network/NetRequest.h"
#include "system/network/ServerManager.h"

namespace quellan::test {
namespace {

constexpr std::uint32_t LOAD_PATIENCE_MS = 60'000;

ClientOptions clientOptions(const GameOptions& options) {
    LaunchParameters parameters = options.parameters;
    parameters.emplace("lang", options.language);
    return {.parameters = parameters,
            .width = options.width,
            .height = options.height,
            .device = options.device,
            .pixels = options.pixels,
            .profile = options.profile};
}

/// The answer's data. Throws when the request fails.
Value ask(FakeServer& server, std::string_view serverUrl, std::string_view path, Value params) {
    const Ref<NetRequest> request =
        ProfileManager::instance().call(path, std::move(params), {}, {}, {}, nullptr, serverUrl);
    // The call returns before its answer is in, so the server is settled before the outcome is
    // read.
    server.settle();
    if (!request->succeeded()) {
        throw std::runtime_error(fmt::format("'{}' failed with error {}", path, request->errorCode()));
    }
    return request->data();
}

bool worldIsReady() {
    // The first test keeps `instance` from being called while there is no world.
    return World::existing() && World::instance().ready();
}

} // namespace

// Members are made in the order of their declaration, so `server` is bound before the client is
// built. They go in reverse, and the client is gone before a server of its own.
detail::GameParts::GameParts(const GameOptions& options, StandinLink* givenServer)
    : ownServer(givenServer ? nullptr : std::make_unique<StandinLink>(options.round)),
      server(givenServer ? *givenServer : *ownServer),
      client(clientOptions(options)) {}

Game::Game(const GameOptions& options, StandinLink* givenServer)
    : GameParts(options, givenServer), UIDriver(client.clock()), mPixels(options.pixels) {
    if (options.quietGuide) {
        mQuietGuide.emplace();
    }
}

void Game::createGuest(int colonyId) {
    const Value list = ask(server, ServerManager::instance().masterServerUrl(), "servers", {{"userId", 0}});
    // The list may come bare or under "servers". Its first entry is the server on which the guest
    // is made.
    const Value entry = (list.has("servers") ? list["servers"] : list)[0];
    const Value guest =
        ask(server, entry["url"].toText(), "user/start/anon", {{"locationId", colonyId}, {"platform", "web"}});

    ProfileManager& profile = ProfileManager::instance();
    profile.setLastServerData(entry);
    profile.setRegistered(false);
    profile.setToken(guest["user"]["token"].toText());
    mHasGuest = true;
}

void Game::playToMap() {
    if (!mHasGuest) {
        createGuest();
    }
    // Nobody looks at the loading screen, and drawing it would take most of the time.
    mDraws = false;
    waitFor(worldIsReady, "the map", LOAD_PATIENCE_MS);
    mDraws = true;
    showSurroundings();
}

void Game::lookAt(const V3D& target, double distance) {
    CameraController& rig = World::instance().cameraController();
    rig.setFollow(nullptr);
    rig.setInstantDistance(distance);
    rig.setTarget(target, true);
    showSurroundings();
}

void Game::showSurroundings() {
    // The frames come before the tick so that the new view has taken effect, and `settle`
    // afterwards lets the fetched data in.
    frames(2);
    // The locations that have come into view look like building sites until the next tick fetches their data.
    LocationManager::instance().tick();
    settle();
}

Point Game::canvasPoint(const V3D& position) {
    const Camera3D& camera = *World::instance().cameraController().camera();
    const V3D seen = camera.viewMatrix().transformPoint(position);
    const M3D lens = camera.projectionMatrix();
    const Rectangle& canvas = XUIManager::instance().bounds();
    // Dividing by the depth gives -1 to 1 across the view, which is mapped to the canvas with y
    // turned over, as it grows downwards there. On 1280 x 720, 0.5 and 0.5 land at (960, 180). The
    // point must lie in front of the camera, with `seen.z` above zero. Only `m11` and `m22` are
    // used, so the projection has to be centred.
    return {(1 + seen.x * lens.m11 / seen.z) * canvas.width / 2, (1 - seen.y * lens.m22 / seen.z) * canvas.height / 2};
}

void Game::tapEntity(int id) {
    const WorldEntity* entity = EntityManager::instance().getEntity(id);
    if (!entity) {
        throw std::runtime_error(fmt::format("There is no entity {}", id));
    }
    lookAt(entity->pos());
    // Worked out after `lookAt`, because the camera move changes where the entity appears.
    tapAt(canvasPoint(entity->pos()));
}

void Game::skipAhead(std::uint32_t milliseconds, std::uint32_t step) {
    mDraws = false;
    // For 250 ms in steps of 100 this runs 100, 100 and 50 ms undrawn. The drawn frame after the
    // loop comes on top, with its own default length.
    for (std::uint32_t passed = 0; passed < milliseconds; passed += step) {
        frame(std::min(step, milliseconds - passed));
    }
    mDraws = true;
    frame();
}

platform::Picture Game::picture() {
    return TestGpu::render();
}

void Game::frame(std::uint32_t milliseconds) {
    RenderManager& renderer = RenderManager::instance();
    // Without real pixels drawing is cheap, so the client draws its frame itself. In the other
    // cases the renderer is deactivated while the client's frame runs.
    if (mDraws && !mPixels) {
        client.frame(milliseconds);
        return;
    }
    renderer.onDeactivate();
    client.frame(milliseconds);
    renderer.onActivate();
    // Here `mDraws` implies `mPixels`, as the other case has returned above. When `mDraws` is off,
    // time passes and nothing is drawn afterwards.
    if (mDraws) {
        // A software rasteriser spends far more on a frame's pixels than all the rest takes. What is drawn outside
        // the frame, such as the baked shadow, has to last, so it keeps its pixels.
        platform::discardPixels(renderer.gpuContext(), true);
        renderer.draw();
        platform::discardPixels(renderer.gpuContext(), false);
    }
}

} // namespace quellan::test
