/*
 * Types, pastes, composes and clicks in text fields through the stage's raw input, then checks the
 * text, the events and the drawn overlay. openField() makes a focused field, and the keys and the
 * mouse then act on it as they would for a user. Other tests look at how a field shares the
 * keyboard with InputManager, and one runs random edits against two invariants. The mouse
 * positions and line breaks in the tests rely on the box and font size set in openField().
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>

#include "harness/EventCounter.h"
#include "harness/FakeClock.h"
#include "harness/RawInput.h"
#include "system/app/Stage.h"
#include "system/app/display/StageTextField.h"
#include "system/input/DisplayListTextWrapper.h"
#include "system/input/InputManager.h"
#include "system/input/StageTextWrapper.h"
#include "system/utils/Utils.h"

namespace quellan::test {
namespace {

using namespace input;
namespace keys = platform::keys;

constexpr Modifiers CONTROL{.control = true};
constexpr Modifiers SHIFT{.shift = true};

Ref<StageTextWrapper> openField(std::string text, bool multiline = false) {
    auto wrapper = make<StageTextWrapper>(std::move(text), Rectangle{100, 100, 200, 60}, "", "default", multiline);
    wrapper->setFontSize(20);
    wrapper->focus();
    return wrapper;
}

// Sends text that is still being composed. The field shows it at the caret, but it is not part of
// text() until type() delivers the finished characters.
void compose(std::string text) {
    Stage::instance().dispatchInput({.kind = platform::WindowEvent::Kind::TextComposition, .text = std::move(text)});
}

TEST(TextInput, EditsByCharacterAndWord) {
    const auto field = openField("größer als");
    const EventCounter changes(*field, InputWrapper::CHANGE_EVENT);
    // Takes the last word and leaves the space before it: "größer als" becomes "größer ".
    pressKey(keys::BACKSPACE, CONTROL);
    type("€!");
    pressKey(keys::LEFT);
    pressKey(keys::BACKSPACE);
    EXPECT_EQ(field->text(), "größer !");
    pressKey(keys::HOME);
    // At the start of the text there is nothing to remove, and so no change is reported.
    pressKey(keys::BACKSPACE);
    // Selects up to the end of the word, without the space. Typing x gives "x !", and DELETE then
    // removes the space.
    pressKey(keys::RIGHT, {.shift = true, .control = true});
    type("x");
    pressKey(keys::DELETE);
    EXPECT_EQ(field->text(), "x!");
    // Word removal, typed text, BACKSPACE, replacement and DELETE make five. Typing "€!" counts as
    // one change, not two.
    EXPECT_EQ(changes.count(), 5);
}

TEST(TextInput, TheClipboardPastesCleanTextAndNeverGetsAPassword) {
    platform::Window& window = Stage::instance().window();
    const auto field = openField("");
    window.setClipboardText("one\r\ntwo\x07\n");
    // A field of one line turns the line break into a space and drops the control character and
    // the final break, which leaves "one two". The cut then takes its last letter.
    pressKey('V', CONTROL);
    pressKey(keys::LEFT, SHIFT);
    pressKey('X', CONTROL);
    EXPECT_EQ(field->text(), "one tw");
    EXPECT_EQ(window.clipboardText(), "o");

    field->setDisplayAsPassword(true);
    pressKey('A', CONTROL);
    pressKey('C', CONTROL);
    pressKey('X', CONTROL);
    // Copy and cut do nothing in a password field, so the clipboard keeps the earlier "o" and the
    // text stays whole.
    EXPECT_EQ(window.clipboardText(), "o");
    EXPECT_EQ(field->text(), "one tw");
    EXPECT_EQ(field->field().editor().shownText(), U"******");
}

TEST(TextInput, AComposedCharacterCountsWhenItIsFinished) {
    const auto field = openField("a");
    const EventCounter enters(*field, InputWrapper::ENTER_EVENT);
    compose("´");
    // ENTER belongs to the unfinished composition, so it neither changes the text nor raises an
    // event.
    pressKey(keys::ENTER);
    EXPECT_EQ(field->field().editor().shownText(), U"a´");
    EXPECT_EQ(field->text(), "a");
    type("é");
    EXPECT_EQ(field->field().editor().shownText(), U"aé");
    EXPECT_EQ(enters.count(), 0);
}

TEST(TextInput, SeveralLinesWrapAndTheArrowsCrossThem) {
    const auto field = openField("the first words wrap here", true);
    // HOME goes to the start of the wrapped line, not of the text, so the bracket lands before
    // "here".
    pressKey(keys::HOME);
    type("[");
    pressKey(keys::END);
    pressKey(keys::ENTER);
    // The caret is on the empty line after the break, in the first column. Two steps up cross the
    // "[here" line and reach the start of the text.
    pressKey(keys::UP);
    pressKey(keys::UP);
    type(">");
    EXPECT_EQ(field->text(), ">the first words wrap [here\n");
}

TEST(TextInput, TheMousePlacesTheCaretAndSelects) {
    const auto field = openField("red rock");
    pressMouse({101, 110});
    dragMouse({290, 110});
    releaseMouse({290, 110});
    EXPECT_EQ(field->field().editor().copySelection(), "red rock");
    // The second argument is the click count; a double click selects the word under the pointer.
    pressMouse({155, 110}, 2);
    EXPECT_EQ(field->field().editor().copySelection(), "rock");
}

TEST(TextInput, OnlyTheFocusedFieldHearsKeysAndReportsThemOnce) {
    InputManager::instance().init();
    keyDown(keys::LEFT);
    // Counts from here on, so the LEFT that is already held is not included.
    const EventCounter gameKeys(InputManager::instance(), KeyEvent::KEY_DOWN);
    const auto idle = openField("");
    // Opening this field takes the focus from the idle one, which must then stay silent.
    const auto focused = openField("");
    const EventCounter idleEnters(*idle, InputWrapper::ENTER_EVENT);
    const EventCounter enters(*focused, InputWrapper::ENTER_EVENT);
    const EventCounter tabs(*focused, InputWrapper::TAB_EVENT);
    pressKey(keys::ENTER);
    pressKey(keys::TAB);
    keyUp(keys::LEFT);
    EXPECT_EQ(enters.count(), 1);
    EXPECT_EQ(tabs.count(), 1);
    EXPECT_EQ(idleEnters.count(), 0);
    EXPECT_EQ(gameKeys.count(), 0);
    EXPECT_FALSE(InputManager::instance().isAnyKeyDown()) << "a key held before the field opened must not stick";

    // The field goes away inside its own event, which the dispatch has to survive. With no field
    // focused the game hears keys again, although the idle field still exists.
    focused->addXEventListener(InputWrapper::ENTER_EVENT, {focused, [&] { focused->dispose(); }});
    pressKey(keys::ENTER);
    EXPECT_EQ(Stage::instance().focus(), nullptr);
    pressKey('A');
    EXPECT_EQ(gameKeys.count(), 1);
}

TEST(TextInput, ALongLineScrollsToKeepTheCaretInViewAndTheCaretBlinks) {
    FakeClock clock;
    // The caret sits at the end, so the view scrolls to the 60 blanks and the caret is the only
    // ink in it.
    const auto field = openField("a line that is far too long for its field" + std::string(60, ' '));
    const auto ink = [] {
        return std::ranges::count_if(Stage::instance().window().overlay()->pixels, std::identity());
    };
    EXPECT_GT(ink(), 0);
    clock.frame(600);
    // Lets the stage notice that 600 ms have gone by and the caret is in the dark half of its
    // blink.
    Stage::instance().beginFrame();
    EXPECT_EQ(ink(), 0) << "only blanks are in view";
    pressKey(keys::HOME);
    EXPECT_GT(ink(), 500);
    field->dispose();
    EXPECT_EQ(Stage::instance().window().overlay(), nullptr);
}

TEST(TextInput, SurvivesAnyOrderOfEditsInAnyBox) {
    // Gives an index from 0 up to, but not including, the limit, provided that random() stays
    // below 1.
    const auto below = [](std::size_t limit) { return static_cast<std::size_t>(Utils::random() * limit); };
    const std::array<std::uint32_t, 13> codes{
        keys::LEFT,   keys::RIGHT, keys::UP, keys::DOWN, keys::HOME, keys::END, keys::BACKSPACE,
        keys::DELETE, keys::ENTER, 'A',      'C',        'V',        'X'};
    // Includes a character of four bytes, bytes that are not valid UTF-8, bare line breaks and
    // nothing at all.
    const std::array texts{"a", " ", "wide words ", "\xF0\x9F\x9A\x80", "\xFF\xC3", "\n\n", ""};
    for (const bool multiline : {false, true}) {
        const auto field = openField("", multiline);
        const platform::TextEditor& editor = field->field().editor();
        const std::function<void()> actions[] = {
            [&] { pressKey(codes[below(codes.size())], {.shift = below(3) == 0, .control = below(3) == 0}); },
            [&] { type(texts[below(texts.size())]); },
            [&] { compose(texts[below(texts.size())]); },
            [&] {
                pressMouse({100.0 + below(60), 100.0 + below(60)}, 1 + static_cast<int>(below(3)));
            },
            [&] {
                // Reaches from -50 to 349, and so beyond the box on every side.
                dragMouse({below(400) - 50.0, below(400) - 50.0});
            },
            [&] {
                // Width and height may be 0, so that layout has to cope with a box that holds no
                // character.
                field->setViewPort({100, 100, 1.0 * below(120), 1.0 * below(80)});
            },
            [&] { field->setDisplayAsPassword(below(4) == 0); },
        };
        for (int step = 0; step < 2000; ++step) {
            actions[below(std::size(actions))]();
            // Asked for its side effect: the field is laid out and drawn after every edit, not
            // just edited.
            Stage::instance().window().overlay();
            // The selection must not reach past the text, and the UTF-8 text must have as many
            // characters as the editor counts, even after invalid bytes.
            ASSERT_LE(editor.selectionEnd(), editor.length());
            ASSERT_EQ(characterCount(field->text()), editor.length());
        }
        field->dispose();
    }
}

TEST(TextInput, DisplayListFieldsHoldTheLockUntilAllAreGone) {
    InputManager& manager = InputManager::instance();
    manager.init();
    const auto first = make<DisplayListTextWrapper>();
    const auto second = make<DisplayListTextWrapper>();
    // One of the two holders is gone, but the lock is counted and stays on, so the press and the
    // right button below do not register.
    first->dispose();
    keyDown('A');
    setRightButton(true);
    EXPECT_FALSE(manager.isAnyKeyDown() || manager.isRightMouseDown());
    second->dispose();
    // The earlier press was not stored as held, so the same key counts as a new press now.
    keyDown('A');
    setRightButton(true);
    EXPECT_TRUE(manager.isAnyKeyDown() && manager.isRightMouseDown());
}

} // namespace
} // namespace quellan::test
