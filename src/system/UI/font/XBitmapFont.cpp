/*
 * Builds a glyph table from a parsed font description, turning pixel positions into fractions of
 * the texture. Glyphs are read before kernings, because a kerning is stored in the glyph it
 * applies to and is dropped when that glyph is absent. A map owns the glyphs; codes from 0 to 255
 * also get a direct pointer into it, which addChar keeps up to date.
 */
#include "system/UI/font/XBitmapFont.h"

#include <cstddef>
#include <string_view>
#include <utility>

#include "platform/Xml.h"
#include "support/Numbers.h"
#include "system/gfx/texture/BaseTexture.h"

namespace quellan {

namespace {

using platform::XmlElement;

// The tag may be null, so a missing section reads like a missing attribute: both give NaN.
double readReal(const XmlElement* tag, std::string_view key) {
    const std::string* text = tag ? tag->attribute(key) : nullptr;
    return text ? parseLeadingNumber(*text) : NOT_A_NUMBER;
}

int readCode(const XmlElement& tag, std::string_view key) {
    return toInt(readReal(&tag, key));
}

template <class Read>
void forEachEntry(const XmlElement& description, std::string_view section, std::string_view entry, Read read) {
    if (const XmlElement* entries = description.child(section)) {
        for (const XmlElement& tag : entries->children) {
            if (tag.name == entry) {
                read(tag);
            }
        }
    }
}

} // namespace

XBitmapFont::XBitmapFont(std::string name, Ref<BaseTexture> texture, const XmlElement& description, double offsetX,
                         double offsetY)
    : mName(std::move(name)),
      mTexture(std::move(texture)),
      mSize(readReal(description.child("info"), "size")),
      mLineHeight(readReal(description.child("common"), "lineHeight")),
      mBaseline(readReal(description.child("common"), "base")) {
    // The texture parameter has been moved from by now, so only the member may be used here.
    const Point offset{offsetX + mTexture->marginLeft(), offsetY + mTexture->marginTop()};
    forEachEntry(description, "chars", "char", [&](const XmlElement& tag) { readChar(tag, offset); });
    forEachEntry(description, "kernings", "kerning", [&](const XmlElement& tag) { readKerning(tag); });
}

// Defined here, where BaseTexture is a complete type; the header only declares it.
XBitmapFont::~XBitmapFont() = default;

void XBitmapFont::addChar(int code, XBitmapChar glyph) {
    // The map never moves its elements when it grows, so the pointer taken below stays valid.
    // Adding a code again overwrites the glyph in place.
    const XBitmapChar& stored = mChars[code] = std::move(glyph);
    if (isCommon(code)) {
        mCommonChars[static_cast<std::size_t>(code)] = &stored;
    }
}

const XBitmapChar* XBitmapFont::findChar(int code) const {
    const auto found = mChars.find(code);
    return found == mChars.end() ? nullptr : &found->second;
}

void XBitmapFont::readChar(const XmlElement& tag, Point offset) {
    XBitmapChar glyph;
    glyph.charID = readCode(tag, "id");
    glyph.xOffset = readReal(&tag, "xoffset");
    glyph.yOffset = readReal(&tag, "yoffset");
    glyph.width = readReal(&tag, "width");
    glyph.height = readReal(&tag, "height");
    glyph.xAdvance = readReal(&tag, "xadvance");

    const double pageWidth = mTexture->width();
    const double pageHeight = mTexture->height();
    // A glyph at x 64 with no offset, on a texture 256 wide, starts at 0.25. The offset shifts the
    // position but not the size.
    glyph.texCords = {(readReal(&tag, "x") + offset.x) / pageWidth, (readReal(&tag, "y") + offset.y) / pageHeight,
                      glyph.width / pageWidth, glyph.height / pageHeight};
    const int code = glyph.charID;
    addChar(code, std::move(glyph));
}

void XBitmapFont::readKerning(const XmlElement& tag) {
    // The pair is filed under the second character, keyed by the first. A repeated pair replaces
    // the earlier amount.
    if (const auto second = mChars.find(readCode(tag, "second")); second != mChars.end()) {
        second->second.addKerning(readCode(tag, "first"), readReal(&tag, "amount"));
    }
}

} // namespace quellan
