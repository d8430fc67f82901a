/*
 * Starts a program with fork and exec, sends its output to a file in a scratch folder and collects
 * its exit code. Questions about its state go through reap(), which stores the code in mExitCode
 * once. From then on the process id is no longer used, as the system may give it to another
 * process.
 */
#include "harness/ChildProcess.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstring>
#include <stdexcept>
#include <thread>

#include "platform/Files.h"

namespace quellan::test {
namespace {

constexpr int ENDED_BY_SIGNAL = 128;
constexpr int NOT_STARTED = 127;
constexpr const char* OUTPUT_FILE = "/output";

std::vector<std::string> environmentWith(const std::map<std::string, std::string>& changes) {
    std::vector<std::string> entries;
    for (char** entry = environ; *entry; ++entry) {
        // The name ends at the first "=", so "PATH=/bin" gives "PATH".
        if (!changes.contains(std::string(*entry, std::strcspn(*entry, "=")))) {
            entries.emplace_back(*entry);
        }
    }
    for (const auto& [name, value] : changes) {
        if (!value.empty()) {
            entries.emplace_back(name).append("=").append(value);
        }
    }
    return entries;
}

// The pointers lead into `texts`, which must outlive them unchanged. exec needs the null at the
// end.
std::vector<char*> pointersTo(const std::vector<std::string>& texts) {
    std::vector<char*> pointers;
    pointers.reserve(texts.size() + 1);
    for (const std::string& text : texts) {
        pointers.push_back(const_cast<char*>(text.c_str()));
    }
    pointers.push_back(nullptr);
    return pointers;
}

} // namespace

ChildProcess::ChildProcess(const std::vector<std::string>& command, const Surroundings& surroundings) {
    // The test may have threads, so the child must not allocate.
    const std::vector<std::string> environment = environmentWith(surroundings.variables);
    const std::vector<char*> variables = pointersTo(environment);
    const std::vector<char*> arguments = pointersTo(command);
    // O_CLOEXEC closes this descriptor in the new program, but not the copies made by dup2. Those
    // share one position in the file, so output and errors don't overwrite each other.
    const int output = open((mScratch.path() + OUTPUT_FILE).c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
    mProcess = fork();
    if (mProcess == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        dup2(output, STDOUT_FILENO);
        dup2(output, STDERR_FILENO);
        if (surroundings.folder.empty() || chdir(surroundings.folder.c_str()) == 0) {
            execvpe(arguments.front(), arguments.data(), variables.data());
        }
        // This is reached only when chdir or exec failed. _exit skips the exit handlers and the
        // buffered output copied from the test.
        _exit(NOT_STARTED);
    }
    close(output);
    if (mProcess < 0) {
        throw std::runtime_error("Cannot start " + command.front());
    }
}

ChildProcess::~ChildProcess() {
    if (running()) {
        kill(mProcess, SIGKILL);
        reap(0);
    }
}

std::string ChildProcess::output() const {
    return platform::readTextFile(mScratch.path() + OUTPUT_FILE).value_or("");
}

std::string ChildProcess::firstLine() {
    while (running() && output().find('\n') == std::string::npos) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    // The file is read again, since more may have been printed between the last look and the end.
    const std::string printed = output();
    return printed.substr(0, printed.find('\n'));
}

bool ChildProcess::running() {
    reap(WNOHANG);
    return !mExitCode;
}

int ChildProcess::wait() {
    reap(0);
    return mExitCode.value();
}

int ChildProcess::stop() {
    if (running()) {
        kill(mProcess, SIGTERM);
    }
    return wait();
}

void ChildProcess::reap(int options) {
    // With WNOHANG, waitpid gives 0 while the child runs, and mExitCode stays empty. An end by
    // SIGKILL, which is 9, becomes 137.
    if (int status = 0; !mExitCode && waitpid(mProcess, &status, options) == mProcess) {
        mExitCode = WIFEXITED(status) ? WEXITSTATUS(status) : ENDED_BY_SIGNAL + WTERMSIG(status);
    }
}

} // namespace quellan::test
