// A node's named states, and its colour matrix.
#include <algorithm>
#include <cmath>
#include <utility>

#include "system/UI/XDisplayObject.h"

namespace quellan {
namespace {

// Splits a colour of the form 0xRRGGBB into factors from 0 to 1: 0xFF8000 gives 1, about 0.502 and
// 0. Bits above the lowest 24 are ignored.
void writeColorRow(double& red, double& green, double& blue, std::uint32_t color) {
    constexpr double FULL = 255;
    red = ((color >> 16) & 0xFF) / FULL;
    green = ((color >> 8) & 0xFF) / FULL;
    blue = (color & 0xFF) / FULL;
}

/// The state's values, without those that can lead into another state.
AttribList lookOf(const XState& state) {
    // Works on a copy, so the state itself keeps both keys for the next time it is entered
    // normally.
    AttribList look = state.getAttribs();
    std::erase_if(look, [](const LayoutAttrib& it) { return it.key == Attrib::Enable || it.key == Attrib::Template; });
    return look;
}

} // namespace

// The result points into mStates, so it must not be kept across anything that adds or removes
// states.
const XState* XDisplayObject::getState(std::string_view name) const {
    const auto found = std::ranges::find(mStates, name, &XState::name);
    return found == mStates.end() ? nullptr : &*found;
}

bool XDisplayObject::hasState(std::string_view name) const {
    // The default state counts as known even when no layout defines it, so that returning to it
    // always reaches the children.
    return name == XState::DEFAULT || getState(name) != nullptr;
}

void XDisplayObject::addState(XState state) {
    // Removing the namesake first keeps names unique, which matters because lookups stop at the
    // first match.
    std::erase_if(mStates, [&](const XState& other) { return other.name() == state.name(); });
    mStates.push_back(std::move(state));
}

void XDisplayObject::applyState(const XState& state) {
    // A state can name a template, which can change the node's states under our feet.
    const auto attribs = state.sharedAttribs();
    applyAttribs(*attribs);
}

void XDisplayObject::setState(std::string_view name) {
    if (name != mState) {
        enterState(name, false);
    }
}

// Applies the state even if it is the current one, throughout the subtree, and passes it on to the
// children even where this node doesn't know the name.
void XDisplayObject::forceState(std::string_view name) {
    enterState(name, true);
}

void XDisplayObject::enterState(std::string_view name, bool forced) {
    const bool known = hasState(name);
    if (const XState* state = getState(name); state && mApplyingState) {
        applyAttribs(lookOf(*state)); // Entered by another state's "enable": two of them could switch without end.
    } else if (state) {
        // Clears the flag on leaving the block, also when applying a value throws. Otherwise each
        // later state would be reduced to its look.
        const std::unique_ptr<bool, void (*)(bool*)> reset(&mApplyingState, [](bool* flag) { *flag = false; });
        mApplyingState = true;
        applyState(*state);
    }
    if (known) {
        invalidate();
    }
    // A name this node doesn't know stops here unless forced, though it still becomes the current
    // state below.
    if (known || forced) {
        mChildren.forEach([&](XDisplayObject& child) {
            // What is normal for a disabled child is to look disabled.
            const std::string_view its = name == XState::DEFAULT && !child.mEnabled ? XState::DISABLED : name;
            forced ? child.forceState(its) : child.setState(its);
        });
    }
    // Stored last, so when the state's own values lead into another state, the name of the outer
    // one remains.
    mState = name;
}

void XDisplayObject::setEnabled(bool enabled) {
    // Needed on its own, as setState() does nothing if the name is already current.
    invalidate();
    mEnabled = enabled;
    setState(enabled ? XState::DEFAULT : XState::DISABLED);
}

// Blends two states without changing the current one. This node needs both of them, but the
// children are asked in any case. At t = 0 the first state shows, at t = 1 the second; t is not
// clamped.
void XDisplayObject::lerpState(std::string_view from, std::string_view to, double t) {
    const XState* first = getState(from);
    const XState* second = first ? getState(to) : nullptr;
    if (second) {
        mixStates(*first, *second, t);
    }
    mChildren.forEach([&](XDisplayObject& child) { child.lerpState(from, to, t); });
}

void XDisplayObject::mixStates(const XState& first, const XState& second, double t) {
    const auto starts = first.sharedAttribs();
    const auto ends = second.sharedAttribs();
    for (const auto& [key, start] : *starts) {
        const auto end = std::ranges::find(*ends, key, &LayoutAttrib::key);
        // A value found in only one of the states has nothing to blend with and stays as it is on
        // the node.
        if (end == ends->end()) {
            continue;
        }
        // From 10 to 20 with t = 0.25 this gives 7.5 + 5 = 12.5. Values that are not numbers give
        // NaN and are left out below.
        const double mixed = start.toNumber() * (1 - t) + end->value.toNumber() * t;
        if (!std::isnan(mixed)) {
            applyValue(key, mixed);
        }
    }
}

// The matrix exists only once a colour needs it, because pushColor() skips nodes that have neither
// a matrix nor animations.
M3D& XDisplayObject::requireColorMatrix() {
    if (!mColorMatrix) {
        mColorMatrix = std::make_unique<M3D>();
    }
    return *mColorMatrix;
}

void XDisplayObject::setRed(std::uint32_t color) {
    // Stores the new colour and compares the old one in a single step. An unchanged colour returns
    // without creating a matrix; green and blue work the same way.
    if (std::exchange(mColorRed, color) != color) {
        M3D& matrix = requireColorMatrix();
        writeColorRow(matrix.m11, matrix.m12, matrix.m13, color);
    }
}

void XDisplayObject::setGreen(std::uint32_t color) {
    if (std::exchange(mColorGreen, color) != color) {
        M3D& matrix = requireColorMatrix();
        writeColorRow(matrix.m21, matrix.m22, matrix.m23, color);
    }
}

void XDisplayObject::setBlue(std::uint32_t color) {
    if (std::exchange(mColorBlue, color) != color) {
        M3D& matrix = requireColorMatrix();
        writeColorRow(matrix.m31, matrix.m32, matrix.m33, color);
    }
}

void XDisplayObject::setColorOffset(std::uint32_t color) {
    mColorOffset = color;
    // A zero offset needs no matrix of its own, but an existing matrix has to be written to clear
    // an earlier offset.
    if (color != 0 || mColorMatrix) {
        M3D& matrix = requireColorMatrix();
        writeColorRow(matrix.m41, matrix.m42, matrix.m43, color);
    }
}

} // namespace quellan
