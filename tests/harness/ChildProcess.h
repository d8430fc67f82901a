#pragma once

#include <sys/types.h>

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "harness/TempFolder.h"

namespace quellan::test {

/// Another program, running beside the test. It is killed when this object goes, or the test's process does.
class ChildProcess {
public:
    struct Surroundings {
        /// The working folder; empty for the test's own.
        std::string folder{};
        /// Changes to the test's environment. An empty value removes the variable.
        std::map<std::string, std::string> variables{};
    };

    /// The program, as a path or a name, and its arguments.
    explicit ChildProcess(const std::vector<std::string>& command) : ChildProcess(command, {}) {}
    ChildProcess(const std::vector<std::string>& command, const Surroundings& surroundings);
    ChildProcess(const ChildProcess&) = delete;
    ChildProcess& operator=(const ChildProcess&) = delete;
    ~ChildProcess();

    /// All that it has printed so far, errors included.
    std::string output() const;
    /// Waits until it has printed a line or has ended.
    std::string firstLine();

    bool running();
    /// Waits for its end and gives the exit code: as in a shell, 128 and the number of a signal that ended it.
    int wait();
    /// Asks it to end, and waits.
    int stop();

private:
    void reap(int options);

    TempFolder mScratch;
    pid_t mProcess = 0;
    std::optional<int> mExitCode;
};

} // namespace quellan::test
