// How a node reads layout tags, templates, attributes and states.
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "support/Log.h"
#include "system/UI/XDisplayObject.h"
#include "system/UI/XLibraryManager.h"
#include "system/UI/layout/AttribValue.h"
#include "system/UI/layout/TemplateGuard.h"

namespace quellan {
namespace {

/// The fraction that a text such as "50%" stands for.
std::optional<double> percentage(const Value& value) {
    const std::string_view text = value.textView();
    const std::size_t sign = text.find('%');
    // No sign means the value is absolute, which the caller tells apart by the empty result.
    if (sign == std::string_view::npos) {
        return std::nullopt;
    }
    // Anything after the sign is ignored: "50%" gives 50 * 0.01 = 0.5.
    return parseNumber(text.substr(0, sign)) * 0.01;
}

// Goes the opposite way to percentage(): a relative size of 0.5 becomes "50%", which applyValue()
// reads back as relative. NaN marks an unset relative size, and then the absolute number is
// returned.
Value sizeValue(double absolute, double relative) {
    return std::isnan(relative) ? Value(absolute) : Value(numberToText(relative * 100) + "%");
}

// Only text is parsed as JSON. A value that already has another type passes through unchanged, and
// text that does not parse throws with the parser's message.
Value parseData(const Value& value) {
    if (!value.isText()) {
        return value;
    }
    std::string error;
    std::optional<Value> data = Value::parse(value.textView(), &error);
    if (!data) {
        throw std::runtime_error("The data attribute is not JSON: " + error);
    }
    return std::move(*data);
}

} // namespace

// The order sets the precedence. Template values come first so that the tag's own attributes
// overwrite them, and child tags come last so that they can refine children which the template has
// already added.
void XDisplayObject::readXML(const LayoutTag& tag) {
    applyTemplate(tag.templateList);
    applyXMLAttribs(tag);
    readChildTags(tag.children);
}

// Takes a comma-separated list and applies it from left to right, so a later template overwrites
// an earlier one. Empty entries are skipped: "a,,b" applies "a", drops one comma, then applies
// "b". Spaces are not trimmed and count as part of the name.
void XDisplayObject::applyTemplate(std::string_view names) {
    while (!names.empty()) {
        // Without a comma find() returns npos, and the minimum turns that into the rest of the
        // text.
        const std::size_t length = std::min(names.find(','), names.size());
        if (length > 0) {
            applyTemplateNamed(names.substr(0, length));
        }
        // Steps over the name and its comma. The last name has no comma, so the limit keeps
        // remove_prefix() within the view.
        names.remove_prefix(std::min(length + 1, names.size()));
    }
}

// Applies the templates that this one builds on, then its child tags, then its own values, so a
// derived template overrides its bases.
void XDisplayObject::applyTemplateNamed(std::string_view name) {
    const XTemplate* found = context().getTemplate(name);
    // An unknown name is logged and skipped, and the rest of the list and the tag are still
    // applied.
    if (!found) {
        logWarning("Unknown template \"{}\" in {}", name, context().fileName());
        return;
    }
    // Has to live until the method ends, because the bases and the child tags below can apply
    // further templates while this one is still in progress.
    const TemplateGuard guard(XLibraryManager::instance().templateStack(), *found);
    if (const Value* bases = found->getAttrib(Attrib::Template)) {
        applyTemplate(bases->textView());
    }
    // Child and state tags are read before the values, so that an "enable" value, which enters a
    // state, already finds the template's states and children.
    readChildTags(found->attachedXML());
    for (const auto& [key, value] : found->getAttribs()) {
        // The bases were applied above. Passing this key on would apply them again, over the
        // values set so far.
        if (key != Attrib::Template) {
            applyValue(key, value);
        }
    }
}

void XDisplayObject::applyXMLAttribs(const LayoutTag& tag) {
    // A tag without a name keeps the current one, such as a name that a template has set.
    if (!tag.name.empty()) {
        setName(tag.name);
    }
    applyAttribs(tag.attribs);
}

// List order matters where keys overlap: "scale" followed by "scaleX" leaves the x scale at the
// second value, while the reverse order overwrites it.
void XDisplayObject::applyAttribs(const AttribList& attribs) {
    for (const auto& [key, value] : attribs) {
        applyValue(key, value);
    }
}

// A tag has three possible meanings: a state of this node, more settings for a child that already
// has that name, or a new child. The second lets a layout adjust one child of a template without
// repeating the others.
void XDisplayObject::readChildTags(const std::vector<LayoutRef>& tags) {
    for (const LayoutRef& tag : tags) {
        // Tested first, since a state has a name too and could otherwise be taken for a child.
        if (tag->spelling == "state") {
            readStateTag(*tag);
        } else if (XDisplayObject* namesake = tag->name.empty() ? nullptr : getChildByName(tag->name)) {
            namesake->readXML(*tag);
        } else {
            addElement(*tag);
        }
    }
}

// A state that already exists is read again in place, so values from a template's state stay
// unless this tag overwrites them. addState(), by contrast, replaces the whole state.
void XDisplayObject::readStateTag(const LayoutTag& tag) {
    const auto namesake = std::ranges::find(mStates, tag.name, &XState::name);
    if (namesake == mStates.end()) {
        mStates.emplace_back(tag);
    } else {
        namesake->readXML(tag);
    }
}

// clang-format off
void XDisplayObject::applyValue(Attrib key, const Value& value) {
    const auto number = [&] { return attribNumber(value); };
    // Chooses the setter by the form of the value: "50%" calls the relative one with 0.5, and 50
    // the absolute one with 50. The number is only read in the absolute case.
    const auto length = [&](auto setRelative, auto setAbsolute) {
        const std::optional<double> fraction = percentage(value);
        fraction ? (this->*setRelative)(*fraction) : (this->*setAbsolute)(number());
    };
    using Self = XDisplayObject;
    switch (key) {
        case Attrib::Name:              return setName(value.toText());
        case Attrib::Template:          return applyTemplate(value.toText());
        case Attrib::X:                 return setX(number());
        case Attrib::Y:                 return setY(number());
        case Attrib::Width:             return length(&Self::setRelativeWidth, &Self::setWidth);
        case Attrib::Height:            return length(&Self::setRelativeHeight, &Self::setHeight);
        case Attrib::PivotX:            return length(&Self::setRelativePivotX, &Self::setPivotX);
        case Attrib::PivotY:            return length(&Self::setRelativePivotY, &Self::setPivotY);
        case Attrib::AspectRatio:       return setAspectRatio(number());
        case Attrib::Fillscreen:        return setFillscreen(value.truthy());
        case Attrib::Scale:             return setScale(number());
        case Attrib::ScaleX:            return setScaleX(number());
        case Attrib::ScaleY:            return setScaleY(number());
        case Attrib::HAlign:            return setHAlign(alignByName(value.textView()));
        case Attrib::VAlign:            return setVAlign(alignByName(value.textView()));
        case Attrib::Margin:            return setMargin(number());
        case Attrib::MarginLeft:        return setMarginLeft(number());
        case Attrib::MarginRight:       return setMarginRight(number());
        case Attrib::MarginTop:         return setMarginTop(number());
        case Attrib::MarginBottom:      return setMarginBottom(number());
        case Attrib::Rotation:          return setRotation(number());
        case Attrib::Alpha:             return setAlpha(number());
        case Attrib::Color:             return setColor(attribColor(value));
        // The three channel keys each take a whole colour, not a single intensity: it becomes that
        // channel's row in the colour matrix.
        case Attrib::Red:               return setRed(attribColor(value));
        case Attrib::Green:             return setGreen(attribColor(value));
        case Attrib::Blue:              return setBlue(attribColor(value));
        case Attrib::ColorOffset:       return setColorOffset(attribColor(value));
        case Attrib::Visible:           return setVisible(value.truthy());
        case Attrib::Enable:            return setEnabled(value.truthy());
        case Attrib::Clickable:         return setClickable(value.truthy());
        case Attrib::ClickableChildren: return setClickableChildren(value.truthy());
        case Attrib::Clip:              return setClip(value.truthy());
        case Attrib::Shadow:            return setShadow(value.truthy());
        case Attrib::Slide:             return setSlide(value.truthy());
        case Attrib::Drag:              return setDrag(value.truthy());
        case Attrib::Drop:              return setDrop(value.truthy());
        case Attrib::InScene:           return setInScene(value.truthy());
        case Attrib::Highlight:         return setHighlight(value.truthy());
        case Attrib::Tooltip:           return setTooltip(value.toText());
        case Attrib::Animation:         return setAnimation(value.toText());
        // Can throw, as parseData() rejects text that is not JSON.
        case Attrib::Data:              return setData(parseData(value));
        case Attrib::RendererClass:     return setRendererClass(value.toText());
        // Keys not listed here are ignored, whereas getAttribValue() throws for them.
        default:                        return;
    }
}

// Reads back what applyValue() sets. A new key needs a case in both switches.
Value XDisplayObject::getAttribValue(Attrib key) const {
    switch (key) {
        case Attrib::Name:              return mName;
        // Applied templates leave only their effects on the node, not their names, so there is
        // nothing to report.
        case Attrib::Template:          return {};
        case Attrib::X:                 return mX;
        case Attrib::Y:                 return mY;
        // A relative size comes back as a percentage and not as the resolved number, so setting
        // the result on another node keeps it relative.
        case Attrib::Width:             return sizeValue(mWidth, mRelativeWidth);
        case Attrib::Height:            return sizeValue(mHeight, mRelativeHeight);
        // Unlike the sizes, a relative pivot is reported as the absolute number that calcBounds()
        // last stored.
        case Attrib::PivotX:            return mPivotX;
        case Attrib::PivotY:            return mPivotY;
        case Attrib::AspectRatio:       return mAspectRatio;
        case Attrib::Fillscreen:        return mFillscreen;
        // Setting the scale writes both axes, but reading it returns the x axis, which differs
        // from y once they have been set separately.
        case Attrib::Scale:
        case Attrib::ScaleX:            return mScaleX;
        case Attrib::ScaleY:            return mScaleY;
        case Attrib::HAlign:            return alignName(mHAlign);
        case Attrib::VAlign:            return alignName(mVAlign);
        case Attrib::Margin:            return mMargin;
        case Attrib::MarginLeft:        return mMarginLeft;
        case Attrib::MarginRight:       return mMarginRight;
        case Attrib::MarginTop:         return mMarginTop;
        case Attrib::MarginBottom:      return mMarginBottom;
        case Attrib::Rotation:          return mRotation;
        case Attrib::Alpha:             return mAlpha;
        case Attrib::Color:             return mColor;
        case Attrib::Red:               return mColorRed;
        case Attrib::Green:             return mColorGreen;
        case Attrib::Blue:              return mColorBlue;
        case Attrib::ColorOffset:       return mColorOffset;
        case Attrib::Visible:           return mVisible;
        case Attrib::Enable:            return mEnabled;
        case Attrib::Clickable:         return mClickable;
        case Attrib::ClickableChildren: return mClickableChildren;
        case Attrib::Clip:              return mClip;
        case Attrib::Shadow:            return mShadow;
        case Attrib::Slide:             return mSlide;
        case Attrib::Drag:              return mDrag;
        case Attrib::Drop:              return mDrop;
        case Attrib::InScene:           return mInScene;
        case Attrib::Highlight:         return mHighlight;
        case Attrib::Tooltip:           return mTooltipText;
        case Attrib::Animation:         return mAnimation;
        case Attrib::Data:              return mData;
        case Attrib::RendererClass:     return mRendererClass;
        default: throw std::invalid_argument("Unhandled attrib: " + std::string(attribName(key)));
    }
}
// clang-format on

} // namespace quellan
