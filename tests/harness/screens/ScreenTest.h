#pragma once

#include <string>
#include <utility>

#include "harness/FakeServer.h"
#include "harness/UITest.h"
#include "harness/screens/FakeGameModes.h"
#include "screens/Root.h"

namespace quellan::test {

namespace detail {
/// A base, because these have to outlive the objects of the interface.
struct ScreenSurroundings {
    FakeServer server;
    FakeGameModes modes;
};
} // namespace detail

/// The fixture for tests of game screens: the interface with the root screen's layers shown, a scripted server and
/// stand-in game modes, but no loading screen, overlay or world.
class ScreenTest : public detail::ScreenSurroundings, public UITest {
protected:
    explicit ScreenTest(int width = DEFAULT_WIDTH, int height = DEFAULT_HEIGHT);

    /// Only needed after a test has disposed the root screen.
    void showRoot();

    /// Makes a screen, puts it on the screens layer and waits until it is fully open.
    template <class Screen, class... Args>
    Ref<Screen> open(Args&&... args) {
        return present(make<Screen>(std::forward<Args>(args)...));
    }
    /// The same for a screen from a factory. One that has placed itself stays where it is.
    template <class Screen>
    Ref<Screen> present(Ref<Screen> screen) {
        awaitLayout(*screen);
        settle();
        return screen;
    }

    /// The toast's message; empty while none shows.
    std::string toast();

private:
    void awaitLayout(XScreen& screen);
};

} // namespace quellan::test
