/*
 * Edits a text held as UTF-32, so that one index is one character, and converts from and to UTF-8
 * at the edges. Incoming text passes through `clean` before it is stored or shown. Changes end in
 * `select`, which clamps both ends of the selection to the text, and insertion and composing first
 * clear the selection through `eraseTo`.
 */
#include "platform/text/TextEditor.h"

#include <cstddef>
#include <utility>

#include "support/Text.h"

namespace quellan::platform {
namespace {

constexpr char32_t MASK = U'*';

bool isControl(char32_t character) {
    return character < 0x20 || (character >= 0x7F && character < 0xA0);
}

} // namespace

std::string TextEditor::text() const {
    return encodeUtf8(mText);
}

void TextEditor::setText(std::string_view text) {
    std::u32string characters = clean(text);
    // Setting the same text again leaves the caret, the selection and a running composition as
    // they are.
    if (characters != mText) {
        mText = std::move(characters);
        mComposition.clear();
        moveCaret(mText.size(), false);
    }
}

std::u32string TextEditor::shownText() const {
    std::u32string shown = mText;
    // Behind the caret, indexes in the shown text are larger than those in `mText` by the
    // composition's length.
    shown.insert(mCaret, mComposition);
    if (mMasked) {
        std::ranges::fill(shown, MASK);
    }
    return shown;
}

void TextEditor::select(std::size_t anchor, std::size_t caret) {
    mAnchor = std::min(anchor, mText.size());
    mCaret = std::min(caret, mText.size());
}

// Grows both ways from the index. In "ab cd", index 2 touches the first word from behind and
// selects 0 to 2; between two separators nothing is selected.
void TextEditor::selectWordAt(std::size_t index) {
    std::size_t begin = std::min(index, mText.size());
    std::size_t end = begin;
    while (begin > 0 && inWord(begin - 1)) {
        --begin;
    }
    while (end < mText.size() && inWord(end)) {
        ++end;
    }
    select(begin, end);
}

std::string TextEditor::copySelection() const {
    return mMasked ? "" : encodeUtf8(mText.substr(selectionBegin(), selectionEnd() - selectionBegin()));
}

/// A masked text is a single word, or the caret would show where its blanks are.
bool TextEditor::inWord(std::size_t index) const {
    return mMasked || std::u32string_view(U" \n.,;:!?@/()\"").find(mText[index]) == std::u32string_view::npos;
}

// By word, it skips separators and then stops at a word's start: in "ab cd", 5 leads to 3, and 3
// leads to 0.
std::size_t TextEditor::indexBefore(bool byWord) const {
    std::size_t index = mCaret > 0 ? mCaret - 1 : 0;
    while (byWord && index > 0 && (!inWord(index) || inWord(index - 1))) {
        --index;
    }
    return index;
}

// By word, it stops behind a word's end: in "ab cd", 0 leads to 2, and 2 leads to 5.
std::size_t TextEditor::indexAfter(bool byWord) const {
    std::size_t index = std::min(mCaret + 1, mText.size());
    while (byWord && index < mText.size() && (!inWord(index - 1) || inWord(index))) {
        ++index;
    }
    return index;
}

void TextEditor::insert(std::string_view text) {
    mComposition.clear();
    std::u32string characters = clean(text);
    // Returns before the erasing, so pasting nothing usable keeps the selection.
    if (characters.empty()) {
        return;
    }
    eraseTo(mCaret);
    // Cuts off what exceeds the limit: with 19998 characters present, 5 new ones shrink to 2. The
    // inner minimum keeps the unsigned subtraction from wrapping when `setText` has stored more
    // than the limit.
    characters.resize(std::min(characters.size(), MAX_LENGTH - std::min(MAX_LENGTH, mText.size())));
    mText.insert(mCaret, characters);
    moveCaret(mCaret + characters.size(), false);
}

void TextEditor::eraseTo(std::size_t index) {
    // Without a selection, one is made from the caret to the index, so that the same erase serves
    // both cases.
    if (!hasSelection()) {
        moveCaret(index, true);
    }
    mText.erase(selectionBegin(), selectionEnd() - selectionBegin());
    moveCaret(selectionBegin(), false);
}

void TextEditor::setComposition(std::string_view text) {
    mComposition = clean(text);
    // An empty composition only ends the composing and must not erase a selection.
    if (!mComposition.empty()) {
        eraseTo(mCaret);
    }
}

std::u32string TextEditor::clean(std::string_view text) const {
    // The pair goes first, or "\r\n" would become two line breaks.
    std::u32string characters = decodeUtf8(replaceAll(replaceAll(text, "\r\n", "\n"), "\r", "\n"));
    if (!mMultiline) {
        // A copied password or address often brings its line's end along.
        while (characters.ends_with(U'\n')) {
            characters.pop_back();
        }
        std::ranges::replace(characters, U'\n', U' ');
    }
    // Tabs are control characters themselves, so they must become blanks before the erasing below.
    std::ranges::replace(characters, U'\t', U' ');
    std::erase_if(characters, [](char32_t character) { return character != U'\n' && isControl(character); });
    return characters;
}

} // namespace quellan::platform
