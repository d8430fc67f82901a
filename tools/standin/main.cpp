/*
 * Runs the server as a command-line program, from loading the map and the saved round to the last
 * save on a stop signal. Three listeners answer requests on their own threads, while the main
 * thread advances the game and saves it at intervals. One mutex guards the server between them
 * all. Errors during the start travel up to `main`, which prints them and returns a failure.
 */
#include <fmt/core.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>
#include <vector>

#include "standin/CommandLine.h"
#include "standin/net/Listener.h"
#include "standin/state/StateFile.h"
#include "support/Log.h"

namespace quellan::standin {
namespace {

constexpr timespec BEAT{0, 50'000'000};
constexpr double SECONDS_BETWEEN_SAVES = 10;

double clockSeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void print(std::string_view text) {
    fmt::print("{}\n", text);
    // Output to a pipe or a file is buffered in blocks, so without the flush a reader would not
    // see the line with the addresses in time.
    std::fflush(stdout);
}

/// Blocks the signals that end the program, in this thread and all that it starts, so that it can wait for them.
sigset_t holdStopSignals() {
    // Writing to a connection that the other side has closed would otherwise end the process.
    std::signal(SIGPIPE, SIG_IGN);
    sigset_t signals;
    sigemptyset(&signals);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) {
        sigaddset(&signals, signal);
    }
    // New threads inherit this mask, so it must be set before the listeners start theirs. A thread
    // without it could take the signal and end the program before the last save.
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    return signals;
}

Map loadMap(const CommandLine& line) {
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
    // Without a given directory, the assets are sought beside the program's own directory:
    // /opt/x/bin/tool leads to /opt/x/assets.
    return Map::load(line.assets.empty() ? program.parent_path().parent_path() / "assets" : line.assets);
}

/// A round of another map cannot go on; its file is set aside. After one that has ended, the next begins.
std::optional<State> loadRound(const std::filesystem::path& file, const Map& map) {
    std::optional<State> saved = file.empty() ? std::nullopt : readStateFile(file);
    // This is asked before the fingerprints are compared, so an ended round is passed on even when
    // the map has changed, and its file is not set aside.
    if (saved && saved->stage == Stage::Ended) {
        print("The round has ended, so the next begins.");
    } else if (saved && saved->mapFingerprint != map.fingerprint()) {
        // The precision keeps the first eight characters of the old fingerprint, which are
        // appended to the file's name.
        const std::string aside = fmt::format("{}.{:.8}", file.string(), saved->mapFingerprint);
        std::filesystem::rename(file, aside);
        print(fmt::format("The map has changed, so a new round begins. The old one is kept in {}.", aside));
        saved.reset();
    }
    return saved;
}

void save(const State& state, const std::filesystem::path& file) {
    // An empty path means that the game is not kept, and saving then counts as a success.
    if (!file.empty()) {
        writeStateFile(file, stateToText(state));
    }
}

/// A full disk does not end the game: a later save may succeed. False when this one has failed.
bool trySave(const State& state, const std::filesystem::path& file) {
    try {
        save(state, file);
        return true;
    } catch (const std::system_error& error) {
        print(error.what());
        return false;
    }
}

// Copies the state under the lock, so that turning it into text and writing it to disk can happen
// without holding up requests.
State snapshot(Server& server, std::mutex& mutex) {
    const std::lock_guard lock(mutex);
    return server.realm();
}

[[noreturn]] void serve(const CommandLine& line) {
    const sigset_t stopSignals = holdStopSignals();
    const LogSink log([](const LogLine& entry) { print(entry.text); }, false);
    const Map map = loadMap(line);
    Server server(map, clockSeconds, line.options, loadRound(line.stateFile, map));
    std::mutex mutex;

    const Listener game(server, mutex, Service::Game, line.gamePort);
    std::unique_lock lock(mutex);
    // The game listener is already running, hence the lock. The other two start only after this,
    // so the address is set before they can answer.
    server.realm().options.gameUrl = game.url();
    lock.unlock();
    const Listener account(server, mutex, Service::Account, line.accountPort);
    const Listener master(server, mutex, Service::Master, line.masterPort);
    // Unlike the later saves, this one may throw, so a state file that cannot be written ends the
    // program at the start rather than after hours of play.
    save(snapshot(server, mutex), line.stateFile);
    print(fmt::format("listening: master {} account {} game {}", master.url(), account.url(), game.url()));

    // The wait doubles as the timer: it returns a negative number when a beat passes without a
    // signal, and the signal's number, which ends the loop, when one arrives.
    for (double savedAt = clockSeconds(); sigtimedwait(&stopSignals, nullptr, &BEAT) < 0;) {
        {
            const std::lock_guard beat(mutex);
            server.catchUp();
        }
        if (clockSeconds() - savedAt > SECONDS_BETWEEN_SAVES) {
            trySave(snapshot(server, mutex), line.stateFile);
            // Set after a failed save too, so the next attempt comes a full interval later and not
            // at every beat.
            savedAt = clockSeconds();
        }
    }

    // The listeners take seconds to wind down, in which they would answer requests that are never saved.
    lock.lock();
    // The lock stays held, so no request can change the state after this save. `_Exit` runs no
    // destructors, and thus does not wait for the listeners' threads, which may be blocked on that
    // lock.
    std::_Exit(trySave(server.realm(), line.stateFile) ? EXIT_SUCCESS : EXIT_FAILURE);
}

} // namespace
} // namespace quellan::standin

int main(int count, char** arguments) {
    using quellan::standin::CommandLine;
    try {
        const CommandLine line = CommandLine::parse(std::vector<std::string_view>(arguments + 1, arguments + count));
        if (line.wantsHelp) {
            fmt::print("{}", CommandLine::help());
            return EXIT_SUCCESS;
        }
        quellan::standin::serve(line);
    } catch (const std::exception& error) {
        fmt::print(stderr, "quellan-standin: {}\n", error.what());
        return EXIT_FAILURE;
    }
}
