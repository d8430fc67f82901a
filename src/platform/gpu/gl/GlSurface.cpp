#include "platform/gpu/gl/GlSurface.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <fmt/core.h>

#include <utility>

#include "platform/window/Window.h"

namespace quellan::platform {
namespace {

constexpr int HIDDEN_WINDOW_SIDE = 16;

void requestVersion(int major) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, major);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
}

/// Only a robust context is told of a driver reset.
SDL_GLContext tryContext(SDL_Window* window, int major, bool robust) {
    requestVersion(major);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_FLAGS, robust ? SDL_GL_CONTEXT_ROBUST_ACCESS_FLAG : 0);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION,
                        robust ? SDL_GL_CONTEXT_RESET_LOSE_CONTEXT : SDL_GL_CONTEXT_RESET_NO_NOTIFICATION);
    return SDL_GL_CreateContext(window);
}

const char* glText(GLenum name) {
    const auto* text = reinterpret_cast<const char*>(glGetString(name));
    return text != nullptr ? text : "";
}

} // namespace

GlSurface::GlSurface(std::shared_ptr<Window> window)
    : mWindow(std::move(window)), mNativeWindow(mWindow->nativeHandle()) {
    if (mNativeWindow == nullptr) {
        openHiddenWindow();
    }
    createContext();
    if (mContext == nullptr) {
        mWindow->reportNoGpu();
    } else if (isOnScreen()) {
        SDL_GL_SetSwapInterval(1);
    }
}

GlSurface::~GlSurface() {
    if (mContext != nullptr) {
        SDL_GL_DeleteContext(mContext);
    }
    if (mOwnsVideo) {
        SDL_DestroyWindow(mNativeWindow);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
}

void GlSurface::openHiddenWindow() {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // Nobody would read the quit event that SDL makes of a signal.
    mOwnsVideo = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    SDL_ResetHint(SDL_HINT_NO_SIGNAL_HANDLERS);
    if (mOwnsVideo) {
        requestVersion(3);
        mNativeWindow =
            SDL_CreateWindow("", 0, 0, HIDDEN_WINDOW_SIDE, HIDDEN_WINDOW_SIDE, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    }
}

void GlSurface::createContext() {
    if (mNativeWindow == nullptr) {
        mFailure = {.driverInfo = SDL_GetError(), .refusal = GpuRefusal::UNAVAILABLE};
        return;
    }
    mContext = tryContext(mNativeWindow, 3, true);
    if (mContext == nullptr) {
        mContext = tryContext(mNativeWindow, 3, false);
    }
    if (mContext == nullptr) {
        mFailure = {.driverInfo = SDL_GetError(), .refusal = GpuRefusal::UNAVAILABLE};
        if (SDL_GLContext older = tryContext(mNativeWindow, 2, false)) {
            mFailure = {.driverInfo = glText(GL_VERSION), .refusal = GpuRefusal::OLD_DRIVER};
            SDL_GL_DeleteContext(older);
        }
    } else if (hasExtension("GL_EXT_robustness")) {
        mResetStatus = reinterpret_cast<unsigned (*)()>(SDL_GL_GetProcAddress("glGetGraphicsResetStatusEXT"));
    }
}

GpuDescription GlSurface::describe() const {
    if (mContext == nullptr) {
        return mFailure;
    }
    makeCurrent();
    GpuDescription description{.driverInfo = fmt::format("{}, {}", glText(GL_RENDERER), glText(GL_VERSION))};
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &description.maxTextureSize);
    return description;
}

void GlSurface::makeCurrent() const {
    if (SDL_GL_GetCurrentContext() != mContext) {
        SDL_GL_MakeCurrent(mNativeWindow, mContext);
    }
}

bool GlSurface::hasExtension(const char* name) const {
    makeCurrent();
    return SDL_GL_ExtensionSupported(name) == SDL_TRUE;
}

} // namespace quellan::platform
