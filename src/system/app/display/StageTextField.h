#pragma once

#include "platform/text/TextEditor.h"
#include "system/app/display/StageObject.h"
#include "system/app/display/TextFormat.h"

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string_view>

namespace quellan {

class StageEvent;

/// An editable text on the 2D layer, with caret, selection, clipboard, masking and input methods. While it has the
/// focus it takes the keys. It expects to be a direct child of the layer.
class StageTextField final : public StageObject {
public:
    /// The user changed the text.
    static constexpr EventType CHANGE = "StageTextField::change";
    /// A key has had its effect here. It is a `StageEvent`.
    static constexpr EventType KEY_TAKEN = "StageTextField::keyTaken";

    explicit StageTextField(bool multiline) : mEditor(multiline) {}

    const platform::TextEditor& editor() const { return mEditor; }
    void setText(std::string_view text);
    void setMasked(bool masked);
    void setSelection(std::size_t anchor, std::size_t caret);
    const TextFormat& format() const { return mFormat; }
    void setFormat(TextFormat format) { change(mFormat, format); }
    double textHeight() { return layout().height(); }

    void focus();
    bool hasFocus() const;

    Rectangle paintedArea() const override;
    void paint(const platform::Canvas& canvas) override;
    bool takeInput(const platform::WindowEvent& event) override;
    void onFocusChange() override;

private:
    void setUp() override;
    void onDispose() override;
    void invalidate() override;

    void onPress(StageEvent& event);
    void onRelease();
    void onFrame();
    void takeKey(const platform::WindowEvent& key);
    void edit(const platform::WindowEvent& event);
    bool scrollBy(const platform::WindowEvent& wheel);
    void caretMoved();

    const platform::TextLayout& layout();
    Rectangle textArea() const;
    Rectangle touchArea() const;
    double topInset() const;
    Point textOrigin() const { return Point{0, topInset()} - mScroll; }
    std::size_t indexAt(const platform::WindowEvent& pointer);
    Point caretPosition();
    void updateScroll();
    void paintRange(const platform::Canvas& canvas, std::size_t begin, std::size_t end, bool underline);

    platform::TextEditor mEditor;
    TextFormat mFormat;
    std::optional<platform::TextLayout> mLayout;
    Point mScroll;
    bool mFollowCaret = true;
    bool mSelecting = false;
    bool mCaretLit = true;
    std::int64_t mBlinkStart = 0;
    std::optional<Point> mReportedCaret;
};

} // namespace quellan
