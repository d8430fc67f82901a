#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>

namespace quellan::platform {

/// The text of an input field with its caret and selection. Indexes count characters. The selection
/// runs between the anchor and the caret, in either direction.
class TextEditor {
public:
    /// Keeps a pasted book from stalling the game.
    static constexpr std::size_t MAX_LENGTH = 20000;

    explicit TextEditor(bool multiline) : mMultiline(multiline) {}

    bool multiline() const { return mMultiline; }
    void setMasked(bool masked) { mMasked = masked; }

    std::string text() const;
    /// A different text puts the caret at its end.
    void setText(std::string_view text);
    std::size_t length() const { return mText.size(); }
    /// What the field shows: masked, and with the composition at the caret.
    std::u32string shownText() const;

    std::size_t caret() const { return mCaret; }
    std::size_t anchor() const { return mAnchor; }
    std::size_t selectionBegin() const { return std::min(mAnchor, mCaret); }
    std::size_t selectionEnd() const { return std::max(mAnchor, mCaret); }
    bool hasSelection() const { return mAnchor != mCaret; }
    void select(std::size_t anchor, std::size_t caret);
    void moveCaret(std::size_t index, bool extendSelection) { select(extendSelection ? mAnchor : index, index); }
    void selectWordAt(std::size_t index);
    /// Empty in a masked field, which gives nothing away.
    std::string copySelection() const;

    /// The index one character or one word from the caret.
    std::size_t indexBefore(bool byWord) const;
    std::size_t indexAfter(bool byWord) const;

    /// Replaces the selection. Control characters are dropped, and a single line turns line breaks into blanks.
    void insert(std::string_view text);
    /// Erases the selection or, when there is none, from the caret to the index.
    void eraseTo(std::size_t index);

    /// Characters that an input method is composing: shown, but not yet part of the text.
    void setComposition(std::string_view text);
    std::size_t compositionLength() const { return mComposition.size(); }

private:
    std::u32string clean(std::string_view text) const;
    bool inWord(std::size_t index) const;

    bool mMultiline;
    bool mMasked = false;
    std::u32string mText;
    std::u32string mComposition;
    std::size_t mAnchor = 0;
    std::size_t mCaret = 0;
};

} // namespace quellan::platform
