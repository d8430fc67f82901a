/*
 * Holds a text with its style and marks what has to be laid out again when either changes. Texts
 * pass from `setText` through translation and `setPlainText` to `storeText`, which drops those
 * that change nothing. Setters that affect the glyphs or their widths call `invalidateLines`;
 * alignment, shadow and the main colour leave the line breaks valid and only renew the vertices.
 * Layout attributes reach the same setters through `applyValue`.
 */
#include "system/UI/XText.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>
#include <utility>

#include "support/Text.h"
#include "system/UI/font/XBitmapFont.h"
#include "system/UI/layout/AttribValue.h"
#include "system/UI/rendering/XUIRendererText.h"
#include "system/basic/Singleton.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

// Shared by all texts. A text itself keeps just the name of its font.
class BitmapFonts : public BaseObject, public Singleton<BitmapFonts> {
public:
    TextMap<Ref<XBitmapFont>> byName;
};

} // namespace

void XText::registerBitmapFont(Ref<XBitmapFont> font) {
    // Copied first, so that the key does not depend on the font once it is moved into the map.
    const std::string name = font->name();
    BitmapFonts::instance().byName[name] = std::move(font);
}

XBitmapFont* XText::getBitmapFont(std::string_view name) {
    const auto& fonts = BitmapFonts::instance().byName;
    const auto found = fonts.find(name);
    return found == fonts.end() ? nullptr : found->second.get();
}

void XText::setText(std::string_view textOrKey) {
    // This call is virtual, so an override of `setPlainText` receives translated texts too.
    setPlainText(Loca::translate(textOrKey));
}

void XText::setPlainText(std::string_view text) {
    if (mUpperCase) {
        storeText(toUpperCase(text));
    } else {
        storeText(text);
    }
}

void XText::storeText(std::string_view text) {
    // Compares the final form: with upper case on, "ok" after "Ok" is "OK" both times and causes
    // no new layout.
    if (text != mText) {
        mText = text;
        invalidate();
        invalidateLines();
    }
}

void XText::invalidateLines() {
    // The vertices are built from the lines, so stale lines always make the vertices stale as
    // well.
    mLinesDirty = true;
    invalidateVertexData();
}

void XText::setTextColor(std::uint32_t color) {
    if (std::exchange(mTextColor, color) != color) {
        invalidateVertexData();
    }
}

void XText::setTextColor1(std::uint32_t color) {
    // Requested before the comparison, so it happens even for white, the value that the colour
    // starts with.
    M3D& matrix = requireColorMatrix();
    if (std::exchange(mTextColor1, color) != color) {
        const UIColor row = UIColor::from(color);
        // The first row belongs to the red channel of the font texture, the third, in
        // `setTextColor2`, to the blue one. The vertices stay as they are.
        std::tie(matrix.m11, matrix.m12, matrix.m13) = std::tie(row.red, row.green, row.blue);
    }
}

void XText::setTextColor2(std::uint32_t color) {
    M3D& matrix = requireColorMatrix();
    if (std::exchange(mTextColor2, color) != color) {
        const UIColor row = UIColor::from(color);
        std::tie(matrix.m31, matrix.m32, matrix.m33) = std::tie(row.red, row.green, row.blue);
    }
}

void XText::setFont(std::string_view name) {
    if (name != mFont) {
        mFont = name;
        invalidateLines();
    }
}

void XText::setTextSize(double size) {
    if (std::exchange(mTextSize, size) != size) {
        invalidateLines();
    }
}

void XText::setHAlignText(XAlign align) {
    mTextHAlign = align;
    invalidateVertexData();
}

void XText::setVAlignText(XAlign align) {
    mTextVAlign = align;
    invalidateVertexData();
}

void XText::setUpperCase(bool upperCase) {
    mUpperCase = upperCase;
    // Converts the text already set, so the order in which text and flag arrive does not matter.
    // Switching it off cannot bring "Ok" back from "OK", as the original is not kept; it affects
    // later texts only.
    if (upperCase) {
        storeText(toUpperCase(mText));
    }
}

void XText::setShowAsPassword(bool masked) {
    mShowAsPassword = masked;
    // The mask replaces the characters and with them their widths, so the old line breaks no
    // longer hold.
    invalidateLines();
}

void XText::setShadow(bool shadow) {
    XDisplayObject::setShadow(shadow);
    invalidateVertexData();
}

void XText::applyValue(Attrib key, const Value& value) {
    switch (key) {
        case Attrib::Text:
            return setText(value.toText());
        case Attrib::TextColor:
            return setTextColor(attribColor(value));
        case Attrib::TextColor1:
            return setTextColor1(attribColor(value));
        case Attrib::TextColor2:
            return setTextColor2(attribColor(value));
        case Attrib::Font:
            return setFont(value.textView());
        case Attrib::TextSize:
            return setTextSize(attribNumber(value));
        case Attrib::HAlignText:
            return setHAlignText(alignByName(value.textView()));
        case Attrib::VAlignText:
            return setVAlignText(alignByName(value.textView()));
        case Attrib::UpperCase:
            return setUpperCase(value.truthy());
        case Attrib::Password:
            return setShowAsPassword(value.truthy());
        default:
            return XDisplayObject::applyValue(key, value);
    }
}

Value XText::getAttribValue(Attrib key) const {
    switch (key) {
        case Attrib::Text:
            // Virtual, as is `showAsPassword` below: an empty `XTextInput` answers with its
            // placeholder and as unmasked.
            return text();
        case Attrib::TextColor:
            return mTextColor;
        case Attrib::Font:
            return mFont;
        case Attrib::TextSize:
            return mTextSize;
        case Attrib::HAlignText:
            return alignName(mTextHAlign);
        case Attrib::VAlignText:
            return alignName(mTextVAlign);
        case Attrib::UpperCase:
            return mUpperCase;
        case Attrib::Password:
            return showAsPassword();
        default:
            return XDisplayObject::getAttribValue(key);
    }
}

Ref<XUIRenderer> XText::makeRenderer(BaseTexture* texture) {
    return make<XUIRendererText>(texture);
}

} // namespace quellan
