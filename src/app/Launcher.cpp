/*
 * Carries out what the command line asks for and turns the outcome into an exit status. Help,
 * version and usage errors are answered in the terminal without a window. Otherwise `play` locks
 * the user's data folder, opens the window and runs the client, and an exception that leaves it is
 * printed and ends in failure.
 */
#include "app/Launcher.h"

#include <fmt/core.h>

#include <csignal>
#include <cstdlib>
#include <exception>
#include <memory>

#include "app/Main.h"
#include "platform/Files.h"
#include "platform/audio/Mixer.h"
#include "platform/storage/FolderLock.h"
#include "platform/window/DesktopWindow.h"
#include "system/app/BaseApp.h"
#include "system/browsergame/Storage.h"
#include "system/debug/Console.h"
#include "system/load/EmbeddedAsset.h"
#include "system/sound/SoundManager.h"

namespace quellan {
namespace {

constexpr int WINDOW_WIDTH = 1280;
constexpr int WINDOW_HEIGHT = 720;
// Differs from EXIT_FAILURE, so that a script can tell a wrong command line from a failed run.
constexpr int EXIT_USAGE = 2;

int play(const LaunchParameters& parameters) {
    // A server that hangs up must not end the process.
    std::signal(SIGPIPE, SIG_IGN);

    // Two clients would overwrite each other's record, and with it a guest's only way back.
    const platform::FolderLock lock(platform::userDataFolder());
    // Only reports to the terminal. The window still opens, so that the player sees the message as
    // well.
    if (lock.heldElsewhere()) {
        fmt::print(stderr, "quellan: the game is already running\n");
    }

    const auto window = std::make_shared<platform::DesktopWindow>(BaseApp::name(), WINDOW_WIDTH, WINDOW_HEIGHT);
    window->setIcon(EmbeddedAsset::picture(EmbeddedAsset::WINDOW_ICON));

    // Declared after the lock and so destroyed before it: the client's objects shut down while the
    // folder is still locked.
    Main client(window);
    // This branch returns before storage is given the folder, which leaves the running client's
    // record alone.
    if (lock.heldElsewhere()) {
        client.yieldToRunningClient(parameters);
        client.run();
        return EXIT_FAILURE;
    }
    // Has to precede `start`, whose launch sequence may already read what is stored.
    Storage::instance().useFolder(platform::userDataFolder());
    // A missing sound device is logged and the game goes on without it.
    if (!SoundManager::instance().mixer().openDevice()) {
        Console::log("There is no sound device");
    }
    client.start(parameters);
    client.run();
    return EXIT_SUCCESS;
}

} // namespace

int launch(std::span<const std::string_view> arguments) {
    const CommandLine line = CommandLine::parse(arguments);
    switch (line.action) {
        case CommandLine::Action::ShowHelp:
            fmt::print("{}", CommandLine::help());
            return EXIT_SUCCESS;
        case CommandLine::Action::ShowVersion:
            fmt::print("{} {}\n", BaseApp::name(), BaseApp::version());
            return EXIT_SUCCESS;
        case CommandLine::Action::ShowError:
            fmt::print(stderr, "quellan: {}; see quellan --help\n", line.error);
            return EXIT_USAGE;
        case CommandLine::Action::Play:
            break;
    }
    try {
        return play(line.parameters);
    } catch (const std::exception& error) {
        fmt::print(stderr, "quellan: {}\n", error.what());
        return EXIT_FAILURE;
    }
}

} // namespace quellan
