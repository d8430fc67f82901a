// Reads a font description and breaks a text into lines with it.

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

#include "fuzz/Fuzz.h"
#include "platform/Xml.h"
#include "system/UI/XText.h"
#include "system/UI/font/XBitmapFont.h"
#include "system/basic/ObjectHeap.h"
#include "system/gfx/texture/Texture2D.h"

using namespace quellan;

// The glyphs are the space, "a" and the euro sign, the characters that the target's text is made
// of, and the kerning pair is its "aa". Mutations of any of them therefore affect the layout.
std::vector<Bytes> test::fuzzSeeds() {
    constexpr std::string_view FONT = R"(<font><info size="32"/><common lineHeight="38" base="30"/><chars>
        <char id="32" x="0" y="0" width="0" height="0" xoffset="0" yoffset="0" xadvance="9"/>
        <char id="97" x="4" y="4" width="16" height="18" xoffset="-1" yoffset="12" xadvance="17"/>
        <char id="8364" x="24" y="4" width="20" height="24" xoffset="0" yoffset="6" xadvance="21"/>
        </chars><kernings><kerning first="97" second="97" amount="-1"/></kernings></font>)";
    return {Bytes(FONT.begin(), FONT.end())};
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string_view input(reinterpret_cast<const char*>(data), size);
    if (const auto description = platform::parseXml(input)) {
        XText::registerBitmapFont(make<XBitmapFont>("Fuzzed", make<Texture2D>(), *description));
        // The layout asks for the font by the name under which it has just been registered, so the
        // registration must come first.
        const Ref<XText> text = make<XText>(
            nullptr, inlineLayout(R"(<text font="Fuzzed" width="90" height="400" haligntext="block" shadow="true"/>)"));
        // Holds a three-byte character, a CR LF break, a word too long for the width of 90, and
        // 0xFF, a byte that never occurs in valid UTF-8.
        text->setPlainText("a aa\xE2\x82\xAC a\r\naaaaaaaaaaaaaaaaaaaaa \xFF a");
        text->updateVertices();
    }
    // Stands outside the condition, so that it also runs when the input was no XML.
    shutDownObjects();
    return 0;
}
