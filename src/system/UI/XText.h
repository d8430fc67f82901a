#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "system/UI/XDisplayObject.h"
#include "system/UI/font/TextLines.h"

namespace quellan {

class XBitmapFont;
struct XBitmapChar;

/// The element of the tag "text": a text in a bitmap font, broken into lines and aligned in its box. Only whole lines
/// that fit the box are drawn, so a box must be at least one line high.
class XText : public XDisplayObject {
public:
    static constexpr char32_t PASSWORD_CHAR_CODE = U'*';
    /// Shown in place of a character that the font lacks.
    static constexpr char32_t UNKNOWN_CHAR_CODE = U'?';

    using XDisplayObject::setText;
    using XDisplayObject::setTextColor;
    using XDisplayObject::XDisplayObject;

    /// Replaces a font of the same name.
    static void registerBitmapFont(Ref<XBitmapFont> font);
    static XBitmapFont* getBitmapFont(std::string_view name);

    /// As shown: translated, and in upper case if that is on.
    virtual const std::string& text() const { return mText; }
    /// Translates a text key; any other text stays as it is.
    void setText(std::string_view textOrKey);
    /// For what players wrote (names, chat lines), which must never be taken for a key.
    virtual void setPlainText(std::string_view text);

    std::uint32_t textColor() const { return mTextColor; }
    void setTextColor(std::uint32_t color);
    /// The colours in which the red and the blue channel of the font texture are drawn.
    std::uint32_t textColor1() const { return mTextColor1; }
    std::uint32_t textColor2() const { return mTextColor2; }
    void setTextColor1(std::uint32_t color);
    void setTextColor2(std::uint32_t color);
    const std::string& font() const { return mFont; }
    void setFont(std::string_view name);
    double textSize() const { return mTextSize; }
    void setTextSize(double size);
    XAlign hAlignText() const { return mTextHAlign; }
    XAlign vAlignText() const { return mTextVAlign; }
    void setHAlignText(XAlign align);
    void setVAlignText(XAlign align);
    bool upperCase() const { return mUpperCase; }
    void setUpperCase(bool upperCase);
    virtual bool showAsPassword() const { return mShowAsPassword; }
    void setShowAsPassword(bool masked);
    void setShadow(bool shadow) override;

    /// Of the last layout, NaN before the first. Call `updateVertices` to measure a text that was just set.
    double getTextWidth() const { return mTextWidth; }
    /// Counts the lines that did not fit, too.
    double getTextHeight() const { return mTextHeight; }
    /// False when the last layout dropped a line or had to cut a word.
    bool fitsBox() const { return mFitsBox; }

    void applyValue(Attrib key, const Value& value) override;
    Value getAttribValue(Attrib key) const override;
    void updateVertices() override;

protected:
    Ref<XUIRenderer> makeRenderer(BaseTexture* texture) override;

    virtual double glyphAlpha() const { return 1; }
    /// Keeps the text exactly as given.
    void storeText(std::string_view text);
    void invalidateLines();

private:
    static constexpr std::uint32_t WHITE = 0xFFFFFFFF;

    struct Pen;

    bool linesSuit(double width) const;
    void scan(const XBitmapFont& font, double scale, double width);
    /// Returns the line's width.
    double writeLine(const TextLines::Line& line, Pen& pen);
    void writeGlyph(const XBitmapChar& glyph, double x, Pen& pen);

    std::string mText;
    std::string mFont;
    std::uint32_t mTextColor = WHITE;
    std::uint32_t mTextColor1 = WHITE;
    std::uint32_t mTextColor2 = WHITE;
    double mTextSize = 12;
    XAlign mTextHAlign = XAlign::Left;
    XAlign mTextVAlign = XAlign::Top;
    bool mUpperCase = false;
    bool mShowAsPassword = false;

    std::u32string mCharacters; ///< as drawn, so masked for a password
    TextLines mLines;
    bool mLinesDirty = true;
    double mScannedWidth = 0;
    double mTextWidth = UNSET;
    double mTextHeight = UNSET;
    bool mFitsBox = true;
    double mShrink = 1; ///< of a figure that is too wide
};

} // namespace quellan
