/*
 * Connects a text editor to the stage: presses arrive through stage listeners, while keys, text,
 * drags and the wheel come through takeInput. Edits and selection changes end in caretMoved(),
 * which makes the caret visible again and asks for a repaint. The layout is a cache that
 * invalidate() drops and layout() rebuilds on demand. Scrolling is settled in updateScroll(), both
 * on each frame with focus and before painting, so hit tests and drawing share one text origin.
 */
#include "system/app/display/StageTextField.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "platform/paint/Canvas.h"
#include "platform/text/EditingKeys.h"
#include "support/Numbers.h"
#include "system/app/Stage.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

using Kind = platform::WindowEvent::Kind;

constexpr std::uint32_t BLINK_MILLISECONDS = 530;
constexpr platform::Paint SELECTION{0x58B7E0, 0.45};
constexpr platform::Paint SHADOW{0x505050};
constexpr Point SHADOW_OFFSET{1.414, 1.414}; // 2 pixels at 45 degrees
/// How far the caret and the selection reach above a line, as a share of the font size.
constexpr double HEADROOM = 0.1;

double caretWidth(int fontSize) {
    // The division is between integers, so size 12 gives 0 and is raised to 1, while size 28 gives
    // 2.
    return std::max(1, fontSize / 14);
}

} // namespace

void StageTextField::setUp() {
    StageObject::setUp();
    Stage& stage = Stage::instance();
    registerXEventListener(stage, Stage::MOUSE_DOWN, &StageTextField::onPress);
    registerXEventListener(stage, Stage::TOUCH_BEGIN, &StageTextField::onPress);
    registerXEventListener(stage, Stage::MOUSE_UP, &StageTextField::onRelease);
    registerXEventListener(stage, Stage::TOUCH_END, &StageTextField::onRelease);
    registerXEventListener(stage, Stage::ENTER_FRAME, &StageTextField::onFrame);
}

void StageTextField::onDispose() {
    // The field may be disposed when there is no stage any more, so this asks for an existing one
    // and goes on without it.
    if (Stage* stage = Stage::existing()) {
        stage->releaseFocus(*this);
    }
    StageObject::onDispose();
}

void StageTextField::invalidate() {
    // Text, size and format all shape the layout, so it goes with every request to repaint.
    // References obtained from layout() must not be kept across this call.
    mLayout.reset();
    StageObject::invalidate();
}

void StageTextField::setText(std::string_view text) {
    mEditor.setText(text);
    caretMoved();
}

void StageTextField::setMasked(bool masked) {
    // Masking changes the shown text and with it the widths, so the layout has to be rebuilt even
    // though the text itself is the same.
    mEditor.setMasked(masked);
    invalidate();
}

void StageTextField::setSelection(std::size_t anchor, std::size_t caret) {
    mEditor.select(anchor, caret);
    caretMoved();
}

void StageTextField::caretMoved() {
    mFollowCaret = true;
    // Restarting the blink with the caret lit keeps it visible while the user types or moves it.
    mCaretLit = true;
    mBlinkStart = Utils::timer();
    invalidate();
}

void StageTextField::focus() {
    Stage::instance().setFocus(this);
}

bool StageTextField::hasFocus() const {
    const Stage* stage = Stage::existing();
    return stage && stage->focus() == this;
}

void StageTextField::onFocusChange() {
    mSelecting = false;
    // Forgetting the last report makes the first frame with focus tell the window where the caret
    // is, even if it has not moved.
    mReportedCaret.reset();
    mEditor.setComposition({});
    caretMoved();
}

void StageTextField::onFrame() {
    if (!hasFocus()) {
        return;
    }
    // The caret is lit for the first 530 milliseconds after a move, dark for the next 530, and so
    // on. change() asks for a repaint only when the state flips, not on every frame.
    change(mCaretLit, (Utils::timer() - mBlinkStart) / BLINK_MILLISECONDS % 2 == 0);
    updateScroll();
    // Adding only the field's own position gives stage coordinates because the field is a direct
    // child of the layer.
    const Point caret = position() + textOrigin() + caretPosition();
    // The exchange stores the new place and returns the old one, so the window is told only about
    // a real move. An empty old value differs from any point.
    if (std::exchange(mReportedCaret, caret) != caret) {
        Stage::instance().window().setCaretArea(toInt(caret.x), toInt(caret.y), mFormat.size);
    }
}

bool StageTextField::takeInput(const platform::WindowEvent& event) {
    if (!visible()) {
        return false;
    }
    switch (event.kind) {
        case Kind::KeyDown:
            takeKey(event);
            return true;
        case Kind::TextInput:
        case Kind::TextComposition:
            edit(event);
            return true;
        case Kind::MouseMove:
            // A move counts only while a drag that began with a single press here goes on. The
            // anchor stays and the caret follows the pointer.
            if (mSelecting && event.buttonDown) {
                setSelection(mEditor.anchor(), indexAt(event));
                return true;
            }
            return false;
        case Kind::MouseWheel:
            return scrollBy(event);
        default:
            return false;
    }
}

void StageTextField::takeKey(const platform::WindowEvent& key) {
    // During a composition the keys belong to the input method.
    if (mEditor.compositionLength() > 0) {
        return;
    }
    // The edit comes first, so listeners of KEY_TAKEN see the text as the key left it, and CHANGE
    // reaches its listeners earlier.
    edit(key);
    dispatchXEvent(StageEvent(KEY_TAKEN, key));
}

void StageTextField::edit(const platform::WindowEvent& event) {
    // Caret moves, copying and composition pass through here too. Comparing with a copy of the
    // text makes CHANGE follow only when the text really differs.
    const std::string before = mEditor.text();
    if (event.kind == Kind::TextInput) {
        mEditor.insert(event.text);
    } else if (event.kind == Kind::TextComposition) {
        mEditor.setComposition(event.text);
    } else {
        platform::applyEditingKey(event, mEditor, layout(), Stage::instance().window());
    }
    caretMoved();
    if (mEditor.text() != before) {
        dispatchSimpleXEvent(CHANGE);
    }
}

bool StageTextField::scrollBy(const platform::WindowEvent& wheel) {
    // A refused wheel event is left for others, so a single line does not hold up scrolling around
    // it.
    if (!mEditor.multiline() || !frame().contains({wheel.x, wheel.y})) {
        return false;
    }
    // Without this, updateScroll() would pull the view back to the caret at once. The next
    // caretMoved() turns following on again.
    mFollowCaret = false;
    mScroll.y -= wheel.wheelDelta * layout().lineHeight();
    invalidate();
    return true;
}

void StageTextField::onPress(StageEvent& event) {
    const platform::WindowEvent& press = event.input();
    if (!visible() || !parent() || !touchArea().contains({press.x, press.y})) {
        return;
    }
    const std::size_t index = indexAt(press);
    focus();
    mEditor.setComposition({});
    // This has to come after focus(), since a focus change clears the flag in onFocusChange().
    // Only a single click can start a drag, so moving the pointer a little does not undo a word or
    // whole-text selection.
    mSelecting = press.clicks == 1;
    if (press.clicks == 1) {
        mEditor.moveCaret(index, press.shift);
    } else if (press.clicks == 2) {
        mEditor.selectWordAt(index);
    } else {
        mEditor.select(0, mEditor.length());
    }
    caretMoved();
}

void StageTextField::onRelease() {
    mSelecting = false;
}

const platform::TextLayout& StageTextField::layout() {
    if (!mLayout) {
        // The caret's width is held back from the box, so that a caret behind the last character
        // of a full line still fits.
        mLayout = mFormat.layOut(mEditor.shownText(), width() - caretWidth(mFormat.size), mEditor.multiline());
    }
    return *mLayout;
}

/// A single line is as high as its font needs, whatever the field's height.
Rectangle StageTextField::textArea() const {
    // The margin leaves room for strokes, caret and selection outside the nominal font size. At
    // size 12 it is 3, so a single line covers y from -3 to 15.
    const double margin = mFormat.size / 4.0;
    return {0, -margin, width(), margin + (mEditor.multiline() ? height() : mFormat.size + margin)};
}

/// A single line is usually moved down to centre it in a taller box, and that box is what the user aims at.
Rectangle StageTextField::touchArea() const {
    Rectangle area = frame();
    if (!mEditor.multiline()) {
        // A field 30 high with size 12 is aimed at 9 pixels above its frame. A box lower than the
        // font is not moved.
        area.y -= std::max(0.0, (height() - mFormat.size) / 2);
    }
    return area;
}

/// Several lines start with the room above them that the UI's own text has, so that nothing jumps on opening.
double StageTextField::topInset() const {
    return mEditor.multiline() ? mFormat.size * HEADROOM : 0;
}

Rectangle StageTextField::paintedArea() const {
    const Rectangle area = textArea();
    return {position().x, position().y + area.y, area.width, area.height};
}

std::size_t StageTextField::indexAt(const platform::WindowEvent& pointer) {
    // Undoes position, inset and scroll, in the reverse sense of how onFrame() builds the caret's
    // place on the stage.
    return layout().indexAt(Point{pointer.x, pointer.y} - position() - textOrigin());
}

Point StageTextField::caretPosition() {
    // Text being composed is shown at the caret, so the visible caret stands behind it.
    return layout().positionOf(mEditor.caret() + mEditor.compositionLength());
}

void StageTextField::updateScroll() {
    const Point room{width() - caretWidth(mFormat.size), std::max(height() - topInset(), layout().lineHeight())};
    // A field gets its real size only after its text, so the caret is followed for as long as nobody scrolls.
    if (mFollowCaret) {
        const Point caret = caretPosition();
        // Scrolls no further than needed. With room for 100 and the caret at 130, a scroll of 0
        // becomes 30; a scroll of 200, which hides the caret on the left, becomes 130.
        mScroll.x = std::min(std::max(mScroll.x, caret.x - room.x), caret.x);
        mScroll.y = std::min(std::max(mScroll.y, caret.y + layout().lineHeight() - room.y), caret.y);
    }
    // Stops at the end of the text: 300 wide in a room of 100 allows at most 200. For text smaller
    // than the room the limit is negative, and the outer maximum brings it to 0.
    mScroll.x = std::max(0.0, std::min(mScroll.x, layout().width() - room.x));
    mScroll.y = std::max(0.0, std::min(mScroll.y, layout().height() - room.y));
}

void StageTextField::paint(const platform::Canvas& canvas) {
    updateScroll();
    // Clipping comes before moving, so the window onto the text stays put while the text scrolls
    // beneath it.
    const platform::Canvas view = canvas.clipped(textArea()).moved(textOrigin());
    if (hasFocus()) {
        // Drawn ahead of the text so that the letters lie on top of the highlight.
        paintRange(view, mEditor.selectionBegin(), mEditor.selectionEnd(), false);
        paintRange(view, mEditor.caret(), mEditor.caret() + mEditor.compositionLength(), true);
    }
    if (mFormat.shadow) {
        view.drawText(layout(), SHADOW_OFFSET, SHADOW);
    }
    view.drawText(layout(), {}, {mFormat.color});
    if (hasFocus() && mCaretLit && !mEditor.hasSelection()) {
        const Point caret = caretPosition();
        view.fillRectangle(
            {caret.x, caret.y - mFormat.size * HEADROOM, caretWidth(mFormat.size), layout().lineHeight()},
            {mFormat.color});
    }
}

void StageTextField::paintRange(const platform::Canvas& canvas, std::size_t begin, std::size_t end, bool underline) {
    const platform::TextLayout& text = layout();
    for (const platform::TextLayout::Line& line : text.lines()) {
        // Skips lines that the range does not touch, and empty ranges altogether.
        if (end <= line.begin || begin > line.end || begin == end) {
            continue;
        }
        const Point from = text.positionOf(std::max(begin, line.begin));
        // A range that runs past this line ends at the line's right edge, because the position of
        // its end would be measured on another line. For a line from 5 to 10 and a range from 7 to
        // 20, the bar goes from 7 to that edge.
        const double width = (end < line.end ? text.positionOf(end).x : line.right) - from.x;
        if (underline) {
            canvas.fillRectangle({from.x, from.y + mFormat.size, width, caretWidth(mFormat.size)}, {mFormat.color});
        } else {
            canvas.fillRectangle({from.x, from.y - mFormat.size * HEADROOM, width, text.lineHeight()}, SELECTION);
        }
    }
}

} // namespace quellan
