// Bitmap fonts, the text layout and the text input.

#include <gtest/gtest.h>

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "harness/RawInput.h"
#include "harness/UITest.h"
#include "platform/Xml.h"
#include "platform/window/Keys.h"
#include "system/UI/XTextInput.h"
#include "system/UI/XUIManager.h"
#include "system/UI/font/XBitmapFont.h"
#include "system/UI/rendering/XUIRendererText.h"
#include "system/app/Stage.h"
#include "system/app/display/StageObject.h"
#include "system/clock/Countdown.h"
#include "system/gfx/texture/BaseTexture.h"

namespace quellan::test {
namespace {

/// Every glyph is 10 wide, and a line 20 high.
constexpr std::string_view BLOCK_FONT = R"(<font><info size="12"/><common lineHeight="20" base="16"/><chars>
    <char id="32" x="0" y="0" width="0" height="0" xoffset="0" yoffset="0" xadvance="10"/>
    <char id="42" x="32" y="0" width="10" height="20" xoffset="0" yoffset="0" xadvance="10"/>
    <char id="97" x="0" y="0" width="1" height="1" xoffset="0" yoffset="0" xadvance="1"/>
    <char id="97" x="16" y="8" width="10" height="20" xoffset="0" yoffset="0" xadvance="10"/>
    <char id="63" x="64" y="0" width="10" height="20" xoffset="0" yoffset="0" xadvance="10"/>
    <char id="8364" x="48" y="0" width="10" height="20" xoffset="0" yoffset="0" xadvance="10"/>
    </chars><kernings><kerning first="1" second="97" amount="-2"/><kerning first="97" second="2" amount="3"/></kernings>
    </font>)";

// Gives the tests a font with plain measures, so that expected layouts can be worked out by hand:
// a box of 60 x 60 holds three lines of six glyphs. showText() lays a text out and sketch() turns
// its quads into a string.
class TextTest : public UITest {
protected:
    TextTest() {
        // The font needs a texture page, so it borrows the one of Font1. Its glyphs may look like
        // anything, as only positions are compared. The 100 shifts the font to the right on that
        // page.
        const Ref<BaseTexture> page = XText::getBitmapFont("Font1")->texture();
        XText::registerBitmapFont(make<XBitmapFont>("Block", page, *platform::parseXml(BLOCK_FONT), 100));
    }

    XText& showText(const std::string& attribs, std::string_view content) {
        // The box comes first and the attributes are read on top of it, so a test may override its
        // size. The content is set as plain text, and the frame lays it out before anything is
        // measured.
        XText& text = show<XText>("<text font='Block' width='60' height='60' pivotX='0' pivotY='0'/>");
        text.readXML(*inlineLayout("<text " + attribs + "/>"));
        text.setPlainText(content);
        frame();
        return text;
    }

    /// The glyphs on a grid of 10 x 20: a "#" for each, and a "|" between lines.
    static std::string sketch(const XText& text) {
        std::vector<std::string> rows;
        for (const UIQuad& quad : text.renderer()->quads()) {
            const auto column = static_cast<std::size_t>(quad[0].x / 10);
            const auto row = static_cast<std::size_t>(quad[0].y / 20);
            // A space has a quad without width and leaves no mark; the gap appears when the next
            // glyph pads its row.
            if (quad[2].x > quad[0].x) {
                rows.resize(std::max(rows.size(), row + 1));
                // This pads the row up to the glyph's column, so "#" followed by a glyph in column
                // 3 becomes "#  #". It relies on quads that come from left to right: one further
                // left would cut the row short.
                rows[row].resize(column, ' ');
                rows[row] += '#';
            }
        }
        return join(rows, "|");
    }
};

TEST_F(TextTest, AFontIsReadWithItsOffsetItsLastGlyphsAndItsKernings) {
    const XBitmapFont& font = *XText::getBitmapFont("Block");
    const XBitmapChar& glyph = *font.getChar('a');
    // The second entry for the letter counts, not the first: x 16 plus the shift of 100 is 116.
    // The shift is only sideways, so the bottom is 8 + 20 = 28.
    EXPECT_DOUBLE_EQ(glyph.texCords.x * font.texture()->width(), 116);
    EXPECT_DOUBLE_EQ(glyph.texCords.bottom() * font.texture()->height(), 28);
    // A kerning is kept with the second glyph of the pair, under the code of the one before it.
    // The other pair leads to code 2, which the font lacks, so it is dropped without harm.
    EXPECT_EQ(glyph.getKerning(1), -2);
    EXPECT_EQ(glyph.getKerning(2), 0);
    EXPECT_EQ(font.getChar(2), nullptr);
}

TEST_F(TextTest, LinesAreBrokenAndAligned) {
    const struct {
        const char* attribs;
        const char* content;
        const char* expected;
        // Only the cases that do not fit have to say so.
        bool fits = true;
    } CASES[] = {
        {"", "aa aaa", "## ###"},
        {"", "aa aaaa a", "##|#### #"},
        {"", "a\r\na", "#||#"},
        {"", "aaaaaaaa aaaa", "######|##|####", false},
        {"", "a\xE2\x82\xAC", "##"},
        {"", "Да!\n\xFF", "###|#"}, // a sign in place of what the font lacks
        {"password='true'", "a a\n\xE2\x82\xAC", "#####"},
        {"haligntext='right'", "aa aaaa", "   ##|  ####"},
        {"haligntext='center' valigntext='center'", "aa", "|  ##"},
        {"haligntext='Left' valigntext='bottom'", "aa", "||##"},
        {"haligntext='block'", "a aa aa a", "#   ##|## #"},
        {"valigntext='bottom' height='59'", "a\naa\naaa", "#|##", false},
        {"height='19'", "a", "", false},
    };
    for (const auto& [attribs, content, expected, fits] : CASES) {
        const XText& text = showText(attribs, content);
        EXPECT_EQ(sketch(text), expected) << attribs << " " << content;
        EXPECT_EQ(text.fitsBox(), fits) << attribs << " " << content;
    }
}

TEST_F(TextTest, TheLayoutFollowsItsBox) {
    XText& text = showText("", "aaa aaaa a");
    EXPECT_EQ(text.getTextWidth(), 60);
    EXPECT_EQ(text.getTextHeight(), 40);
    const auto after = [&](double width, double height) {
        text.setWidth(width);
        text.setHeight(height);
        frame();
        return sketch(text);
    };
    // The width is the same, but there is now room for one line only.
    EXPECT_EQ(after(60, 20), "###");
    EXPECT_EQ(after(100, 20), "### #### #");
    // The line is 100 wide, half a unit more than the box, and must not break for that.
    EXPECT_EQ(after(99.5, 20), "### #### #") << "a box cut to the measured width keeps its lines";
    EXPECT_EQ(after(50, 60), "###|####|#");

    text.setPlainText("");
    frame();
    EXPECT_EQ(sketch(text), "");
    // An empty text still measures one line in height.
    EXPECT_EQ(text.getTextHeight(), 20);
}

TEST_F(TextTest, AFigureTooWideForItsBoxShrinksAndKeepsItsDigits) {
    const XText& price = show<XText>("<text template='tText' width='100' text='~12,345,678'/>");
    // A quad for each of the 11 characters means that none was dropped to make the figure fit.
    EXPECT_EQ(price.renderer()->quads().size(), price.text().size());
    EXPECT_LE(price.getTextWidth(), 100);
    EXPECT_TRUE(price.fitsBox());
}

TEST_F(TextTest, AShadowLiesTwoUnitsBelowEachGlyphAndOnlyTheTextColourTints) {
    const XText& text = showText("shadow='true' textsize='24' textcolor='0xFF0000' color='0x0000FF'", "a");
    const auto quads = text.renderer()->quads();
    ASSERT_EQ(quads.size(), 2);
    // The text size is twice the font's 12, so the glyph ends at 20 and its shadow at 22. The
    // shadow's quad comes first, so the glyph is drawn over it.
    EXPECT_EQ(quads[0][2].x, 22);
    EXPECT_EQ(quads[0][2].color.alpha, 0.5);
    EXPECT_EQ(quads[1][2].x, 20);
    EXPECT_EQ(quads[1][2].color.red, 1);
    // The element's own colour is blue; a blue part in the glyph would show that it had been mixed
    // in.
    EXPECT_EQ(quads[1][2].color.blue, 0);
}

TEST_F(TextTest, ARecycledTextGetsItsOwnKindOfRendererBack) {
    XText& text = showText("", "aa");
    text.releaseRenderer();
    frame();
    // Text needs its special renderer again, not just any that happens to be free.
    EXPECT_TRUE(as<XUIRendererText>(text.renderer()));
    EXPECT_EQ(sketch(text), "##");
}

TEST_F(TextTest, KeysAreTranslatedAndCountdownsWritten) {
    XText& label = show<XText>("<text template='tText' text='SID_CLOSE' upperCase='true'/>");
    EXPECT_EQ(label.text(), "CLOSE");
    // Four words between commas must not be taken for an array as four numbers are. Upper case
    // still holds from the first layout.
    label.readXML(*inlineLayout("<text text='ore, ice, gas, salt'/>"));
    EXPECT_EQ(label.text(), "ORE, ICE, GAS, SALT");
    // The countdown writes to the label as soon as it is made, before any time has passed.
    const Ref<Countdown> countdown = make<Countdown>(10, true, &label, "MM:SS");
    EXPECT_EQ(label.text(), "00:10");
    // A second more than the countdown lasts, to show that it stops at zero.
    run(11'000);
    EXPECT_EQ(label.text(), "00:00");
}

// The fields are looked up by name when the fixture is built, so form has to stay declared before
// name and password.
class TextInputTest : public UITest {
protected:
    XDisplayObject& form = show(R"(<element template="tGroup" width="800">
        <element template="tField" x="100" y="100"><input name="uiName" template="tInput" initialText="SID_COLONY"/></element>
        <element template="tField" x="100" y="220">
            <input name="uiPassword" template="tInput" password="true" initialText="SID_HELP"/>
        </element></element>)");
    XTextInput& name = element<XTextInput>("uiName");
    XTextInput& password = element<XTextInput>("uiPassword");
};

TEST_F(TextInputTest, AFieldThatOpensWithItsScreenStandsInPlaceFromTheFirstFrame) {
    auto& input =
        dynamic_cast<XTextInput&>(*form.addElement(*inlineLayout("<input template='tInput' x='300' y='600'/>")));
    // The field is opened before any frame has placed the form, so its position has to be worked
    // out at that moment.
    input.showTextInput();
    frame();
    const Rectangle place = XUIManager::instance().scaleRectangleToScreen(input.globalBounds());
    // Without this, a field left at 0 could agree with a place that is 0 as well.
    EXPECT_GT(place.x, 0);
    EXPECT_EQ(Stage::instance().focus()->position().x, place.x);
}

TEST_F(TextInputTest, TypedTextIsKeptVerbatimAndMaskedWhateverItSays) {
    EXPECT_EQ(password.text(), "Help");
    // The initial text is a hint to the player and is shown in the clear, even in a password
    // field.
    EXPECT_FALSE(password.showAsPassword());
    std::string announced;
    form.registerXEventListener(name, XTextInput::CHANGE_EVENT,
                                [&](XEvent& event) { announced = event.data.toText(); });

    // The typed word is the same as the hint and must still count as entered, and so be masked.
    // The other field gets the name of a key, which must not be translated.
    type(password, "Help");
    type(name, "SID_OK");
    savePng("widgets-input-open");
    // A tap on an empty spot closes the open field.
    tapAt({1500, 1000});
    savePng("widgets-input-closed");
    EXPECT_EQ(name.text(), "SID_OK");
    EXPECT_EQ(announced, "SID_OK");
    EXPECT_TRUE(password.showAsPassword());

    // Clearing the field brings the hint back, which must not be mistaken for something entered.
    type(password, "");
    EXPECT_TRUE(password.isInitialText());
    EXPECT_EQ(password.enteredText(), "");
}

TEST_F(TextInputTest, OneFieldHasTheFocusUntilATouchLandsElsewhere) {
    // A drag that merely ends on the field does not open it; the touch has to begin there.
    dragBetween({1500, 1000}, touchPoint(name));
    EXPECT_FALSE(name.isInputMode());

    int enters = 0;
    form.registerXEventListener(password, XTextInput::ENTER_EVENT, [&] { ++enters; });
    tap(name);
    // A second tap on an open field leaves it open.
    tap(name);
    EXPECT_TRUE(name.isInputMode());

    const auto pressTab = [this](bool shift) {
        input::pressKey(platform::keys::TAB, {.shift = shift});
        frame();
    };
    // With two fields, both directions lead to the other one and wrap around at the end. Five
    // steps from the name end on the password, which the enter key below relies on.
    for (const bool backwards : {false, false, true, true, false}) {
        const bool nameWasOpen = name.isInputMode();
        pressTab(backwards);
        EXPECT_EQ(name.isInputMode(), !nameWasOpen);
        EXPECT_EQ(password.isInputMode(), nameWasOpen);
    }
    key(platform::keys::ENTER);
    EXPECT_EQ(enters, 1);

    // The stage shrinks to a pixel while a field is open. After it has grown again, a touch
    // elsewhere must still close the field.
    resize(1, 1);
    resize(1280, 720);
    tapAt({1500, 1000});
    EXPECT_FALSE(password.isInputMode());
}

} // namespace
} // namespace quellan::test
