#pragma once

#include <gtest/gtest.h>

#include <cstddef>
#include <functional>
#include <string>

#include "harness/app/Game.h"
#include "system/UI/XScreen.h"

namespace quellan::test {

/// The gallery: what every screen has to stand, in the whole client with the stand-in's data. One test starts one
/// client for all of its entries, and runs once for each language, since what is on screen keeps the one it opened in:
///
///     TEST_P(Gallery, Trade) {
///         show("market", [] { return make<Market>(); });
///         show("colony", [] { return Colony::find(1)->openSelector(); });
///         tap("uiBtMap");
///         inspect("radar", "uiRightBlockContent");
///     }
///
/// With QUELLAN_PICTURES=1 each entry is saved as `shots/<name>-en.png` and `-de.png` in the build folder, and with
/// QUELLAN_PICTURES_OF=<text> as well only those whose file name contains the text.
class Gallery : public GameTest, public testing::WithParamInterface<const char*> {
public:
    static auto languages() { return testing::Values("en-US", "de-DE"); }

protected:
    /// Gives a screen, or an element within one. A screen without a parent is put on the screens layer.
    using Opener = std::function<Ref<XDisplayObject>()>;
    /// Leads from the opened screen to the view in question, such as one of its tabs.
    using Steps = std::function<void()>;

    /// What the game's operator would write to the players.
    static const char* inLanguage(const char* english, const char* german);

    /// A test without a parameter runs in the language of the options.
    explicit Gallery(GameOptions options = {});

    /// Opens the screen, inspects it and closes it. It must then show as many texts at each
    /// further opening, and survive being closed while its first requests are on their way.
    void show(const std::string& name, const Opener& open, const Steps& steps = {});
    /// Checks the layout of what is on screen already, in three window shapes, and saves the picture.
    void inspect(const std::string& name, const Target& target);

private:
    Ref<XScreen> present(const Opener& open);
    /// Returns how many texts the screen showed.
    std::size_t visit(const Opener& open, const Steps& steps, const std::string& inspectAs);
    void awaitContents(const Target& target);
    void dismiss(XScreen& screen);
};

} // namespace quellan::test
