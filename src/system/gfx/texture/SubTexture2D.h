#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "system/gfx/texture/Texture2D.h"

namespace quellan {

/// A region of a page, usable wherever a texture is: it is ready when its page is, and binds as its page does. Its
/// `width` and `height` are those of the picture before it was trimmed.
class SubTexture2D : public Texture2D {
public:
    /// `frame` holds the untrimmed size, and the offset of `rectangle` from its top left. Without a `pageSize` the
    /// page is asked for its own.
    SubTexture2D(Ref<BaseTexture> page, const Rectangle& rectangle, std::string name, const Rectangle& frame,
                 std::optional<Point> pageSize = {});

    const std::string& getName() const { return mName; }
    BaseTexture& getTexture() override { return *mPage; }

    bool ready() const override { return mPage->ready(); }
    bool sleeping() const override { return mPage->sleeping(); }
    void request() override { mPage->request(); }
    bool loading() const override { return mPage->loading(); }
    TextureFormat format() const override { return mPage->format(); }
    std::string_view samplerFlags() const override { return mPage->samplerFlags(); }
    int formatId() const override { return mPage->formatId(); }
    const platform::GpuTexture* gpuTexture() const override { return mPage->gpuTexture(); }

    Rectangle texRectangle() const override { return mRectangle; }
    /// All zeros while the page's size is unknown.
    Rectangle texCords() const override { return mTexCords; }
    double marginLeft() const override { return mFrame.x; }
    double marginTop() const override { return mFrame.y; }
    double marginRight() const override { return mFrame.width - mFrame.x - mRectangle.width; }
    double marginBottom() const override { return mFrame.height - mFrame.y - mRectangle.height; }

    void updateTextCoords();

protected:
    void setUp() override;

private:
    void onPageReady();

    Ref<BaseTexture> mPage;
    Rectangle mRectangle;
    std::string mName;
    Rectangle mFrame;
    std::optional<Point> mPageSize;
    Rectangle mTexCords;
};

} // namespace quellan
