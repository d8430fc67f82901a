#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string_view>

#include "support/Geometry.h"
#include "system/basic/Singleton.h"
#include "system/gfx/Gpu.h"
#include "system/gfx/RenderObject.h"
#include "system/gfx/RenderStacks.h"

namespace quellan {

namespace platform {
class GpuLayer;
}

class BaseTexture;
class RenderTexture;
class Texture2D;

/// The owner of the GPU context and the root of the render tree. It draws the frames and holds what all passes
/// share: the matrix stacks, the scissor, the render target, the bound textures and the light.
class RenderManager : public RenderObject, public RenderStacks, public Singleton<RenderManager> {
public:
    /// The view has a new size; sent before that frame is cleared.
    static constexpr EventType RESIZE_EVENT = "resizeScreen";
    static constexpr EventType CLEAR_EVENT = "renderManagerClearEvent";
    static constexpr EventType PRESENT_EVENT = "renderManagerPresentEvent";
    /// A new context has replaced a lost one, and every texture has to be made again.
    static constexpr EventType RECREATE_EVENT = "renderManagerContextRecreate";

    using BoundTextures = std::array<Weak<BaseTexture>, platform::SAMPLER_SLOTS>;

    RenderManager();
    ~RenderManager() override;

    /// Asks for the context. In a later frame the callback runs and `Task::FINISHED_EVENT` is sent, unless the
    /// context is refused: then a system message says why, and nothing follows.
    void init(Callback<> callback = {}, std::uint32_t flags = 0);
    /// As given to `init`; they change nothing.
    std::uint32_t flags() const { return mFlags; }
    void startTask() { init(); }
    /// Replaces the GL layer on the stage's window, before `init`.
    void setGpuLayer(std::unique_ptr<platform::GpuLayer> layer);

    void setEnable(bool enable) { mEnable = enable; }
    void onActivate() { mActive = true; }
    void onDeactivate() { mActive = false; }

    /// Until there is a real one, a lost context, on which every call does nothing.
    GpuContext& gpuContext() const { return *mContext; }
    bool isContextValid() const;
    std::string_view profile() const;
    bool isConstrained() const;
    bool supportsVideoTexture() const { return mSupportsVideoTexture; }

    /// One frame, provided that rendering is on, the application active, the stage not empty and the context valid.
    void draw() override;
    /// Draws a node of the tree, so that an error in it is reported and costs nothing else of the picture.
    void drawNode(RenderObject& node);
    /// Clears the current target to the clear colour.
    void clear();
    /// The same to 0xAARRGGBB, and without the event.
    void clearTo(std::uint32_t color);
    void present();
    std::uint32_t frameCount() const { return mFrameCount; }

    /// 0xAARRGGBB.
    std::uint32_t clearColor() const { return mClearColor; }
    void setClearColor(std::uint32_t color) { mClearColor = color; }

    /// The stage, in pixels.
    const Rectangle& view() const { return mView; }
    static double width() { return instance().view().width; }
    static double height() { return instance().view().height; }
    int getScreenWidth() const;
    int getScreenHeight() const;
    double aspectRatio() const;
    double getTextSizeFactor() const;

    V3D& directionalLight() { return mDirectionalLight; }
    BaseTexture* texDefaultEnvMap() const { return mTexDefaultEnvMap; }
    void setTexDefaultEnvMap(BaseTexture* texture);
    /// The scene's target, of the stage's size. Null until the context exists, as is the dummy.
    RenderTexture* renderTarget() const { return mTexColorRenderTarget; }
    /// Stands in for every texture that is not ready.
    Texture2D* dummyTexture() const { return mDummyTexture; }

    /// Binds the texture, or the dummy while it is not ready, and wakes it if it sleeps. Null unbinds. Returns
    /// whether the GPU's binding was set.
    bool setTexture(int slot, BaseTexture* texture);
    void setTextures(BaseTexture* tex0 = nullptr, BaseTexture* tex1 = nullptr, BaseTexture* tex2 = nullptr,
                     BaseTexture* tex3 = nullptr);
    /// The same with the first four of a list.
    void setTextureArray(std::span<BaseTexture* const> textures);
    /// What is bound to each slot.
    const BoundTextures& currentTextures() const { return mCurrentTextures; }

    /// Clips to what the rectangle shares with the scissor in force and the view, but to no less than one pixel.
    void pushScissorRectangle(const Rectangle& rectangle);
    void popScissorRectangle();
    const std::optional<Rectangle>& getScissorRectangle() const { return mScissor.current(); }

    /// Null is the back buffer. Nothing is drawn into a texture that the GPU could not make.
    void setRenderTexture(BaseTexture* texture, bool pushFirst = false);
    void pushRenderTexture();
    void popRenderTexture();

protected:
    void setUp() override;
    void onDispose() override;

private:
    friend class RenderObject;

    void pollLayer();
    void onContextCreated();
    void adoptFirstContext();
    void finishInit();
    void adoptNewContext();
    void takeContext();
    bool canDraw() const;
    void followStageSize();
    void applyScissor();
    void applyRenderTexture();

    std::unique_ptr<platform::GpuLayer> mLayer;
    std::shared_ptr<GpuContext> mContext;
    Callback<> mInitCallback;
    bool mInitPending = false;
    std::uint32_t mFlags = 0;
    bool mEnable = false;
    bool mActive = true;
    bool mSupportsVideoTexture = false;
    std::uint32_t mFrameCount = 0;
    std::uint32_t mClearColor = 0;
    Rectangle mView;
    V3D mDirectionalLight = V3D{1, 1, 0}.normalized();
    /// The own camera that any node handed out last.
    std::shared_ptr<Camera3D> mSharedCamera;

    Ref<Texture2D> mDummyTexture;
    Ref<RenderTexture> mTexColorRenderTarget;
    Ref<BaseTexture> mTexDefaultEnvMap;
    BoundTextures mCurrentTextures;
    SavedValue<std::optional<Rectangle>> mScissor;
    SavedValue<Ref<BaseTexture>> mRenderTexture;
};

} // namespace quellan
