#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>

#include "system/gfx/texture/BaseTexture.h"

namespace quellan {

class SubTexture2D;

/// A flat texture from an asset file, a picture or the bytes of a texture file. It keeps its source, to load again
/// after a loss of the context; of a file it keeps only the name.
class Texture2D : public BaseTexture {
public:
    using Source = std::variant<std::monostate, std::string, std::shared_ptr<const platform::Picture>,
                                std::shared_ptr<const Bytes>>;

    /// Without `forceLoad` it sleeps until something draws with it or calls `request`. The GPU holds a picture at
    /// `scale` times the texture's size.
    explicit Texture2D(Source source = {}, bool forceLoad = true, double scale = 1)
        : mSource(std::move(source)), mForceLoad(forceLoad), mScale(scale) {}

    /// The smallest power of two not below `n`; 0 for 0.
    static std::uint32_t nextPowerOfTwo(std::uint32_t n);

    /// A picture is ready at once. One whose sides are not powers of two is stretched to the next ones or, without
    /// `autofit`, put at their top left.
    void loadTexture(Source source, bool autofit = true);
    /// These three do not change the source, which comes back after a loss of the context.
    void loadFromFile(const std::string& name);
    void loadFromBytes(ByteView bytes);
    void loadFromImage(const platform::Picture& image, bool autofit = true);

    double scale() const { return mScale; }
    /// The whole texture, from 0 to 1.
    Rectangle getRegion() const { return BaseTexture::texCords(); }

    bool sleeping() const override { return mSleeping; }
    void request() override;

    /// A frame gives the region's untrimmed size, and its offset within that.
    Ref<SubTexture2D> createSubTexture(const Rectangle& rectangle, const std::optional<Rectangle>& frame = {});

protected:
    void setUp() override;
    std::string_view samplerType() const override { return "2d"; }
    void onRecreate() override;

private:
    void load();

    void uploadTextureWithMipMaps(platform::Picture picture);

    Source mSource;
    bool mForceLoad;
    double mScale;
    bool mAutofit = true;
    bool mSleeping = true;
};

} // namespace quellan
