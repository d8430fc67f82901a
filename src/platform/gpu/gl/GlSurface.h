#pragma once

#include <memory>

#include "platform/gpu/GpuContext.h"

struct SDL_Window;

namespace quellan::platform {

class Window;

/// A GL context on the client's window or, where there is no screen, on a hidden window of its own.
class GlSurface {
public:
    explicit GlSurface(std::shared_ptr<Window> window);
    GlSurface(const GlSurface&) = delete;
    GlSurface& operator=(const GlSurface&) = delete;
    ~GlSurface();

    /// Says why, if there is no context. The other operations need one.
    GpuDescription describe() const;

    /// Costs next to nothing when it is current already.
    void makeCurrent() const;
    bool hasExtension(const char* name) const;
    /// Whether the driver has thrown the context away.
    bool wasReset() const { return mResetStatus != nullptr && mResetStatus() != 0; }

    Window& window() const { return *mWindow; }
    bool isOnScreen() const { return !mOwnsVideo; }

private:
    void openHiddenWindow();
    void createContext();

    std::shared_ptr<Window> mWindow;
    SDL_Window* mNativeWindow = nullptr;
    bool mOwnsVideo = false;
    void* mContext = nullptr;
    unsigned (*mResetStatus)() = nullptr;
    GpuDescription mFailure;
};

} // namespace quellan::platform
