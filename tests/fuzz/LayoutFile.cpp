// Reads a layout file, builds its screen, lays it out and switches its states.

#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "fuzz/Fuzz.h"
#include "platform/Xml.h"
#include "system/UI/XLibrary.h"
#include "system/UI/layout/LayoutFile.h"
#include "system/basic/ObjectHeap.h"

using namespace quellan;

namespace {

// Takes a parsed layout through what a screen goes through in use. Nothing is checked here: a
// fault shows itself as a crash, a hang or an exception that the caller does not catch.
void build(const LayoutFile& layout) {
    const Ref<XLibrary> screen = make<XLibrary>();
    screen->setContext(screen);
    // Templates go in before the screen is read, because its tags refer to them by name, as the
    // seed's button does with "tA,tB".
    for (const LayoutRef& tag : layout.templates) {
        screen->addTemplate(XTemplate(*tag));
    }
    if (layout.screen) {
        screen->readXML(*layout.screen);
    }
    screen->update();
    // The states are asked for whether or not the layout defines them. In the seed only the slider
    // has "start" and "default", and only tA has "pressed".
    screen->lerpState("start", "default", 0.5);
    for (const char* state : {"pressed", "disabled", "normal"}) {
        screen->forceState(state);
        screen->update();
    }
}

} // namespace

// One seed with a template built on another, a tag using two templates, a list with a preloader
// and a state that brings in a template, so that mutations can reach these combinations.
std::vector<Bytes> test::fuzzSeeds() {
    constexpr std::string_view LAYOUT = R"(<data><library><sheet name="s" atlas="s.atlas"/>
        <imports><lib>Other.xml</lib></imports><templates>
        <template name="tA" width="50%" height="80" pivotX="112%"><state name="pressed" enable="false"/></template>
        <template name="tB" template="tA" red="0x102030"><image name="uiImg" nss="1, 1, 2, 2" image="x"/></template>
        </templates></library><screen width="900" aspectRatio="2" data='{"a":[1]}' clip="true">
        <button template="tA,tB" halign="right" animation="glow"><text name="uiLabel" text="Hi"/></button>
        <list width="100" height="100" listAlign="horizontal" gap="4" preloader="tB"><container template="tA"/></list>
        <slider rotation="30"><state name="start" x="9"/><state name="default" x="0" template="tB"/></slider>
        <check/><input initialText="a"/><graph thickness="2"/><hook/></screen></data>)";
    return {Bytes(LAYOUT.begin(), LAYOUT.end())};
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (const auto xml = platform::parseXml({reinterpret_cast<const char*>(data), size})) {
        // Catches runtime errors only. A logic error such as std::out_of_range is no refusal and
        // escapes as a find.
        try {
            build(readLayoutFile(*xml));
        } catch (const std::runtime_error&) {
            // The way in which a faulty layout is refused.
        }
    }
    // Reached after a refused layout too, when the screen may be only half built.
    shutDownObjects();
    return 0;
}
