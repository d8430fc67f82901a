/*
 * Turns a source, which is an asset name, a picture or the bytes of a texture file, into an
 * uploaded texture. Everything that starts from the kept source runs through load, which picks the
 * route by the source's type; the route of a file joins one of the other two once its data has
 * been fetched. Pictures are fitted to powers of two and get a full mip chain made here, while
 * texture files go to the base class as they are.
 */
#include "system/gfx/texture/Texture2D.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "platform/Picture.h"
#include "support/Numbers.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/gfx/texture/TextureFile.h"
#include "system/load/LoadingManager.h"

namespace quellan {
namespace {

using platform::Picture;

Picture padded(const Picture& image, int width, int height) {
    Picture result = Picture::filled(width, height);
    // Row by row, because the rows of the two pictures can differ in length. The result must be at
    // least as large as the image.
    for (int y = 0; y < image.height; ++y) {
        std::copy_n(&image.pixels[image.offsetOf(0, y)], image.width * Picture::BYTES_PER_PIXEL,
                    &result.pixels[result.offsetOf(0, y)]);
    }
    return result;
}

Picture fitToPowersOfTwo(const Picture& image, bool stretch) {
    const auto width = static_cast<int>(Texture2D::nextPowerOfTwo(image.width));
    const auto height = static_cast<int>(Texture2D::nextPowerOfTwo(image.height));
    if (width == image.width && height == image.height) {
        return image;
    }
    return stretch ? platform::scalePicture(image, width, height) : padded(image, width, height);
}

} // namespace

std::uint32_t Texture2D::nextPowerOfTwo(std::uint32_t n) {
    // For 0, bit_ceil would give 1. Above 2^31 the next power does not fit 32 bits, so it is
    // computed in 64 and the cast makes it 0.
    return n == 0 ? 0 : static_cast<std::uint32_t>(std::bit_ceil<std::uint64_t>(n));
}

void Texture2D::setUp() {
    BaseTexture::setUp();
    if (mForceLoad) {
        load();
    }
}

void Texture2D::loadTexture(Source source, bool autofit) {
    mSource = std::move(source);
    mAutofit = autofit;
    load();
}

void Texture2D::request() {
    if (mSleeping) {
        load();
    }
}

void Texture2D::onRecreate() {
    load();
}

void Texture2D::load() {
    // Cleared first, so that further calls to request do nothing.
    mSleeping = false;
    if (!valid()) {
        return;
    }
    const Source source = mSource; // A listener may replace it.
    if (const auto* name = std::get_if<std::string>(&source); name && !name->empty()) {
        loadFromFile(*name);
    } else if (const auto* image = std::get_if<std::shared_ptr<const Picture>>(&source); image && *image) {
        loadFromImage(**image, mAutofit);
    } else if (const auto* bytes = std::get_if<std::shared_ptr<const Bytes>>(&source); bytes && *bytes) {
        loadFromBytes(**bytes);
    }
}

void Texture2D::loadFromFile(const std::string& name) {
    // The cache is asked before the fetch, which may itself fill it: only data that was not there
    // before is dropped again below.
    fetchFile(name, [this, name, wasCached = LoadingManager::instance().hasData(name)] {
        LoadingManager& cache = LoadingManager::instance();
        const auto bytes = cache.getByteArray(name);
        const auto image = cache.getPicture(name);
        if (!wasCached && (bytes || image)) {
            cache.disposeData(name);
        }
        if (bytes) {
            loadFromBytes(*bytes);
        } else if (image) {
            loadFromImage(*image, mAutofit);
        } else {
            failLoad();
        }
    });
}

void Texture2D::loadFromBytes(ByteView bytes) {
    if (isAtfData(bytes)) {
        loadFromATFData(bytes, platform::TextureKind::FLAT);
    } else {
        failLoad("it is no texture file");
    }
}

void Texture2D::loadFromImage(const Picture& image, bool autofit) {
    try {
        uploadTextureWithMipMaps(fitToPowersOfTwo(image, autofit));
    } catch (const platform::GpuError& error) {
        failLoad(error.what());
        return;
    }
    finishLoad();
}

void Texture2D::uploadTextureWithMipMaps(Picture picture) {
    const int width = toInt(picture.width * mScale);
    const int height = toInt(picture.height * mScale);
    // A full chain down to 1 by 1: 512 by 256 gives 10 levels.
    const auto levels = static_cast<int>(std::bit_width<unsigned>(std::max(width, height)));
    createTexture({.width = width, .height = height, .levels = levels});
    // The size reported is that of the fitted picture, without the scale: at scale 0.5, a picture
    // 512 wide reports 512 and takes 256 on the GPU.
    mWidth = picture.width;
    mHeight = picture.height;
    for (int level = 0; level < levels; ++level) {
        if (level > 0 || mScale != 1) {
            // Each level is scaled from the one before, so `picture` is overwritten on the way.
            picture =
                platform::scalePicture(picture, platform::levelSide(width, level), platform::levelSide(height, level));
        }
        uploadPicture(level, picture);
    }
}

Ref<SubTexture2D> Texture2D::createSubTexture(const Rectangle& rectangle, const std::optional<Rectangle>& frame) {
    return make<SubTexture2D>(this, rectangle, "", frame.value_or(Rectangle{0, 0, rectangle.width, rectangle.height}));
}

} // namespace quellan
