#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "harness/TestGpu.h"
#include "harness/UIDriver.h"
#include "system/UI/XScreen.h"
#include "system/UI/XUIManager.h"

namespace quellan::test {

/// A screen that only shows a layout file.
class LayoutScreen : public XScreen {
public:
    explicit LayoutScreen(std::string file, bool singleton = false) : XScreen(singleton), mFile(std::move(file)) {}

    std::string_view className() const override { return "test::LayoutScreen"; }

protected:
    void setUp() override {
        XScreen::setUp();
        load(mFile);
    }

private:
    std::string mFile;
};

namespace detail {
/// A base, because the clock has to stand before the driver.
struct ClockHolder {
    FakeClock clock;
};
} // namespace detail

/// The interface on its own, without the game: a headless stage, the GPU context, input, the game's fonts and the
/// shared layout library, running on a fake clock. It draws on the null back end unless pictures are wanted.
class UIHost : public detail::ClockHolder, public UIDriver {
public:
    static constexpr int DEFAULT_WIDTH = 1280;
    static constexpr int DEFAULT_HEIGHT = 720;

    explicit UIHost(int width = DEFAULT_WIDTH, int height = DEFAULT_HEIGHT, bool realPixels = wantsPictures());
    /// Shuts every object down, while the clock still stands.
    ~UIHost() override;

    TestGpu& gpu() { return *mGpu; }
    static XUIManager& root() { return XUIManager::instance(); }

    /// From now on "ui/" + `file` holds this text.
    static void addLayoutFile(std::string_view file, std::string_view xml);
    void loadLibrary(const std::string& file);

    /// Builds an element from a tag, puts it on the root and draws it once.
    template <class T = XDisplayObject>
    T& show(std::string_view tag) {
        XDisplayObject* built = root().addElement(*inlineLayout(tag));
        frame();
        return dynamic_cast<T&>(*built);
    }

    /// Makes a screen, puts it on the root unless it has placed itself, and waits until it is fully open.
    template <class Screen, class... Args>
    Ref<Screen> open(Args&&... args) {
        Ref<Screen> screen = make<Screen>(std::forward<Args>(args)...);
        awaitOpening(*screen);
        return screen;
    }

private:
    void startEngine();
    void loadFonts();
    void awaitOpening(XScreen& screen);

    std::optional<TestGpu> mGpu;
};

} // namespace quellan::test
