#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "system/UI/XDisplayObject.h"

namespace quellan {

/// The element of the tag "image": a sprite of the libraries' atlases or a picture file, stretched over the box. With a
/// nine-slice rectangle the corners keep their size.
class XImage : public XDisplayObject {
public:
    using XDisplayObject::setColor;
    using XDisplayObject::setImage;
    using XDisplayObject::XDisplayObject;

    /// The sprite's name; empty while a file is shown.
    const std::string& image() const { return mImageName; }
    /// A sprite name, or a file path (with a "."). An element without any size takes the sprite's. An empty or unknown
    /// name leaves the last picture on screen.
    void setImage(std::string_view nameOrPath);
    void setUrl(std::string_view path);

    /// The stretched centre, in pixels of the untrimmed sprite.
    const std::optional<Rectangle>& nssRect() const { return mNSSRect; }
    void setNssRect(const Rectangle& centre);
    bool isNSS() const { return mNSSRect.has_value(); }

    /// How often a whole texture repeats across the box.
    double texScaleX() const { return mTexScaleX; }
    double texScaleY() const { return mTexScaleY; }
    void setTexScaleX(double factor);
    void setTexScaleY(double factor);

    void setColor(std::uint32_t color) override;
    void applyValue(Attrib key, const Value& value) override;
    Value getAttribValue(Attrib key) const override;
    void updateVertices() override;

protected:
    /// The part of the box that the trimmed picture covers, measured from the pivot. Needs a texture.
    Rectangle pictureArea();

private:
    bool hasAnySize() const;
    void writeNineSlices();

    std::string mImageName;
    std::optional<Rectangle> mNSSRect;
    double mTexScaleX = 1;
    double mTexScaleY = 1;
};

} // namespace quellan
