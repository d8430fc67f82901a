/*
 * Runs an Xvfb server as a child process and points this process's environment at it. The
 * constructor learns the display number through a pipe and then sets the variables, so it has to
 * run before anything opens a window. The other methods find the server through DISPLAY, by a
 * fresh Xlib connection or by `xdotool`. The destructor puts the variables back and stops the
 * server.
 */
#include "harness/VirtualDisplay.h"

#include <X11/Xlib.h>
#include <X11/Xutil.h>
#include <fmt/core.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <memory>
#include <span>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace quellan::test {
namespace {

std::unique_ptr<Display, decltype(&XCloseDisplay)> connect() {
    Display* display = XOpenDisplay(nullptr);
    if (!display) {
        throw std::runtime_error("Cannot reach Xvfb");
    }
    return {display, &XCloseDisplay};
}

} // namespace

VirtualDisplay::VirtualDisplay() {
    int channel[2];
    if (pipe(channel) != 0) {
        throw std::runtime_error("Cannot make a pipe");
    }
    // Built before the fork, so that the child allocates nothing between `fork` and `execlp`.
    const std::string writeEnd = std::to_string(channel[1]);
    mServer = fork();
    if (mServer == 0) {
        // Outlasts the exec, so the server is told to stop even if the test process dies without
        // running the destructor.
        prctl(PR_SET_PDEATHSIG, SIGTERM);
        execlp("Xvfb", "Xvfb", "-displayfd", writeEnd.c_str(), "-screen", "0", "1280x720x24", "-nolisten", "tcp",
               "-noreset", nullptr);
        // Reached only when `execlp` fails. Unlike `exit`, it runs no handlers and flushes no
        // buffers copied from the parent.
        _exit(EXIT_FAILURE);
    }
    // While the parent kept its write end open, the read below would never see the end of the file
    // if the server died.
    close(channel[1]);

    // The server picks a free display, and writes its number when it is ready.
    std::string display = ":";
    // Reading "99" and a newline gives ":99". If the pipe closes without a digit, the bare ":"
    // remains and counts as a failed start.
    for (char digit = 0; read(channel[0], &digit, 1) == 1 && digit != '\n';) {
        display += digit;
    }
    close(channel[0]);
    if (display == ":") {
        throw std::runtime_error("Xvfb did not start");
    }
    for (const auto& [name, value] : {std::pair{"DISPLAY", display.c_str()}, {"SDL_VIDEODRIVER", "x11"}}) {
        const char* old = std::getenv(name);
        // Copied, since `setenv` may invalidate the old pointer. An empty optional marks a
        // variable that was not set, which the destructor unsets again.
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

void VirtualDisplay::closeWindows() const {
    const auto display = connect();
    Window root = 0;
    Window parent = 0;
    Window* windows = nullptr;
    unsigned count = 0;
    XQueryTree(display.get(), XDefaultRootWindow(display.get()), &root, &parent, &windows, &count);
    for (const Window window : std::span(windows, count)) {
        XEvent request{.xclient = {.type = ClientMessage,
                                   .window = window,
                                   .message_type = XInternAtom(display.get(), "WM_PROTOCOLS", False),
                                   .format = 32}};
        request.xclient.data.l[0] = static_cast<long>(XInternAtom(display.get(), "WM_DELETE_WINDOW", False));
        // This only queues the event; closing the connection at the end of the method sends it
        // out.
        XSendEvent(display.get(), window, False, NoEventMask, &request);
    }
    XFree(windows);
}

platform::Picture VirtualDisplay::picture() const {
    const auto display = connect();
    platform::Picture screen =
        platform::Picture::filled(XDisplayWidth(display.get(), 0), XDisplayHeight(display.get(), 0));
    XImage* image = XGetImage(display.get(), XDefaultRootWindow(display.get()), 0, 0, screen.width, screen.height,
                              AllPlanes, ZPixmap);
    for (int y = 0; y < screen.height; ++y) {
        for (int x = 0; x < screen.width; ++x) {
            // At depth 24 the pixel carries no alpha, so it is made opaque: 0x336699 becomes
            // 0xFF336699.
            screen.setArgb(x, y, 0xFF000000 | XGetPixel(image, x, y));
        }
    }
    XDestroyImage(image);
    return screen;
}

} // namespace quellan::test
