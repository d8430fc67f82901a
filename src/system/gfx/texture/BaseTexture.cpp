#include "system/gfx/texture/BaseTexture.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstddef>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/Picture.h"
#include "platform/gpu/GpuContext.h"
#include "support/Log.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/gfx/texture/TextureFile.h"
#include "system/load/GFXLoader.h"

namespace quellan {
namespace {

constexpr int MAX_ANISOTROPY_EXPONENT = 4;

struct KnownSamplerFlags : BaseObject, Singleton<KnownSamplerFlags> {
    std::vector<std::string> inOrderOfId;
};

std::string_view mipFlag(MipMode mode) {
    return mode == MipMode::LINEAR ? ",miplinear" : mode == MipMode::NEAREST ? ",mipnearest" : "";
}

std::string_view formatFlag(TextureFormat format) {
    return format == TextureFormat::DXT1 ? ",dxt1" : format == TextureFormat::DXT5 ? ",dxt5" : "";
}

} // namespace

BaseTexture::BaseTexture() = default;
BaseTexture::~BaseTexture() = default;

void BaseTexture::onDispose() {
    mLoading = false;
    releaseTexture();
    XEventDispatcher::onDispose();
}

BaseTexture* BaseTexture::dummy() {
    const RenderManager* manager = RenderManager::existing();
    return manager != nullptr ? manager->dummyTexture() : nullptr;
}

int BaseTexture::getFormatId(std::string_view samplerFlags) {
    std::vector<std::string>& known = KnownSamplerFlags::instance().inOrderOfId;
    const auto index = static_cast<std::size_t>(std::ranges::find(known, samplerFlags) - known.begin());
    if (index == known.size()) {
        known.emplace_back(samplerFlags);
    }
    return static_cast<int>(index) + 1;
}

bool BaseTexture::loadAhead() {
    request();
    return !loading();
}

void BaseTexture::setMip(MipMode mode) {
    mMip = mode;
    createSamplerFlags();
}

void BaseTexture::setRepeat(bool repeat) {
    mRepeat = repeat;
    createSamplerFlags();
}

void BaseTexture::setAnisotropic(int exponent) {
    mAnisotropy = std::clamp(exponent, 0, MAX_ANISOTROPY_EXPONENT);
    createSamplerFlags();
}

void BaseTexture::setFormat(TextureFormat format) {
    mFormat = format;
    createSamplerFlags();
}

std::string BaseTexture::samplerFilter() const {
    return fmt::format("linear{}", mipFlag(mMip));
}

void BaseTexture::createSamplerFlags() {
    const std::string anisotropy = mAnisotropy > 0 ? fmt::format(",anisotropic{}x", 1 << mAnisotropy) : "";
    mSamplerFlags =
        fmt::format("{},{},{}{}{}", samplerType(), samplerFilter(), samplerWrap(), anisotropy, formatFlag(mFormat));
    mFormatId = getFormatId(mSamplerFlags);
}

const BaseTexture& BaseTexture::selfOrDummy() const {
    const BaseTexture* standIn = mReady ? nullptr : dummy();
    return standIn != nullptr ? *standIn : *this;
}

std::string_view BaseTexture::samplerFlags() const {
    return selfOrDummy().mSamplerFlags;
}

int BaseTexture::formatId() const {
    return selfOrDummy().mFormatId;
}

const platform::GpuTexture* BaseTexture::gpuTexture() const {
    return mGpuTexture ? mGpuTexture.get() : selfOrDummy().mGpuTexture.get();
}

platform::GpuTexture& BaseTexture::createTexture(const platform::TextureLayout& layout) {
    RenderManager& manager = RenderManager::instance();
    registerXEventListener(manager, RenderManager::RECREATE_EVENT, &BaseTexture::onContextReplaced);
    releaseTexture();
    mFailed = false;
    mWidth = layout.width;
    mHeight = layout.height;
    mMipLevels = layout.levels - 1;
    setFormat(layout.format);
    mGpuTexture = manager.gpuContext().createTexture(layout);
    return *mGpuTexture;
}

void BaseTexture::uploadPicture(int level, platform::Picture picture) {
    for (std::size_t red = 0; red < picture.pixels.size(); red += platform::Picture::BYTES_PER_PIXEL) {
        std::swap(picture.pixels[red], picture.pixels[red + 2]);
    }
    mGpuTexture->upload(0, level, picture.pixels);
}

void BaseTexture::releaseTexture() {
    mReady = false;
    mGpuTexture.reset();
}

void BaseTexture::onContextReplaced() {
    releaseTexture();
    onRecreate();
}

void BaseTexture::setReady(bool ready) {
    if (ready && !mReady) {
        dispatchSimpleXEvent(READY_EVENT);
    }
    mReady = ready && hasGpuTexture(); // A listener may have disposed it.
}

void BaseTexture::fetchFile(const std::string& name, Method<> onFetched) {
    mFileName = name;
    mLoading = true;
    const Ref<GFXLoader> loader = make<GFXLoader>(name);
    registerXEventListener(loader, Task::FINISHED_EVENT,
                           [fetched = Callback<>(this, std::move(onFetched))] { fetched(); });
    loader->startTask();
}

void BaseTexture::loadFromATFData(ByteView bytes, platform::TextureKind kind) {
    try {
        TextureFile file = readTextureFile(bytes, kind == platform::TextureKind::CUBE);
        // So is the fonts' page, which then takes a quarter of the memory.
        const std::vector<std::uint8_t> opacity = opacityOfWhite(file);
        if (!opacity.empty()) {
            file.format = TextureFormat::WHITE;
            file.data = opacity;
        }
        platform::GpuTexture& texture = createTexture({kind, file.format, file.width, file.height, file.levels});
        for (int face = 0; face < (file.cube ? platform::CUBE_FACES : 1); ++face) {
            for (int level = 0; level < file.levels; ++level) {
                texture.upload(face, level, file.level(face, level));
            }
        }
    } catch (const std::runtime_error& error) {
        failLoad(error.what());
        return;
    }
    finishLoad();
}

void BaseTexture::finishLoad() {
    setMip(MipMode::LINEAR);
    dispatchSimpleXEvent(CREATED_EVENT);
    mLoading = false;
    setReady(true);
    dispatchSimpleXEvent(LOADED);
}

void BaseTexture::failLoad(std::string_view reason) {
    if (!reason.empty()) {
        logWarning("Cannot load the texture {}: {}", mFileName, reason);
    }
    releaseTexture();
    mLoading = false;
    mFailed = true;
    dispatchSimpleXEvent(FAILED_EVENT);
}

} // namespace quellan
