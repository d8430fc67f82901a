/*
 * Reads the root element of a layout into a LayoutFile. The library is required and checked first;
 * its sheet, imports and templates are all optional, as is the screen. Templates and the screen
 * both go through readLayoutTag, so their keys are already looked up and their values typed.
 */
#include "system/UI/layout/LayoutFile.h"

#include <fmt/core.h>

#include <stdexcept>
#include <utility>

#include "platform/Xml.h"
#include "support/Text.h"

namespace quellan {
namespace {

void readImports(LayoutFile& file, const platform::XmlElement& section) {
    for (const platform::XmlElement& entry : section.children) {
        // Entries with other names are skipped here, whereas among the templates they throw.
        if (entry.name == "lib") {
            file.imports.emplace_back(trim(entry.text));
        }
    }
}

void readTemplates(LayoutFile& file, const platform::XmlElement& section) {
    for (const platform::XmlElement& entry : section.children) {
        LayoutRef tag = readLayoutTag(entry);
        // The kind is in lower case, so the check ignores the case of the tag name, while the
        // message shows it as written.
        if (tag->kind != "template") {
            throw std::runtime_error(fmt::format("line {}: <{}> is no template", entry.line, entry.name));
        }
        file.templates.push_back(std::move(tag));
    }
}

} // namespace

LayoutFile readLayoutFile(const platform::XmlElement& root) {
    const platform::XmlElement* library = root.child("library");
    if (!library) {
        throw std::runtime_error("there is no <library>");
    }
    LayoutFile file;
    if (const platform::XmlElement* sheet = library->child("sheet")) {
        file.sheetName = sheet->attributeOr("name");
        file.atlas = sheet->attributeOr("atlas");
    }
    // A section may occur more than once; its entries are appended in document order.
    for (const platform::XmlElement& section : library->children) {
        if (section.name == "imports") {
            readImports(file, section);
        } else if (section.name == "templates") {
            readTemplates(file, section);
        }
    }
    // The screen stands beside the library under the root, not within it.
    if (const platform::XmlElement* screen = root.child("screen")) {
        file.screen = readLayoutTag(*screen);
    }
    return file;
}

} // namespace quellan
