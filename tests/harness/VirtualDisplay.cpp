#include "harness/VirtualDisplay.h"

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

namespace quellan::test {

VirtualDisplay::VirtualDisplay() {
    int channel[2];
    if (pipe(channel) != 0) {
        throw std::runtime_error("Cannot make a pipe");
    }
    const std::string writeEnd = std::to_string(channel[1]);
    mServer = fork();
    if (mServer == 0) {
        prctl(PR_SET_PDEATHSIG, SIGTERM);
        execlp("Xvfb", "Xvfb", "-displayfd", writeEnd.c_str(), "-screen", "0", "1280x720x24", "-nolisten", "tcp",
               "-noreset", nullptr);
        _exit(EXIT_FAILURE);
    }
    close(channel[1]);

    // The server picks a free display, and writes its number when it is ready.
    std::string display = ":";
    for (char digit = 0; read(channel[0], &digit, 1) == 1 && digit != '\n';) {
        display += digit;
    }
    close(channel[0]);
    if (display == ":") {
        throw std::runtime_error("Xvfb did not start");
    }
    for (const auto& [name, value] : {std::pair{"DISPLAY", display.c_str()}, {"SDL_VIDEODRIVER", "x11"}}) {
        const char* old = std::getenv(name);
        mSavedVariables.emplace_back(name, old ? std::optional<std::string>(old) : std::nullopt);
        setenv(name, value, 1);
    }
}

VirtualDisplay::~VirtualDisplay() {
    for (const auto& [name, value] : mSavedVariables) {
        value ? setenv(name, value->c_str(), 1) : unsetenv(name);
    }
    kill(mServer, SIGTERM);
    waitpid(mServer, nullptr, 0);
}

bool VirtualDisplay::xdotool(std::string_view arguments) const {
    return std::system(fmt::format("xdotool {}", arguments).c_str()) == 0;
}

} // namespace quellan::test
