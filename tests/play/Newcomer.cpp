/*
 * Plays the opening of the game by tapping what is on screen, from the login to the first route
 * sent to the server. Taps pass through the virtual tapUpon, so a subclass can observe or record
 * them. Each tap ends in rest(), so the next decision is made on a settled screen.
 */
#include "Newcomer.h"

#include <cstdint>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "harness/LayoutCheck.h"

namespace quellan::test {
namespace {

constexpr int MAX_GUIDED_MOVES = 30;
constexpr std::uint32_t LOAD_PATIENCE_MS = 60'000;

GameOptions withGuide(GameOptions options) {
    options.quietGuide = false;
    return options;
}

} // namespace

Newcomer::Newcomer(GameOptions options) : Game(withGuide(std::move(options))) {}

void Newcomer::playFirstMinutes() {
    pushButton("uiBtPlay");
    waitForElement("uiTxtServerName");
    pushButton("uiBtOk");
    waitForElement("uiBtColony");
    pushButton("uiBtOk");
    waitFor([] { return shown("uiWelcomeContent") != nullptr; }, "the slideshow", LOAD_PATIENCE_MS);
    rest();
    // The server's count is read before every move, so the loop gives up only after 30 moves
    // without a route.
    for (int move = 0; server.count("route/send") == 0; ++move) {
        if (move == MAX_GUIDED_MOVES) {
            throw std::runtime_error("The guide does not lead to a first route");
        }
        followGuide();
    }
}

void Newcomer::followGuide() {
    // The slideshow is tested first because its tap also lands on uiBtFinish, but with the content
    // as landmark.
    if (shown("uiWelcomeContent")) {
        tapUpon(element("uiWelcomeContent"), touchPoint("uiBtFinish"));
    } else if (shown("uiBtFinish")) {
        pushButton("uiBtFinish");
    } else if (shown("uiBtHowTo")) {
        tapUpon(element("uiTxtMessage"), touchPoint("uiBtHowTo"));
    } else {
        tapUpon(element("uiTxtTutorialStep"), drawnBox(element("uiTutRing1")).centre());
    }
}

void Newcomer::pushButton(std::string_view path) {
    XDisplayObject& button = waitForElement(path);
    tapUpon(button, touchPoint(button));
}

// The landmark is ignored here and serves overriding methods.
void Newcomer::tapUpon(XDisplayObject&, Point point) {
    tapAt(point);
    rest();
}

void Newcomer::rest() {
    for (int i = 0; i < 50; ++i) {
        frame(50);
    }
    settle();
}

} // namespace quellan::test
