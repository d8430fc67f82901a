#pragma once

#include <array>
#include <cstddef>
#include <string>
#include <unordered_map>

#include "system/UI/font/XBitmapChar.h"
#include "system/basic/BaseObject.h"

namespace quellan {

namespace platform {
struct XmlElement;
}
class BaseTexture;

/// A named set of glyphs, cut out of one texture by a description in the BMFont XML form. Values are taken as they
/// stand: a missing real is NaN, a missing code is 0. Several fonts may share a texture, so none disposes it.
class XBitmapFont : public BaseObject {
public:
    static constexpr int CHARCODE_TAB = 9;
    static constexpr int CHARCODE_NEWLINE = 10;
    static constexpr int CHARCODE_CARRIAGE_RETURN = 13;
    static constexpr int CHARCODE_SPACE = 32;

    /// The texture must know its size. The offsets move every glyph within it.
    XBitmapFont(std::string name, Ref<BaseTexture> texture, const platform::XmlElement& description, double offsetX = 0,
                double offsetY = 0);
    ~XBitmapFont() override;

    const std::string& name() const { return mName; }
    const Ref<BaseTexture>& texture() const { return mTexture; }
    double size() const { return mSize; }
    double lineHeight() const { return mLineHeight; }
    double baseline() const { return mBaseline; }

    /// Null when the font has no glyph for the code.
    const XBitmapChar* getChar(int code) const {
        return isCommon(code) ? mCommonChars[static_cast<std::size_t>(code)] : findChar(code);
    }
    void addChar(int code, XBitmapChar glyph);

private:
    static constexpr int COMMON_CODES = 256;

    static bool isCommon(int code) { return code >= 0 && code < COMMON_CODES; }
    const XBitmapChar* findChar(int code) const;
    void readChar(const platform::XmlElement& tag, Point offset);
    void readKerning(const platform::XmlElement& tag);

    std::string mName;
    Ref<BaseTexture> mTexture;
    double mSize;
    double mLineHeight;
    double mBaseline;
    std::unordered_map<int, XBitmapChar> mChars;
    std::array<const XBitmapChar*, COMMON_CODES> mCommonChars{}; ///< into `mChars`, to spare the hashing
};

} // namespace quellan
