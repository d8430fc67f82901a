/*
 * Puts each screen through a cycle of opening, optional steps, waiting for its contents, counting
 * its texts and closing. The first round inspects the layout and may save a picture. In English,
 * two more rounds compare their text counts, and a last opening is closed while the server holds
 * its answers back. `present` and `dismiss` frame each of these openings, so no screen is left
 * over for the next.
 */
#include "harness/app/Gallery.h"

#include <gtest/gtest.h>

#include <cstddef>
#include <cstdlib>
#include <stdexcept>
#include <string>
#include <utility>

#include "harness/UITest.h"
#include "screens/Root.h"
#include "support/Text.h"
#include "system/locale/LocalisationManager.h"

namespace quellan::test {
namespace {

GameOptions inTheTestsLanguage(GameOptions options) {
    // The parameter is null in a plain `TEST_F`, where `GetParam` must not be called.
    if (testing::UnitTest::GetInstance()->current_test_info()->value_param()) {
        options.language = Gallery::GetParam();
    }
    return options;
}

} // namespace

Gallery::Gallery(GameOptions options) : GameTest(inTheTestsLanguage(std::move(options))) {}

const char* Gallery::inLanguage(const char* english, const char* german) {
    return LocalisationManager::instance().language() == Languages::GERMAN ? german : english;
}

void Gallery::show(const std::string& name, const Opener& open, const Steps& steps) {
    SCOPED_TRACE(name);
    visit(open, steps, name);
    if (LocalisationManager::instance().language() != Languages::ENGLISH) {
        return; // The rest does not depend on the language.
    }
    // The first opening may have shown less, before its data was cached.
    const std::size_t textCount = visit(open, steps, {});
    EXPECT_EQ(visit(open, steps, {}), textCount) << "The third opening differs from the second";

    server.holdAll();
    dismiss(*present(open));
    // Let go only after `dismiss`, so that the answers arrive when the screen has already been
    // disposed of.
    server.releaseAll();
    server.settle();
    settle();
}

void Gallery::inspect(const std::string& name, const Target& target) {
    const std::string picture = name + "-" + LocalisationManager::instance().language().substr(0, 2);
    awaitContents(target);
    EXPECT_TRUE(layoutIsSound(*this, &target.resolve())) << picture;
    if (const char* wanted = std::getenv("QUELLAN_PICTURES_OF"); !wanted || contains(picture, wanted)) {
        savePng(picture);
    }
}

Ref<XScreen> Gallery::present(const Opener& open) {
    const Ref<XDisplayObject> opened = open();
    // An element within a screen stands for the screen around it. Null, or an element outside any
    // screen, ends in the exception below.
    Ref<XScreen> screen = !opened ? nullptr : as<XScreen>(opened) ? as<XScreen>(opened) : opened->ancestor<XScreen>();
    if (!screen) {
        throw std::runtime_error("The entry opened no screen");
    }
    if (!screen->parent()) {
        Root::addScreen(screen);
    }
    waitFor([&] { return screen->screenLoaded(); }, screen->className());
    return screen;
}

std::size_t Gallery::visit(const Opener& open, const Steps& steps, const std::string& inspectAs) {
    const Ref<XScreen> screen = present(open);
    if (steps) {
        awaitContents(screen);
        steps();
    }
    if (inspectAs.empty()) {
        awaitContents(screen);
    } else {
        inspect(inspectAs, screen);
    }
    // Counted once the contents have come and before `dismiss`, which disposes of the screen.
    const std::size_t textCount = texts(screen).size();
    dismiss(*screen);
    return textCount;
}

// Some lists build one row a frame.
void Gallery::awaitContents(const Target& target) {
    std::size_t textCount = 0;
    // Goes on as long as a pass adds texts. With 3 texts growing to 7, the first pass repeats; the
    // second starts and ends at 7 and is the last.
    do {
        textCount = texts(target).size();
        server.settle();
        settle();
    } while (texts(target).size() > textCount);
}

void Gallery::dismiss(XScreen& screen) {
    // Keeps the screen alive until `dispose`, even if closing drops the last other reference.
    const Ref<XScreen> held = &screen;
    screen.close();
    settle();
    screen.dispose(); // Some screens leave that to a game mode.
}

} // namespace quellan::test
