#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "support/Bytes.h"
#include "support/Geometry.h"
#include "system/events/XEventDispatcher.h"
#include "system/gfx/Gpu.h"

namespace quellan {

namespace platform {
struct Picture;
}

enum class MipMode { NONE, NEAREST, LINEAR };

/// One GPU texture, and how it is sampled. It can be drawn with at any time: while it is not ready, and once it is
/// disposed, the dummy texture stands in. After a loss of the context it makes itself again.
class BaseTexture : public XEventDispatcher {
public:
    /// A GPU texture has been made for it: on the first load and on every later one.
    static constexpr EventType CREATED_EVENT = "textureCreatedEvent";
    /// It is about to be ready: its size is known, but `ready` is still false.
    static constexpr EventType READY_EVENT = "textureReadyEvent";
    /// A picture or a texture file has been uploaded, and it is ready.
    static constexpr EventType LOADED = "ResourceLoaded";
    /// Its file is missing or bad. That has been logged, and it will not become ready.
    static constexpr EventType FAILED_EVENT = "textureFailedEvent";

    BaseTexture();
    ~BaseTexture() override;

    /// Null until the context exists.
    static BaseTexture* dummy();
    /// Numbers the distinct sampler flags, from 1.
    static int getFormatId(std::string_view samplerFlags);

    virtual bool ready() const { return mReady; }
    bool failed() const { return mFailed; }
    /// Asks for it, if nobody has. False only while it is on its way.
    bool loadAhead();
    /// On its way: asked for, and neither ready nor failed. Nothing is drawn with it until then.
    virtual bool loading() const { return mLoading; }
    /// Whether it waits for `request` before it loads.
    virtual bool sleeping() const { return false; }
    virtual void request() {}

    /// In pixels; 0 until known.
    virtual int width() const { return mWidth; }
    virtual int height() const { return mHeight; }
    /// The levels below the largest.
    int mipLevels() const { return mMipLevels; }
    virtual TextureFormat format() const { return mFormat; }
    /// Only what the sampler flags say; the next load sets it again.
    void setFormat(TextureFormat format);
    const std::string& fileName() const { return mFileName; }
    void setFileName(std::string name) { mFileName = std::move(name); }

    /// Where it lies on its page, in pixels and from 0 to 1. A whole texture is its own page.
    virtual Rectangle texRectangle() const { return {0, 0, static_cast<double>(mWidth), static_cast<double>(mHeight)}; }
    virtual Rectangle texCords() const { return {0, 0, 1, 1}; }
    virtual BaseTexture& getTexture() { return *this; }
    /// The size before an atlas trimmed it, and what was trimmed from each side, in pixels.
    int originalWidth() const { return width(); }
    int originalHeight() const { return height(); }
    virtual double marginLeft() const { return 0; }
    virtual double marginTop() const { return 0; }
    virtual double marginRight() const { return 0; }
    virtual double marginBottom() const { return 0; }

    /// Every load sets it to linear again.
    void setMip(MipMode mode);
    void setRepeat(bool repeat);
    /// 0 for none, up to 4 for sixteen samples.
    void setAnisotropic(int exponent);
    /// As in "linear,miplinear".
    std::string samplerFilter() const;
    std::string_view samplerWrap() const { return mRepeat ? "repeat" : "clamp"; }

    /// As in "2d,linear,miplinear,repeat,dxt1". This and the id are the dummy's while it is not ready.
    virtual std::string_view samplerFlags() const;
    virtual int formatId() const;
    /// The dummy's while it has none; null when there is no dummy either.
    virtual const platform::GpuTexture* gpuTexture() const;

protected:
    void onDispose() override;

    virtual std::string_view samplerType() const { return {}; }
    /// The context has been replaced, and the texture is not ready any more.
    virtual void onRecreate() {}

    /// Replaces the GPU texture by an empty one, which is not ready. Throws `platform::GpuError`.
    platform::GpuTexture& createTexture(const platform::TextureLayout& layout);
    bool hasGpuTexture() const { return mGpuTexture != nullptr; }
    void uploadPicture(int level, platform::Picture picture);
    void releaseTexture();
    void setReady(bool ready);
    /// Calls back when the asset cache holds the file, or the loader has given up.
    void fetchFile(const std::string& name, Method<> onFetched);
    /// Uploads a texture file. A bad one is logged and leaves it not ready.
    void loadFromATFData(ByteView bytes, platform::TextureKind kind);
    /// All of it has been uploaded.
    void finishLoad();
    /// Without a reason, it has been logged already.
    void failLoad(std::string_view reason = {});

    int mWidth = 0;
    int mHeight = 0;

private:
    void onContextReplaced();
    const BaseTexture& selfOrDummy() const;
    void createSamplerFlags();

    std::unique_ptr<platform::GpuTexture> mGpuTexture;
    std::string mFileName;
    TextureFormat mFormat = TextureFormat::BGRA;
    int mMipLevels = 0;
    bool mReady = false;
    bool mFailed = false;
    bool mLoading = false;

    MipMode mMip = MipMode::NONE;
    bool mRepeat = true;
    int mAnisotropy = 0;
    std::string mSamplerFlags;
    int mFormatId = 0;
};

} // namespace quellan
