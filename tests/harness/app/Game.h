#pragma once

#include <gtest/gtest.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "harness/UIDriver.h"
#include "harness/Warnings.h"
#include "harness/app/Client.h"
#include "harness/app/QuietGuide.h"
#include "harness/app/StandinLink.h"
#include "platform/Picture.h"
#include "platform/gpu/GpuContext.h"

namespace quellan {
struct V3D;
} // namespace quellan

namespace quellan::test {

struct GameOptions {
    std::string language = "en-US";
    int width = platform::HeadlessWindow::DEFAULT_WIDTH;
    int height = platform::HeadlessWindow::DEFAULT_HEIGHT;
    /// Uses the real GPU, for `picture` and `savePng`. Only the frames that those two draw are coloured in.
    bool pixels = UIDriver::wantsPictures();
    platform::GpuProfile profile = platform::GpuProfile::STANDARD;
    /// One with a touch screen is worked by finger.
    platform::DeviceFacts device{};
    LaunchParameters parameters{};
    standin::Options round{};
    /// Keeps the tutorials out of the way.
    bool quietGuide = true;
};

namespace detail {
/// A base, because the driver needs the client's clock.
struct GameParts {
    /// Makes a server of its own unless it is given one.
    GameParts(const GameOptions& options, StandinLink* givenServer);

    std::unique_ptr<StandinLink> ownServer;
    /// Its scripts come before the stand-in's answers.
    StandinLink& server;
    Client client;
};
} // namespace detail

/// The whole client with the stand-in's servers behind it, and a player's hands on it.
///
///     Game game({.language = "de-DE"});
///     game.playToMap();
///     game.tap("uiBtOpenHabitat");
///     game.settle();
///     game.savePng("habitat");   // with QUELLAN_PICTURES=1
class Game : public detail::GameParts, public UIDriver {
public:
    /// Launches the client, but runs no frame yet. Left to itself, it comes to the login screen.
    explicit Game(const GameOptions& options = {}) : Game(options, nullptr) {}
    /// The same with this server behind it, which has to outlive the game. The options for the round are not read.
    Game(StandinLink& givenServer, const GameOptions& options) : Game(options, &givenServer) {}

    /// Makes a guest on the server, and leaves their session on the device so that the client resumes it. Call it
    /// before the first frame.
    void createGuest(int colonyId = 1);
    /// Runs until the map is shown and the screens are at rest, as a new guest unless one has been made.
    void playToMap();

    /// Puts the map's camera over a point at once. The terrain is shown below a distance of 45.
    void lookAt(const V3D& target, double distance = 17);
    /// Where on the canvas the map shows a point of the world.
    static Point canvasPoint(const V3D& position);
    /// Brings the entity into view and taps it.
    void tapEntity(int id);

    /// Lets so much time pass in long frames, of which only the last is drawn.
    void skipAhead(std::uint32_t milliseconds, std::uint32_t step = 100);

    /// What the screen shows. Needs `pixels`.
    static platform::Picture picture();

    void frame(std::uint32_t milliseconds = FakeClock::FRAME_MS) override;

private:
    Game(const GameOptions& options, StandinLink* givenServer);
    void showSurroundings();

    bool mPixels;
    bool mDraws = true;
    bool mHasGuest = false;
    std::optional<QuietGuide> mQuietGuide;
};

/// For tests that begin on the map.
class GameTest : public testing::Test, public Game {
protected:
    using Game::Game;
    void SetUp() override { playToMap(); }
};

} // namespace quellan::test
