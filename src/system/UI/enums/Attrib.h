#pragma once

// The attribute keys of the layout format. Keys are looked up once, when a file is read; from then on elements
// switch on the enumeration. An element class with a key of its own adds it to this list.

#include <cstdint>
#include <optional>
#include <string_view>

namespace quellan {

// clang-format off
#define QUELLAN_ATTRIBS(KEY) \
    /* every element */ \
    KEY(Name, "name") KEY(Template, "template") KEY(X, "x") KEY(Y, "y") KEY(Width, "width") KEY(Height, "height") \
    KEY(AspectRatio, "aspectRatio") KEY(Fillscreen, "fillscreen") KEY(Scale, "scale") KEY(ScaleX, "scaleX") \
    KEY(ScaleY, "scaleY") KEY(PivotX, "pivotX") KEY(PivotY, "pivotY") KEY(HAlign, "halign") KEY(VAlign, "valign") \
    KEY(Margin, "margin") KEY(MarginLeft, "marginLeft") KEY(MarginRight, "marginRight") \
    KEY(MarginTop, "marginTop") KEY(MarginBottom, "marginBottom") KEY(Rotation, "rotation") KEY(Alpha, "alpha") \
    KEY(Color, "color") KEY(Red, "red") KEY(Green, "green") KEY(Blue, "blue") KEY(ColorOffset, "colorOffset") \
    KEY(Visible, "visible") KEY(Enable, "enable") KEY(Clickable, "clickable") \
    KEY(ClickableChildren, "clickableChildren") KEY(Clip, "clip") KEY(Shadow, "shadow") KEY(Slide, "slide") \
    KEY(Drag, "drag") KEY(Drop, "drop") KEY(InScene, "inScene") KEY(Highlight, "highlight") \
    KEY(Tooltip, "tooltip") KEY(Animation, "animation") KEY(Data, "data") KEY(RendererClass, "rendererClass") \
    /* image, graph */ \
    KEY(Image, "image") KEY(Nss, "nss") KEY(TexScaleX, "texScaleX") KEY(TexScaleY, "texScaleY") \
    KEY(Thickness, "thickness") \
    /* text, input, button */ \
    KEY(Text, "text") KEY(TextColor, "textcolor") KEY(TextColor1, "textcolor1") KEY(TextColor2, "textcolor2") \
    KEY(Font, "font") KEY(TextSize, "textsize") KEY(VAlignText, "valigntext") KEY(HAlignText, "haligntext") \
    KEY(UpperCase, "upperCase") KEY(Password, "password") KEY(Multiline, "multiline") \
    KEY(InitialText, "initialText") KEY(InputType, "inputType") KEY(Multi, "multi") \
    /* list, screen */ \
    KEY(ListAlign, "listAlign") KEY(Gap, "gap") KEY(Preloader, "preloader") KEY(SmartScale, "smartScale")
// clang-format on

enum class Attrib : std::uint8_t {
#define QUELLAN_ATTRIB_ENUMERATOR(id, key) id,
    QUELLAN_ATTRIBS(QUELLAN_ATTRIB_ENUMERATOR)
#undef QUELLAN_ATTRIB_ENUMERATOR
};

/// The key as layouts spell it.
std::string_view attribName(Attrib attrib);

/// Keys are case-sensitive.
std::optional<Attrib> attribByName(std::string_view key);

} // namespace quellan
