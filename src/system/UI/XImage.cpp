#include "system/UI/XImage.h"

#include <array>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <utility>

#include "support/Log.h"
#include "support/Text.h"
#include "system/UI/XLibrary.h"
#include "system/UI/layout/AttribValue.h"
#include "system/UI/rendering/XUIRenderer.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/LoadingManager.h"

namespace quellan {

namespace {

/// A stretch along one axis.
struct Span {
    double start;
    double length;

    double end() const { return start + length; }
};

/// The four edges of the three slices along one axis.
struct SliceEdges {
    std::array<double, 4> position;
    std::array<double, 4> texture;
};

/// `centre` and `trimmed` lie within the untrimmed sprite, which is `untrimmed` pixels long.
SliceEdges slice(Span box, Span centre, Span trimmed, double untrimmed, Span texture) {
    double first = centre.start - trimmed.start;
    double last = untrimmed - (centre.end() - trimmed.start);
    const double shift = first * trimmed.start / untrimmed;
    const double cut = last * (untrimmed - trimmed.end()) / untrimmed;

    // Corners that do not fit are cropped rather than squeezed.
    if (const double corners = first + last; box.length < corners && corners > 0) {
        first *= box.length * first / (corners * corners);
        last *= box.length * last / (corners * corners);
    }
    last -= untrimmed - trimmed.length;

    const Span area{box.start + shift, box.length - cut};
    const double texel = texture.length / trimmed.length;
    return {{area.start, area.start + first, area.end() - last, area.end()},
            {texture.start, texture.start + first * texel, texture.end() - last * texel, texture.end()}};
}

} // namespace

void XImage::setImage(std::string_view nameOrPath) {
    if (nameOrPath == mImageName) {
        return;
    }
    BaseTexture* sprite = nameOrPath.empty() ? nullptr : context().getAsset(nameOrPath);
    if (!sprite && contains(nameOrPath, ".")) {
        setUrl(nameOrPath);
        return;
    }

    mImageName = nameOrPath;
    setTexture(sprite);
    if (!sprite && !mImageName.empty()) {
        logWarning("No library has the sprite \"{}\"", mImageName);
    } else if (sprite && !hasAnySize()) {
        setWidth(sprite->originalWidth());
        setHeight(sprite->originalHeight());
    }
}

void XImage::setUrl(std::string_view path) {
    setTexture(LoadingManager::instance().getTexture(path));
    mImageName.clear();
}

void XImage::setNssRect(const Rectangle& centre) {
    mNSSRect = centre;
    invalidateVertexData();
}

void XImage::setTexScaleX(double factor) {
    if (std::exchange(mTexScaleX, factor) != factor) {
        invalidateVertexData();
    }
}

void XImage::setTexScaleY(double factor) {
    if (std::exchange(mTexScaleY, factor) != factor) {
        invalidateVertexData();
    }
}

void XImage::setColor(std::uint32_t newColor) {
    if (newColor != color()) {
        invalidateVertexData();
    }
    XDisplayObject::setColor(newColor);
}

void XImage::applyValue(Attrib key, const Value& value) {
    switch (key) {
        case Attrib::Image:
            return setImage(value.toText());
        case Attrib::TexScaleX:
            return setTexScaleX(attribNumber(value));
        case Attrib::TexScaleY:
            return setTexScaleY(attribNumber(value));
        case Attrib::Nss:
            if (const auto centre = attribRect(value)) {
                setNssRect(*centre);
            }
            return;
        default:
            return XDisplayObject::applyValue(key, value);
    }
}

Value XImage::getAttribValue(Attrib key) const {
    switch (key) {
        case Attrib::Image:
            return mImageName;
        case Attrib::TexScaleX:
            return mTexScaleX;
        case Attrib::TexScaleY:
            return mTexScaleY;
        case Attrib::Nss:
            return mNSSRect ? rectAttrib(*mNSSRect) : Value();
        default:
            return XDisplayObject::getAttribValue(key);
    }
}

void XImage::updateVertices() {
    if (!mRenderer || !mTexture) {
        return;
    }
    if (mNSSRect) {
        writeNineSlices();
    } else {
        mRenderer->setQuad(0, pictureArea(), mTexture->texCords(), color(), 1, mTexScaleX, mTexScaleY);
    }
}

Rectangle XImage::pictureArea() {
    const Rectangle& box = bounds();
    const Rectangle& trimmed = mTexture->texRectangle();
    const Rectangle whole{-pivotX(), -pivotY(), box.width, box.height};
    if (trimmed.isEmpty()) { // a file that is still loading
        return whole;
    }
    const double unitsPerColumn = box.width / mTexture->originalWidth();
    const double unitsPerRow = box.height / mTexture->originalHeight();
    return {whole.x + mTexture->marginLeft() * unitsPerColumn, whole.y + mTexture->marginTop() * unitsPerRow,
            trimmed.width * unitsPerColumn, trimmed.height * unitsPerRow};
}

bool XImage::hasAnySize() const {
    return !std::isnan(width()) || !std::isnan(height()) || !std::isnan(relativeWidth()) ||
           !std::isnan(relativeHeight());
}

void XImage::writeNineSlices() {
    const Rectangle& box = bounds();
    const Rectangle& trimmed = mTexture->texRectangle();
    const Rectangle& cords = mTexture->texCords();
    const Point margin(mTexture->marginLeft(), mTexture->marginTop());
    const SliceEdges x = slice({-pivotX(), box.width}, {mNSSRect->x, mNSSRect->width}, {margin.x, trimmed.width},
                               mTexture->originalWidth(), {cords.x, cords.width});
    const SliceEdges y = slice({-pivotY(), box.height}, {mNSSRect->y, mNSSRect->height}, {margin.y, trimmed.height},
                               mTexture->originalHeight(), {cords.y, cords.height});

    mRenderer->reserveQuads(9);
    int quad = 0;
    for (std::size_t row = 0; row < 3; ++row) {
        for (std::size_t column = 0; column < 3; ++column) {
            mRenderer->setQuadData(quad++, x.position[column], y.position[row], x.position[column + 1],
                                   y.position[row + 1], x.texture[column], y.texture[row], x.texture[column + 1],
                                   y.texture[row + 1], color(), 1);
        }
    }
}

} // namespace quellan
