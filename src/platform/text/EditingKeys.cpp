/*
 * Turns one key press into calls on the editor. A key that moves the caret is first resolved to an
 * index, using the layout for lines and the editor for characters and words. Otherwise the
 * clipboard shortcuts are tried, then erasing and the line break. The first match wins, and a key
 * that matches nothing leaves the editor alone.
 */
#include "platform/text/EditingKeys.h"

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>

#include "platform/paint/TextLayout.h"
#include "platform/text/TextEditor.h"
#include "platform/window/Keys.h"
#include "platform/window/Window.h"

namespace quellan::platform {
namespace {

// Aims at the middle of the neighbouring line. With a line height of 20 and the caret at y 40, up
// looks at y 30 and down at y 70. A target above the first line gives the start of the text, one
// below the last line its end.
std::size_t indexOnNeighbouringLine(const TextEditor& editor, const TextLayout& layout, int direction) {
    const Point target = layout.positionOf(editor.caret()) + Point{0, layout.lineHeight() * (direction + 0.5)};
    if (target.y < 0) {
        return 0;
    }
    return target.y > layout.height() ? editor.length() : layout.indexAt(target);
}

/// Where the key sends the caret, if it is one that moves it.
std::optional<std::size_t> caretTarget(const WindowEvent& key, const TextEditor& editor, const TextLayout& layout) {
    // Without shift, left and right collapse a selection to its edge instead of stepping from the
    // caret: with 2 to 5 selected, left gives 2 and right gives 5.
    const bool leavesSelection = editor.hasSelection() && !key.shift;
    switch (key.keyCode) {
        case keys::LEFT:
            return leavesSelection ? editor.selectionBegin() : editor.indexBefore(key.control);
        case keys::RIGHT:
            return leavesSelection ? editor.selectionEnd() : editor.indexAfter(key.control);
        case keys::UP:
            return indexOnNeighbouringLine(editor, layout, -1);
        case keys::DOWN:
            return indexOnNeighbouringLine(editor, layout, 1);
        case keys::HOME:
            return key.control ? 0 : layout.lineAt(editor.caret()).begin;
        case keys::END:
            return key.control ? editor.length() : layout.lineAt(editor.caret()).end;
        default:
            return std::nullopt;
    }
}

bool copy(const TextEditor& editor, Window& window) {
    const std::string selection = editor.copySelection();
    if (!selection.empty()) {
        window.setClipboardText(selection);
    }
    return !selection.empty();
}

} // namespace

void applyEditingKey(const WindowEvent& key, TextEditor& editor, const TextLayout& layout, Window& window) {
    const auto shortcut = [&](std::uint32_t code) { return key.control && !key.alt && key.keyCode == code; };
    const auto shifted = [&](std::uint32_t code) { return key.shift && key.keyCode == code; };

    if (const auto target = caretTarget(key, editor, layout)) {
        editor.moveCaret(*target, key.shift);
    } else if (shortcut('A')) {
        editor.select(0, editor.length());
    } else if (shortcut('C') || shortcut(keys::INSERT)) {
        copy(editor, window);
    } else if (shortcut('X') || shifted(keys::DELETE)) {
        // Erases only what was copied, so a cut in a masked field, whose copy is empty, keeps the
        // text. As there is a selection here, `eraseTo` ignores its index.
        if (copy(editor, window)) {
            editor.eraseTo(editor.caret());
        }
    } else if (shortcut('V') || shifted(keys::INSERT)) {
        editor.insert(window.clipboardText());
    } else if (key.keyCode == keys::BACKSPACE) {
        editor.eraseTo(editor.indexBefore(key.control));
    } else if (key.keyCode == keys::DELETE) {
        editor.eraseTo(editor.indexAfter(key.control));
    } else if (key.keyCode == keys::ENTER && editor.multiline()) {
        editor.insert("\n");
    }
}

} // namespace quellan::platform
