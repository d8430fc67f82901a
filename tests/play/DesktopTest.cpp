// How the real client starts on the desktops that it may meet, and on those where it cannot play.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "harness/ChildProcess.h"
#include "harness/LoopbackServer.h"
#include "harness/TestGpu.h"
#include "harness/VirtualDisplay.h"
#include "platform/Files.h"
#include "platform/storage/FolderLock.h"
#include "support/Geometry.h"
#include "support/Numbers.h"
#include "support/Text.h"

namespace quellan::test {
namespace {

using namespace std::chrono_literals;

/// An area of the 1280 x 720 screen, and the colour that at least half of it is near.
struct Landmark {
    Rectangle area;
    std::uint32_t rgb;

    // Counts pixels up to, but not including, the right and lower edge. For an area of 20 x 10, at
    // least 100 of the 200 pixels have to match, so text or an icon on top of the colour does no
    // harm.
    bool isIn(const platform::Picture& screen) const {
        int count = 0;
        for (int y = toInt(area.y); y < area.y + area.height; ++y) {
            for (int x = toInt(area.x); x < area.x + area.width; ++x) {
                count += isNear(screen.argbAt(x, y));
            }
        }
        return count >= area.width * area.height / 2;
    }

    // Ignores alpha and allows each channel to be 20 off. For the red of PLAY_BUTTON, 0xDF or 223,
    // that is 203 to 243.
    bool isNear(std::uint32_t argb) const {
        const auto differs = [&](int shift) {
            return std::abs(int(argb >> shift & 0xFF) - int(rgb >> shift & 0xFF)) > 20;
        };
        return !differs(0) && !differs(8) && !differs(16);
    }
};

const Landmark SPLASH_SUN{{877, 503, 20, 10}, 0xFFF6DC};
const Landmark PLAY_BUTTON{{720, 135, 310, 55}, 0xDFC463};
const Landmark MESSAGE_PAPER{{600, 300, 250, 120}, 0xF2EFE8};

struct Desktop {
    const char* name;
    /// 0 for X11.
    int waylandScale;
    std::map<std::string, std::string> variables;
    Landmark expected;
    bool assetsNeverCome = false;
};

ChildProcess::Surroundings surroundings(const TempFolder& home, std::map<std::string, std::string> variables = {}) {
    // insert() leaves keys alone that are there already, so what a caller passes wins over these
    // defaults. HOME points into the temporary folder, which keeps the client's data away from
    // that of whoever runs the tests.
    variables.insert({{"HOME", home.path()},
                      {"XDG_DATA_HOME", ""},
                      {"XDG_RUNTIME_DIR", home.path()},
                      {"DBUS_SESSION_BUS_ADDRESS", "disabled:"},
                      {"SDL_AUDIODRIVER", "dummy"}});
    return {home.path(), variables};
}

/// False when the process ends first, or after minutes.
bool await(ChildProcess& process, const std::function<bool()>& condition) {
    const auto deadline = std::chrono::steady_clock::now() + 180s;
    // The condition is asked only while the process runs. One that is never true therefore turns
    // this into a wait for the process to end by itself, which the launch tests below make use of.
    while (process.running() && std::chrono::steady_clock::now() < deadline) {
        if (condition()) {
            return true;
        }
        std::this_thread::sleep_for(100ms);
    }
    return false;
}

class Desktops : public testing::TestWithParam<Desktop> {};

// The order of the locals matters: they are destroyed in reverse, so the client goes first, then
// the server, the compositor, the display and at last the folder that they all work in.
TEST_P(Desktops, ShowTheClientsPicture) {
    const Desktop& desktop = GetParam();
    const TempFolder home;
    const VirtualDisplay display;
    auto variables = desktop.variables;

    // The compositor runs on the X server, since SDL crashes under one that has no input devices at all.
    std::optional<ChildProcess> compositor;
    // A scale of 0 counts as false, so the X11 desktops skip the compositor and the client opens
    // its window on the virtual display directly. Otherwise the size is divided by the scale, 640
    // x 360 at 2, so that the output still covers the 1280 x 720 that the landmarks are measured
    // on.
    if (const int scale = desktop.waylandScale) {
        compositor.emplace(
            std::vector<std::string>{"weston", "--backend=x11-backend.so", "--shell=kiosk-shell.so", "--use-pixman",
                                     "--no-config", "--socket=wayland", fmt::format("--scale={}", scale),
                                     fmt::format("--width={}", 1280 / scale), fmt::format("--height={}", 720 / scale)},
            surroundings(home));
        // The compositor creates its socket in XDG_RUNTIME_DIR, which is the home folder here. A
        // client started before the socket exists would find nothing to connect to.
        ASSERT_TRUE(await(*compositor, [&] { return std::filesystem::exists(home.path() + "/wayland"); }))
            << compositor->output();
        // The empty DISPLAY keeps the client from reaching the X server past the compositor.
        variables.insert({{"SDL_VIDEODRIVER", "wayland"}, {"WAYLAND_DISPLAY", "wayland"}, {"DISPLAY", ""}});
        variables["ASAN_OPTIONS"] = "detect_leaks=0"; // SDL and libdecor leave a few bytes behind there.
    }

    // Accepts connections and never answers, so a client that is sent here for its assets stays on
    // the splash screen long enough to be seen.
    const LoopbackServer silent([](Connection& connection) { connection.waitForClose(); });
    std::vector<std::string> command{platform::executableFolder() + "/quellan", "--lang=en-US"};
    if (desktop.assetsNeverCome) {
        command.push_back("--root=" + silent.url() + "/");
    }
    ChildProcess client(command, surroundings(home, variables));

    // The picture is that of the X screen in both cases, since the compositor's window lies on it
    // too.
    const bool seen = await(client, [&] { return desktop.expected.isIn(display.picture()); });
    const std::string picture = savePicture(display.picture(), fmt::format("desktop-{}", desktop.name));
    EXPECT_TRUE(seen) << picture << "\n" << client.output();
    // A client that shows a message about its driver must end with 0 as well when it is stopped,
    // unlike the refusals below, which end with EXIT_FAILURE.
    EXPECT_EQ(client.stop(), 0) << client.output();
}

// Each row copies its landmark, so the landmarks stay defined above: variables of one file that
// need code to run are initialised in the order of their definition.
const Desktop DESKTOPS[] = {
    {"Wayland", 1, {}, PLAY_BUTTON},
    {"WaylandSplash", 2, {}, SPLASH_SUN, true},
    {"WaylandOldDriver", 2, {{"MESA_GLES_VERSION_OVERRIDE", "2.0"}}, MESSAGE_PAPER},
    {"X11Splash", 0, {}, SPLASH_SUN, true},
    {"X11NoDriver", 0, {{"LIBGL_DRIVERS_PATH", "/nonexistent"}}, MESSAGE_PAPER},
};

// The name becomes part of the test's name, for which GoogleTest wants letters and digits only,
// and no duplicates.
INSTANTIATE_TEST_SUITE_P(Real, Desktops, testing::ValuesIn(DESKTOPS), [](const auto& info) { return info.param.name; });

TEST(RealLaunch, ASecondClientShowsWhyItEndsAndLeavesTheFolderAlone) {
    const TempFolder home;
    const VirtualDisplay display;
    const std::string folder = home.path() + "/.local/share/quellan";
    // Stands in for a running client: it has to take the lock before the real one starts, and
    // holds it to the end of the test.
    const platform::FolderLock firstClient(folder);
    ChildProcess client({platform::executableFolder() + "/quellan", "--lang=de-DE"}, surroundings(home));

    EXPECT_TRUE(await(client, [&] { return MESSAGE_PAPER.isIn(display.picture()); })) << client.output();
    savePicture(display.picture(), "desktop-second-client");
    // The middle of the 1280 x 720 screen, which lies on the message. The click has to close it,
    // after which the client must end without being stopped.
    EXPECT_TRUE(display.xdotool("mousemove 640 360 click 1"));
    await(client, [] { return false; });
    EXPECT_EQ(client.stop(), EXIT_FAILURE);
    EXPECT_TRUE(std::filesystem::is_empty(folder));
}

TEST(RealLaunch, EndsOnADeploymentFileThatItCannotUse) {
    // A null text stands for a file that is not there. The others are broken JSON, and values
    // whose type is wrong at the top, inside an array and two levels deep.
    const std::pair<const char*, const char*> cases[] = {
        {nullptr, "cannot be read"},
        {R"({"masterUrl": )", "not a JSON object"},
        {R"({"masterUrl": ["https://m.example"]})", R"("masterUrl" has the wrong type)"},
        {R"({"modPlayerIds": [1, "two"]})", R"("modPlayerIds" has the wrong type)"},
        {R"({"links": {"SID_AGB_URL": {"en-US": 1}}})", R"("links" has the wrong type)"},
    };
    for (const auto& [text, error] : cases) {
        const TempFolder home;
        ASSERT_TRUE(!text || platform::writeFile(home.path() + "/mine.json", text));
        ChildProcess client({platform::executableFolder() + "/quellan", "--deployment=mine.json"},
                            surroundings(home, {{"SDL_VIDEODRIVER", "offscreen"}}));
        await(client, [] { return false; });
        EXPECT_EQ(client.stop(), EXIT_FAILURE) << error;
        // The output has to name both the file and the reason, so that a player who edited it
        // knows where to look.
        EXPECT_TRUE(contains(client.output(), "mine.json") && contains(client.output(), error)) << client.output();
    }
}

} // namespace
} // namespace quellan::test
