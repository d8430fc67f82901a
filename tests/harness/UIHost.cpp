/*
 * Brings the interface up in stages: the GPU context, then input, the root and the objects on the
 * frame clock, then the bitmap fonts, then the layout library. Later stages build on earlier ones,
 * so their order in the constructor matters. Files load while frames run, so a load is started and
 * then waited for with `waitFor` before its result is used. Screens opened later take the same
 * path through `awaitOpening`.
 */
#include "harness/UIHost.h"

#include <cstdint>
#include <optional>
#include <stdexcept>

#include "system/UI/XLibraryManager.h"
#include "system/UI/XText.h"
#include "system/UI/font/XBitmapFont.h"
#include "system/clock/ClockManager.h"
#include "system/clock/DisposeManager.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/input/InputManager.h"
#include "system/load/LoadingManager.h"
#include "system/load/XMLLoader.h"

namespace quellan::test {
namespace {

constexpr std::uint32_t BACKDROP_COLOR = 0xFF6B5A4A; // about that of the planet's ground

struct FontFile {
    const char* name;
    const char* description;
    double offsetX;
};
constexpr FontFile FONTS[] = {{"Font1", "xml/mons_font.xml", 284}, {"Font2", "xml/aeromatic_font.xml", 0}};

/// Draws each frame, as the application does.
class Painter : public BaseObject, public IClockObject, public Singleton<Painter> {
public:
    void update() override { RenderManager::instance().draw(); }
};

} // namespace

UIHost::UIHost(int width, int height, bool realPixels) : UIDriver(clock) {
    mGpu.emplace(realPixels ? TestGpu::REAL : TestGpu::NO_PIXELS, width, height);
    startEngine();
    loadFonts();
    loadLibrary("Library.xml");
}

UIHost::~UIHost() {
    // Reset by hand, because as a member `mGpu` would otherwise outlive this body and so go only
    // after `shutDownObjects`.
    mGpu.reset();
    shutDownObjects();
}

void UIHost::startEngine() {
    ClockManager& frameClock = ClockManager::instance();
    InputManager::instance().init();
    // These frames pass before `Painter` is on the clock, so it draws none of them.
    frames(InputManager::FRAMES_OF_MOUSE_ECHO);

    RenderManager::instance().setClearColor(BACKDROP_COLOR);
    root().init();
    frameClock.addClockObject(&Painter::instance());
    frameClock.addClockObject(&DisposeManager::instance());
}

void UIHost::loadFonts() {
    LoadingManager& assets = LoadingManager::instance();
    const Ref<Texture2D> texture = assets.getTexture("font/font.atf");
    for (const FontFile& font : FONTS) {
        make<XMLLoader>(font.description)->startTask();
        // Both parts must be there before the font is built, since the result of `getXML` is
        // dereferenced at once. The two fonts share the texture and differ in description and
        // offset: 284 for Font1, 0 for Font2.
        waitFor([&] { return texture->ready() && assets.hasData(font.description); }, font.description);
        XText::registerBitmapFont(
            make<XBitmapFont>(font.name, texture, *assets.getXML(font.description), font.offsetX));
    }
}

void UIHost::addLayoutFile(std::string_view file, std::string_view xml) {
    LoadingManager::instance().fetcher().addMemoryFile(root().layoutPath(file), xml);
}

void UIHost::loadLibrary(const std::string& file) {
    // Empty means no answer yet, which `false` could not express. The callback writes to this
    // local by reference, so the method has to wait for it before returning.
    std::optional<bool> complete;
    XLibraryManager::instance().loadLibraries({&file, 1}, Callback<bool>::unowned([&](bool ok) { complete = ok; }));
    waitFor([&] { return complete.has_value(); }, file);
    if (!*complete) {
        throw std::runtime_error("The library " + file + " cannot be loaded");
    }
}

void UIHost::awaitOpening(XScreen& screen) {
    if (!screen.parent()) {
        root().addChild(&screen);
    }
    waitFor([&] { return screen.screenLoaded(); }, screen.className());
    settle();
}

} // namespace quellan::test
