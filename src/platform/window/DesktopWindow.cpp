/*
 * Wraps an SDL window and turns SDL's events into the window events that the base class takes
 * through `post`. Both `collectEvents` and the background part of `sleep` feed `take`, which sorts
 * out closing, window changes, and input. Showing a frame has two paths: `swapBuffers` presents
 * what the GPU drew, and `finishFrame` steps in when no such swap happened, painting the overlay
 * or black. `mShownRevision` links them: it names what `finishFrame` last handled, and whatever
 * may spoil the screen resets it to force a repaint.
 */
#include "platform/window/DesktopWindow.h"

#include "platform/Picture.h"
#include "platform/device/DesktopFacts.h"
#include "platform/window/InputTranslation.h"

#include <SDL.h>

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <utility>

namespace quellan::platform {
namespace {

using Kind = WindowEvent::Kind;
using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

constexpr int MIN_WIDTH = 480;
constexpr int MIN_HEIGHT = 320;

/// A surface that borrows the pixels; SDL only reads them.
Surface wrapPixels(const Picture& picture) {
    // The rows are taken as tightly packed, and the picture must outlive the surface, which holds
    // no copy. The cast is needed because SDL's parameter is not const.
    return {SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(picture.pixels.data()), picture.width,
                                               picture.height, 32, picture.width * Picture::BYTES_PER_PIXEL,
                                               SDL_PIXELFORMAT_RGBA32),
            &SDL_FreeSurface};
}

// Runs before the video system starts, so that the hints are in place when it reads them. The
// first two stop SDL from deriving mouse events from touches and the reverse, or one press would
// arrive twice.
void setHints() {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    // Without a driver GLX ends the process, where EGL reports a failure.
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
}

// The attributes ask for OpenGL ES 3.0 and must be set before the window is created, since SDL
// picks the window's pixel format from them.
SDL_Window* createWindow(const std::string& title, int width, int height) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_RED_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_GREEN_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_BLUE_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const auto create = [&](Uint32 flags) {
        return SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                flags | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    };
    // Without OpenGL the window is still needed, to say so.
    SDL_Window* window = create(SDL_WINDOW_OPENGL);
    return window ? window : create(0);
}

/// SDL falls back on its offscreen driver, where the game would run unseen.
bool fellBackToNoScreen() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    // Any value of SDL_VIDEODRIVER turns the check off, so these drivers can still be used on
    // request.
    return (driver == "offscreen" || driver == "dummy") && !SDL_getenv("SDL_VIDEODRIVER");
}

/// SDL fetches all that waits at once, and drops text that nobody has asked for. What was typed after a press may be
/// for the field that the press is about to open.
int SDLCALL keepTextAfterPress(void*, SDL_Event* event) {
    // An event watch runs as SDL adds the event to its queue, before `take` sees it. Text that
    // follows the release in the same batch is therefore kept; the next `collectEvents` sets the
    // state anew.
    if (event->type == SDL_MOUSEBUTTONUP || event->type == SDL_FINGERUP) {
        SDL_EventState(SDL_TEXTINPUT, SDL_ENABLE);
    }
    return 0;
}

} // namespace

// The destructor does not run when a constructor throws, so each failure after the start of the
// video system shuts it down here first.
DesktopWindow::DesktopWindow(const std::string& title, int width, int height) {
    setHints();
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        throw std::runtime_error(std::string("cannot reach a display: ") + SDL_GetError());
    }
    if (fellBackToNoScreen()) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("cannot reach a display: start the game from a desktop");
    }
    // The message box must not depend on the GPU, and X11 can show pixels without it.
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "x11") {
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    }
    mWindow = createWindow(title, width, height);
    if (!mWindow) {
        // Copied before the shutdown, which may replace SDL's last error.
        const std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("cannot open a window (is a graphics driver installed?): " + reason);
    }
    SDL_SetWindowMinimumSize(mWindow, MIN_WIDTH, MIN_HEIGHT);
    // SDL may start with text input on; it stays off until `setTextInput` asks for it.
    SDL_StopTextInput();
    SDL_AddEventWatch(&keepTextAfterPress, nullptr);
    // SDL leaves these raw system messages off by default, but `take` needs them to learn the age
    // of input.
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    measure();
    device() = readDesktopFacts(SDL_GetWindowDisplayIndex(mWindow));
}

// The window and the cursors belong to the video system, so it is shut down last.
DesktopWindow::~DesktopWindow() {
    SDL_DelEventWatch(&keepTextAfterPress, nullptr);
    for (const auto& [name, cursor] : mCursors) {
        SDL_FreeCursor(cursor);
    }
    SDL_DestroyWindow(mWindow);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void DesktopWindow::setIcon(const Picture& picture) {
    SDL_SetWindowIcon(mWindow, wrapPixels(picture).get());
}

// In the foreground this is a plain sleep. In the background it waits for events and handles them
// on the way, and it returns early once the window comes back or is asked to close.
void DesktopWindow::sleep(double milliseconds) {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::microseconds(static_cast<long>(milliseconds * 1000));
    // Only the long sleeps of the background are worth cutting short.
    while (mInBackground && !mCloseRequested) {
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
        SDL_Event event;
        // The rest is cut to whole milliseconds, so a background sleep may end up to a millisecond
        // early. Without this check a remainder of 0.4 would poll without waiting.
        if (left <= 0 || !SDL_WaitEventTimeout(&event, static_cast<int>(left))) {
            return;
        }
        take(event);
        if (!mInBackground || mCloseRequested) {
            return;
        }
    }
    std::this_thread::sleep_until(end);
}

void DesktopWindow::collectEvents() {
    // Cleared for each round, so it only tells whether a request came since the last collection
    // began.
    mCloseRequested = false;
    // Goes back to what the current field wants, as the event watch may have switched text on
    // since.
    SDL_EventState(SDL_TEXTINPUT, mTakesText ? SDL_ENABLE : SDL_DISABLE);
    for (SDL_Event event; SDL_PollEvent(&event);) {
        take(event);
    }
}

void DesktopWindow::take(const SDL_Event& event) {
    if (event.type == SDL_QUIT) {
        mCloseRequested = true;
        post({.kind = Kind::Close});
    } else if (event.type == SDL_WINDOWEVENT) {
        takeWindowChange(event);
    } else if (event.type == SDL_SYSWMEVENT) {
        // The age is kept and applied to the inputs that follow until another system message
        // replaces it.
        mInputAge = ageOf(*event.syswm.msg);
    } else if (auto input = translateInput(event, {mWidth, mHeight, mPixelsPerUnit})) {
        // Dates the input back to when it happened: a time of 1000 with an age of 30 becomes 970.
        input->time -= mInputAge;
        post(std::move(*input));
    }
}

void DesktopWindow::takeWindowChange(const SDL_Event& event) {
    switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            // Measures before posting, so that whoever handles the resize finds the new size. Full
            // screen is checked too, because the desktop can change it without `setDisplayState`.
            measure();
            mShownRevision.reset();
            post({.kind = Kind::Resize});
            reportFullScreen();
            break;
        case SDL_WINDOWEVENT_EXPOSED:
            // The window's content may be lost, so the next `finishFrame` has to paint even an
            // unchanged overlay.
            mShownRevision.reset();
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            setInBackground(true);
            break;
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
            setInBackground(false);
            break;
        default:
            break;
    }
}

// Compares pixels with the desktop's units: 1920 pixels over 960 units give 2. A width of zero
// units gives 1, which avoids a division by zero.
void DesktopWindow::measure() {
    int units = 0;
    SDL_GetWindowSize(mWindow, &units, nullptr);
    SDL_GetWindowSizeInPixels(mWindow, &mWidth, &mHeight);
    mPixelsPerUnit = units > 0 ? static_cast<double>(mWidth) / units : 1;
}

void DesktopWindow::setInBackground(bool inBackground) {
    // Posts only on a real change, so a window that is minimized and then hidden reports one
    // deactivation.
    if (std::exchange(mInBackground, inBackground) != inBackground) {
        post({.kind = inBackground ? Kind::Deactivate : Kind::Activate});
    }
}

void DesktopWindow::setDisplayState(DisplayState state) {
    SDL_SetWindowFullscreen(mWindow, state == DisplayState::Normal ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    // Reads the state back from the window, so a switch that SDL refused is not announced. If the
    // size event reports the same state later, nothing is posted twice.
    reportFullScreen();
    // Comes after the report, so the full screen event precedes its acceptance.
    if (mFullScreen && state == DisplayState::FullScreenInteractive) {
        post({.kind = Kind::FullScreenAccepted, .fullScreen = true});
    }
}

void DesktopWindow::reportFullScreen() {
    const bool fullScreen = (SDL_GetWindowFlags(mWindow) & SDL_WINDOW_FULLSCREEN) != 0;
    if (std::exchange(mFullScreen, fullScreen) != fullScreen) {
        post({.kind = Kind::FullScreen, .fullScreen = fullScreen});
    }
}

void DesktopWindow::setKeepAwake(bool keepAwake) {
    if (keepAwake) {
        SDL_DisableScreenSaver();
    } else {
        SDL_EnableScreenSaver();
    }
}

void DesktopWindow::addCursor(const std::string& name, const Picture& picture, int hotX, int hotY) {
    const Surface surface = wrapPixels(picture);
    if (SDL_Cursor* cursor = SDL_CreateColorCursor(surface.get(), hotX, hotY)) {
        // Replaces the cursor of that name and frees the old one. For a new name the map supplies
        // null, which SDL ignores. If creation fails, the old cursor stays.
        SDL_FreeCursor(std::exchange(mCursors[name], cursor));
    }
}

void DesktopWindow::setCursor(const std::string& name) {
    const auto found = mCursors.find(name);
    SDL_SetCursor(found != mCursors.end() ? found->second : SDL_GetDefaultCursor());
}

std::string DesktopWindow::clipboardText() const {
    // SDL allocates this text and it must go back through `SDL_free`.
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void DesktopWindow::setClipboardText(const std::string& text) {
    SDL_SetClipboardText(text.c_str());
}

void DesktopWindow::setTextInput(bool active) {
    // Remembered because `collectEvents` derives the state of text events from it each time.
    mTakesText = active;
    if (active) {
        SDL_StartTextInput();
    } else {
        SDL_StopTextInput();
    }
}

void DesktopWindow::setCaretArea(int x, int y, int height) {
    // SDL wants the area in the desktop's units: at 2 pixels per unit, pixel 300 becomes 150. It
    // uses the place to put an input method's window near the caret.
    const auto units = [this](int pixels) { return static_cast<int>(pixels / mPixelsPerUnit); };
    SDL_Rect caret{units(x), units(y), 1, units(height)};
    SDL_SetTextInputRect(&caret);
}

void DesktopWindow::swapBuffers() {
    SDL_GL_SwapWindow(mWindow);
    // Tells `finishFrame` to leave this frame alone. The reset below records that the overlay is
    // no longer on screen by itself.
    mGpuShowedFrame = true;
    mGpuEverShowedFrame = true;
    mShownRevision.reset();
}

void DesktopWindow::setOverlayPainter(const std::function<void()>& paint) {
    mPaintOverlay = paint;
    mShownRevision.reset();
}

// Only a GPU that has never shown a frame counts as missing; this keeps `showWithoutGpu` away from
// a window that had a working context.
void DesktopWindow::reportNoGpu() {
    mHasNoGpu = !mGpuEverShowedFrame; // Or else the driver is only resetting.
    mShownRevision.reset();
}

// Meant to run once a frame, after any `swapBuffers`: the exchange also clears the flag for the
// next frame. Nothing is painted in the background.
void DesktopWindow::finishFrame() {
    if (std::exchange(mGpuShowedFrame, false) || mInBackground) {
        return;
    }
    const Overlay* current = overlay();
    // A frame that the GPU merely skipped keeps its last picture instead of flashing black.
    if (!current && mGpuEverShowedFrame) {
        return;
    }
    const std::uint64_t revision = current ? current->revision : 0;
    // An unchanged revision needs no second painting, while an empty `mShownRevision` equals no
    // revision and always paints. The revision is stored even when neither branch below applies,
    // which is why `setOverlayPainter` and `reportNoGpu` reset it.
    if (std::exchange(mShownRevision, revision) == revision) {
        return;
    }
    // A painter takes precedence, even after a missing GPU was reported. The swap is SDL's own and
    // not `swapBuffers`, which would count this as a GPU frame and forget the revision.
    if (mPaintOverlay) {
        mPaintOverlay();
        SDL_GL_SwapWindow(mWindow);
    } else if (mHasNoGpu) {
        showWithoutGpu(current);
    }
}

/// On Wayland SDL makes a GL context of its own for this, so it must never run while we have one or may get one.
void DesktopWindow::showWithoutGpu(const Overlay* overlay) {
    // Fetched anew each time, because a resize makes the earlier surface invalid.
    SDL_Surface* screen = SDL_GetWindowSurface(mWindow);
    if (!screen) {
        return;
    }
    SDL_FillRect(screen, nullptr, SDL_MapRGB(screen->format, 0, 0, 0));
    if (overlay) {
        // The surface may be in the desktop's units.
        const auto fit = [&](int pixels) { return pixels * screen->w / mWidth; };
        SDL_Rect place{fit(overlay->x), fit(overlay->y), fit(overlay->width), fit(overlay->height)};
        // Scaled beforehand, as `SDL_BlitSurface` copies pixels without resizing them. The picture
        // has to stay alive for the blit, because the wrapped surface borrows its pixels.
        const Picture picture = scalePicture({overlay->width, overlay->height, overlay->pixels}, place.w, place.h);
        SDL_BlitSurface(wrapPixels(picture).get(), nullptr, screen, &place);
    }
    // Until this call the filling and the blit exist only in memory.
    SDL_UpdateWindowSurface(mWindow);
}

} // namespace quellan::platform
