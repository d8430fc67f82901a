// The installed client and the stand-in as processes of their own, played from outside with real mouse and key events.
//
// All that can be known of that client is what its window shows and what the server keeps. So the moves are rehearsed
// on a client within this process first, which tells where to click, and what the window has to show by then.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "Newcomer.h"
#include "Sight.h"
#include "harness/LayoutCheck.h"
#include "harness/StandinProcess.h"
#include "harness/TestGpu.h"
#include "harness/VirtualDisplay.h"
#include "platform/window/Keys.h"
#include "screens/Root.h"
#include "screens/info/Welcome.h"
#include "standin/state/State.h"
#include "standin/state/StateFile.h"
#include "system/UI/XUIManager.h"

namespace quellan::test {
namespace {

using namespace std::chrono_literals;

constexpr int SPEED = 10;

struct Move {
    /// The landmark's, for messages.
    std::string name;
    Sight cue;
    /// Arguments for xdotool.
    std::string input;
};

struct Script {
    std::vector<Move> firstStart;
    std::optional<Sight> welcomeBack;
};

class Rehearsal : private Newcomer {
public:
    Rehearsal() : Newcomer({.pixels = true, .round = {.neighbours = 0, .speed = SPEED}}) {}

    Script play() {
        typeAName();
        playFirstMinutes();

        mLastSeen = picture();
        VeskScreen::closeScreens();
        Root::addScreen(make<Welcome>());
        mScript.welcomeBack = learn(waitForElement("uiListLinks"));
        return mScript;
    }

private:
    void typeAName() {
        XDisplayObject& field = waitForElement("uiName");
        tapUpon(element("uiBtOk"), touchPoint(field));
        type(field, "Augusta");
        key(platform::keys::TAB);
        mScript.firstStart.back().input += " key ctrl+a A u g u s t a Tab";
        mNextLandmark = &field;
    }

    void tapUpon(XDisplayObject& usual, Point point) override {
        XDisplayObject& landmark = mNextLandmark ? *std::exchange(mNextLandmark, nullptr) : usual;
        const Point pixel = point * XUIManager::instance().scale();
        mScript.firstStart.push_back(
            {pathOf(landmark), learn(landmark), fmt::format("mousemove {:.0f} {:.0f} click 1", pixel.x, pixel.y)});
        Newcomer::tapUpon(landmark, point);
    }

    Sight learn(XDisplayObject& landmark) {
        std::vector<platform::Picture> pictures;
        for (const std::uint32_t pause : {170, 430, 710}) {
            frame(pause);
            pictures.push_back(picture());
        }
        const Rectangle area = XUIManager::instance().scaleRectangleToScreen(drawnBox(landmark));
        savePng(fmt::format("rehearsal-{:02}", mScript.firstStart.size()));
        return {area, std::exchange(mLastSeen, pictures.back()), pictures};
    }

    Script mScript;
    platform::Picture mLastSeen;
    /// Takes the place of the next move's own, where that shows nothing of the last move's effect.
    XDisplayObject* mNextLandmark = nullptr;
};

class RealPrograms : public testing::Test {
protected:
    /// Only a failing test waits so long.
    static constexpr auto PATIENCE = 180s;
    /// The client ignores input at times, as during a fade. A player who sees so many frames go by tries again.
    static constexpr int FRAMES_UNTIL_RETRY = 30;

    void SetUp() override {
        ChildProcess install({"cmake", "--install", platform::executableFolder() + "/..", "--prefix", prefix.path()});
        ASSERT_EQ(install.wait(), 0) << install.output();
        ASSERT_TRUE(server.greeting.starts_with("listening")) << server.greeting;
        const Value addresses{
            {"masterUrl", server.masterUrl()}, {"accountUrl", server.accountUrl()}, {"gameUrl", server.gameUrl()}};
        ASSERT_TRUE(platform::writeFile(elsewhere.path() + "/deployment.json", addresses.toJson()));
    }

    void startClient() {
        // Neither the keyring nor the loudspeakers of whoever runs the tests are to be used.
        client.emplace(
            std::vector<std::string>{prefix.path() + "/bin/quellan", "--deployment=deployment.json", "--lang=en-US"},
            ChildProcess::Surroundings{elsewhere.path(),
                                       {{"HOME", home.path()},
                                        {"XDG_DATA_HOME", ""},
                                        {"DBUS_SESSION_BUS_ADDRESS", "disabled:"},
                                        {"SDL_AUDIODRIVER", "dummy"}}});
    }

    void closeWindow() {
        display.closeWindows();
        waitFor([&] { return !client->running(); }, "the client to end");
        EXPECT_EQ(client->wait(), 0) << client->output();
        EXPECT_FALSE(contains("\n" + client->output(), "\nwarning:")) << client->output();
    }

    void waitFor(const std::function<bool()>& condition, const std::string& what) {
        const auto deadline = std::chrono::steady_clock::now() + PATIENCE;
        for (bool hopeless = false; !condition(); std::this_thread::sleep_for(50ms)) {
            if (hopeless) {
                throw std::runtime_error(fmt::format("Waited in vain for {}; see {}. The client printed:\n{}", what,
                                                     savePicture(display.picture(), "real-failure"), client->output()));
            }
            hopeless = !client->running() || std::chrono::steady_clock::now() > deadline;
        }
    }

    /// Waits for the move's cue, and makes the move until it has the effect.
    void perform(const Move& move, const std::function<bool(const platform::Picture&)>& hasEffect) {
        waitFor([&] { return move.cue.isIn(display.picture()); }, move.name);
        platform::Picture screen;
        int framesWithCue = FRAMES_UNTIL_RETRY;
        const auto attempt = [&] {
            const platform::Picture earlier = std::exchange(screen, display.picture());
            // The cue must have stayed all the time: the next dialog may have a like button in the same place.
            framesWithCue = move.cue.isIn(screen) ? framesWithCue + (screen.pixels != earlier.pixels) : 0;
            if (hasEffect(screen)) {
                return true;
            }
            if (framesWithCue >= FRAMES_UNTIL_RETRY) {
                EXPECT_TRUE(display.xdotool("search --name Quellan windowfocus --sync " + move.input));
                framesWithCue = 0;
            }
            return false;
        };
        waitFor(attempt, "the effect of the move at " + move.name);
    }

    /// As the stand-in last saved it.
    standin::State state() const { return standin::readStateFile(stateFile).value(); }
    bool hasDelivered() const {
        return std::ranges::any_of(state().transporters,
                                   [](const auto& entry) { return entry.second.routeRevenue > 0; });
    }

    const Script script = Rehearsal().play();
    const TempFolder prefix, home, elsewhere;
    const std::string stateFile = elsewhere.path() + "/state.json";
    VirtualDisplay display;
    StandinProcess server{{"--neighbours=0", fmt::format("--speed={}", SPEED), "--state=" + stateFile}};
    std::optional<ChildProcess> client;
};

TEST_F(RealPrograms, ANewPlayerDeliversClosesTheWindowAndComesBack) {
    startClient();
    const std::vector<Move>& moves = script.firstStart;
    for (std::size_t next = 1; next < moves.size(); ++next) {
        perform(moves[next - 1], [&](const platform::Picture& screen) { return moves[next].cue.isIn(screen); });
    }
    perform(moves.back(), [&](const platform::Picture&) { return hasDelivered(); });
    savePicture(display.picture(), "real-first-delivery");
    closeWindow();

    startClient();
    waitFor([&] { return script.welcomeBack->isIn(display.picture()); }, "the greeting of a returning player");
    savePicture(display.picture(), "real-second-start");
    closeWindow();

    EXPECT_EQ(server.stop(), 0) << server.output();
    EXPECT_EQ(state().players.size(), 1) << "the second start must not make another player";
}

} // namespace
} // namespace quellan::test
