// The reader passes over what it does not know, so this is where slips in the game's own layouts show.

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "platform/Files.h"
#include "platform/Xml.h"
#include "system/UI/layout/LayoutFile.h"
#include "system/load/LoadingManager.h"

namespace quellan::test {
namespace {

// Walks each layout in the assets' "ui" folder twice: once through the real reader, which must not
// throw, and once as a plain tag tree in which each attribute name must be known. The walk stops
// at "header" and "sheet" tags, so neither their attributes nor their children are checked.
void expectKnownKeys(const platform::XmlElement& tag) {
    if (tag.name == "header" || tag.name == "sheet") {
        return;
    }
    for (const platform::XmlAttribute& attribute : tag.attributes) {
        EXPECT_TRUE(attribByName(attribute.name)) << "line " << tag.line << ": unknown key " << attribute.name;
    }
    for (const platform::XmlElement& child : tag.children) {
        expectKnownKeys(child);
    }
}

TEST(LayoutFilesTest, UseOnlyKnownKeys) {
    int files = 0;
    const std::filesystem::path assets = LoadingManager::instance().fetcher().baseFolder();
    for (const auto& entry : std::filesystem::directory_iterator(assets / "ui")) {
        // Names the file in a failure message, since the line number alone would not tell which
        // layout is meant.
        SCOPED_TRACE(entry.path().filename().string());
        const Bytes bytes = platform::readFile(entry.path()).value();
        const platform::XmlElement root = platform::parseXml(std::string(bytes.begin(), bytes.end())).value();
        EXPECT_NO_THROW(readLayoutFile(root));
        expectKnownKeys(root);
        ++files;
    }
    // An empty folder would otherwise pass without a single check.
    EXPECT_GT(files, 0);
}

} // namespace
} // namespace quellan::test
