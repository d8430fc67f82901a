/*
 * Splits an SVG source into self-contained drawings and renders them to images. SvgReader::read()
 * first replaces palette names, then parses the text, expands the icons within the tree, and
 * finally prints each drawing back to text with the attributes and definitions that it shares with
 * others. Drawing::render() later hands that text to librsvg, which paints on a Cairo surface, and
 * converts the pixels. The drawings hold copies of all they need, so they outlast the XML document
 * that they came from.
 */
#include "bake/toolbox/Svg.h"

#include <cairo.h>
#include <fmt/core.h>
#include <librsvg/rsvg.h>
#include <tinyxml2.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <memory>
#include <sstream>
#include <string_view>

#include "bake/frame/BakeError.h"

namespace quellan::bake {

namespace {

using tinyxml2::XMLDocument;
using tinyxml2::XMLElement;
using Attributes = std::map<std::string, std::string>;

constexpr const char* ICON_FOLDER = "/usr/share/bootstrap-icons/svg";
/// The packaged icons are drawn on a square of this size.
constexpr double ICON_GRID = 16;
/// Added to the lines of outline icons, in grid units, so that they read at small sizes.
constexpr double OUTLINE_WEIGHT = 0.5;
/// Crosses, ticks and chevrons are nothing but a line or two, and need more.
constexpr double SIGN_WEIGHT = 1.0;
constexpr int MAX_SIZE = 4096;

// The element returned belongs to `document`, which therefore has to outlive its use. The source
// text need not, since tinyxml2 keeps a copy.
XMLElement& parse(const Source& source, XMLDocument& document) {
    if (document.Parse(source.text.data(), source.text.size()) != tinyxml2::XML_SUCCESS || !document.RootElement()) {
        source.fail(std::max(document.ErrorLineNum(), 1), std::string("malformed SVG: ") + document.ErrorName());
    }
    return *document.RootElement();
}

bool isTag(const XMLElement& element, std::string_view tag) {
    return element.Name() == tag;
}

// Gives the stroke added around an icon's shapes when the element names no weight. `heart-fill`
// gets 0, as its shapes are solid already; `x-lg` and `chevron-down` get the sign weight; `heart`
// gets the outline weight. The test for `-fill` comes first and so wins over the others.
double defaultWeight(std::string_view icon) {
    if (icon.find("-fill") != std::string_view::npos) {
        return 0;
    }
    return icon.ends_with("-lg") || icon.starts_with("chevron-") ? SIGN_WEIGHT : OUTLINE_WEIGHT;
}

/// Turns an <icon> into a group that holds the icon's shapes.
void expandIcon(XMLElement& icon, const Source& source, const Workbench& bench) {
    const std::string name = icon.Attribute("name") ? icon.Attribute("name") : "";
    const std::string file = fmt::format("{}/{}.svg", ICON_FOLDER, name);
    if (!bench.has(file)) {
        source.fail(icon.GetLineNum(), fmt::format("there is no icon \"{}\" in {}", name, ICON_FOLDER));
    }
    const std::string fill = icon.Attribute("fill") ? icon.Attribute("fill") : "#FFFFFF";

    XMLElement& shapes = *icon.InsertNewChildElement("g");
    // Scales from the icon grid to the size asked for: x=10, y=20 and size=32 give `translate(10
    // 20) scale(2)`. Without a size the scale is 1.
    shapes.SetAttribute("transform",
                        fmt::format("translate({} {}) scale({})", icon.DoubleAttribute("x"), icon.DoubleAttribute("y"),
                                    icon.DoubleAttribute("size", ICON_GRID) / ICON_GRID)
                            .c_str());
    shapes.SetAttribute("fill", fill.c_str());
    shapes.SetAttribute("stroke", fill.c_str());
    shapes.SetAttribute("stroke-linejoin", "round");
    // The stroke lies inside the scaled group, so its width grows with the icon: a weight of 0.5
    // at size 32 is drawn 1 unit wide.
    shapes.SetAttribute("stroke-width", icon.DoubleAttribute("weight", defaultWeight(name)));
    XMLDocument document;
    // Nodes belong to the document that made them, and this one ends with the function, so the
    // shapes are cloned into the icon's own document.
    for (auto* shape = parse(bench.read(file), document).FirstChild(); shape; shape = shape->NextSibling()) {
        shapes.InsertEndChild(shape->DeepClone(icon.GetDocument()));
    }
    // Renaming the element instead of replacing it keeps its place among its siblings, so the loop
    // in expandIcons() can go on from it.
    icon.SetName("g");
}

// Descends to any depth, so icons inside groups, symbols and definitions are found too. It does
// not enter an icon that it has just expanded.
void expandIcons(XMLElement& parent, const Source& source, const Workbench& bench) {
    for (XMLElement* child = parent.FirstChildElement(); child; child = child->NextSiblingElement()) {
        if (isTag(*child, "icon")) {
            expandIcon(*child, source, bench);
        } else {
            expandIcons(*child, source, bench);
        }
    }
}

std::string printed(const tinyxml2::XMLNode& node) {
    tinyxml2::XMLPrinter printer(nullptr, true);
    node.Accept(&printer);
    return printer.CStr();
}

// Lays the element's attributes over the inherited ones, which come by value, so the caller's map
// stays as it was. With a root of width 64 and height 64, a symbol with `viewBox="0 0 32 16"` and
// no size becomes 32 by 16.
Attributes withAttributesOf(const XMLElement& element, Attributes attributes) {
    // A view box of its own brings its own size, unless the element names that too.
    if (element.Attribute("viewBox")) {
        attributes.erase("width");
        attributes.erase("height");
    }
    for (auto* attribute = element.FirstAttribute(); attribute; attribute = attribute->Next()) {
        attributes[attribute->Name()] = attribute->Value();
    }
    return attributes;
}

/// The number at `index` of a blank-separated attribute; 0 when there is none.
double numberIn(const Attributes& attributes, const std::string& key, int index = 0) {
    const auto attribute = attributes.find(key);
    std::istringstream stream(attribute == attributes.end() ? "" : attribute->second);
    double value = 0;
    for (int i = 0; i <= index; ++i) {
        if (!(stream >> value)) {
            return 0;
        }
    }
    return value;
}

Drawing drawingOf(const XMLElement& element, Attributes attributes, const std::string& shared, const Source& source) {
    const double width = numberIn(attributes, "width");
    const double height = numberIn(attributes, "height");
    // An explicit width or height wins over the view box, each on its own. In `0 0 32 16`, index 2
    // is the width and index 3 the height.
    const double pixelsWide = std::round(width > 0 ? width : numberIn(attributes, "viewBox", 2));
    const double pixelsHigh = std::round(height > 0 ? height : numberIn(attributes, "viewBox", 3));
    // The check runs on the doubles, before they are cast to int, so an enormous size is refused
    // rather than overflowing.
    if (pixelsWide < 1 || pixelsHigh < 1 || pixelsWide > MAX_SIZE || pixelsHigh > MAX_SIZE) {
        source.fail(element.GetLineNum(), fmt::format("needs a viewBox, or a width and height, of 1 to {}", MAX_SIZE));
    }
    Drawing drawing{source.stem(),
                    source.displayPath(),
                    element.GetLineNum(),
                    static_cast<int>(pixelsWide),
                    static_cast<int>(pixelsHigh),
                    "<svg"};
    attributes["xmlns"] = "http://www.w3.org/2000/svg";
    // Takes effect only if there is no view box yet: 64 by 32 then gives `0 0 64 32`, which maps
    // drawing units to pixels one to one.
    attributes.emplace("viewBox", fmt::format("0 0 {} {}", drawing.width, drawing.height));
    for (const auto& [key, value] : attributes) {
        drawing.svg += fmt::format(" {}=\"{}\"", key, value);
    }
    drawing.svg += ">" + shared;
    for (auto* child = element.FirstChildElement(); child; child = child->NextSiblingElement()) {
        drawing.svg += printed(*child);
    }
    drawing.svg += "</svg>";
    return drawing;
}

/// Cairo keeps a pixel as one word, 0xAARRGGBB, with the colour multiplied by the alpha.
Image imageOf(cairo_surface_t* surface) {
    // Cairo requires a flush before the pixels are read directly, so that pending drawing reaches
    // memory.
    cairo_surface_flush(surface);
    Image image(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
    for (int y = 0; y < image.height(); ++y) {
        // Rows are stepped by the stride, since Cairo may pad a row beyond its pixels.
        const uint8_t* row = cairo_image_surface_get_data(surface) + y * cairo_image_surface_get_stride(surface);
        for (int x = 0; x < image.width(); ++x) {
            uint32_t word = 0;
            // Copying into a word makes the shifts below independent of the machine's byte order.
            std::memcpy(&word, row + x * sizeof word, sizeof word);
            const uint32_t alpha = word >> 24;
            uint8_t* pixel = image.pixel(x, y);
            // At alpha 0 the loop is skipped, which avoids a division by zero; the colour then
            // stays as the new image had it.
            for (int channel = 0; channel < 3 && alpha > 0; ++channel) {
                const uint32_t multiplied = word >> (16 - 8 * channel) & 0xFF;
                // Undoes the multiplication, rounding to the nearest: 64 at alpha 128 gives (16320
                // + 64) / 128 = 128. The cap covers a channel larger than its alpha.
                pixel[channel] = static_cast<uint8_t>(std::min((multiplied * 255 + alpha / 2) / alpha, 255U));
            }
            pixel[3] = static_cast<uint8_t>(alpha);
        }
    }
    return image;
}

} // namespace

Image Drawing::render() const {
    const std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy);
    const std::unique_ptr<cairo_t, void (*)(cairo_t*)> canvas(cairo_create(surface.get()), cairo_destroy);
    GError* error = nullptr;
    const std::unique_ptr<RsvgHandle, void (*)(gpointer)> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error), g_object_unref);
    const RsvgRectangle viewport{0, 0, static_cast<double>(width), static_cast<double>(height)};
    if (!handle || !rsvg_handle_render_document(handle.get(), canvas.get(), &viewport, &error)) {
        // The message belongs to the error, so it is copied before the error is freed.
        const std::string reason = error ? error->message : "unknown fault";
        g_clear_error(&error);
        throw BakeError(file, line, "cannot draw " + name + ": " + reason);
    }
    Image image = imageOf(surface.get());
    image.bleedColors();
    return image;
}

std::vector<std::string> SvgReader::sources(std::vector<std::string> own) {
    own.insert(own.end(), {Palette::SOURCE, ICON_FOLDER});
    return own;
}

std::vector<Drawing> SvgReader::read(const Source& source) const {
    XMLDocument document;
    // Names are replaced before parsing, so they work in attributes and style text alike. No line
    // breaks are added or removed, so the line numbers of the elements still fit the source.
    XMLElement& root = parse(mPalette.resolve(source, "#"), document);
    expandIcons(root, source, mBench);
    const Attributes common = withAttributesOf(root, {});
    if (!root.FirstChildElement("symbol")) {
        // Nothing is passed as shared, because any definitions are among the root's children and
        // drawingOf() prints those anyway.
        return {drawingOf(root, common, "", source)};
    }

    std::string shared;
    // With symbols present, definitions and styles are all that is taken from beside them; other
    // shapes directly under the root appear in no drawing.
    for (auto* child = root.FirstChildElement(); child; child = child->NextSiblingElement()) {
        if (isTag(*child, "defs") || isTag(*child, "style")) {
            shared += printed(*child);
        }
    }
    std::vector<Drawing> drawings;
    for (auto* symbol = root.FirstChildElement("symbol"); symbol; symbol = symbol->NextSiblingElement("symbol")) {
        if (!symbol->Attribute("id")) {
            source.fail(symbol->GetLineNum(), "a symbol needs an id, which names it");
        }
        drawings.push_back(drawingOf(*symbol, withAttributesOf(*symbol, common), shared, source));
        // Replaces the file's stem, which drawingOf() filled in.
        drawings.back().name = symbol->Attribute("id");
    }
    return drawings;
}

} // namespace quellan::bake
