// Checks the game's real baked files against the client's readers, and against the names that layouts and code use.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <iterator>
#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "bake/Folders.h"
#include "bake/frame/Source.h"
#include "bake/toolbox/Documents.h"
#include "enums/BuildingType.h"
#include "enums/GoodType.h"
#include "enums/LocationType.h"
#include "platform/Picture.h"
#include "platform/audio/Mp3Decoder.h"
#include "support/Bytes.h"
#include "support/Embedded.h"
#include "support/Text.h"
#include "system/gfx/mesh/MeshFile.h"
#include "system/gfx/texture/AtlasFile.h"
#include "system/gfx/texture/TextureFile.h"

namespace quellan::test {
namespace {

using bake::Source;
using platform::XmlElement;
namespace fs = std::filesystem;

// Both folders are resolved before any test runs, and canonical throws if one of them is missing.
const fs::path BAKED = bakedFolder();
const fs::path PROJECT = projectFolder();

// Reads the files whose names have that ending, with paths relative to the root. Finding none
// fails the test, because a loop over nothing would otherwise pass unnoticed.
std::vector<Source> filesIn(const fs::path& root, const std::string& folder, std::string_view ending) {
    std::vector<Source> files;
    for (const std::string& file : bake::listFiles(root, folder)) {
        if (file.ends_with(ending)) {
            files.push_back({file, bake::readWholeFile(root / file)});
        }
    }
    EXPECT_FALSE(files.empty()) << "no " << ending << " in " << folder;
    return files;
}

// Gives all samples of an MP3 file in one row, with the channels interleaved. The result is empty
// when the decoder can't be opened.
std::vector<int16_t> decodeSound(std::string_view file) {
    const auto decoder = platform::Mp3Decoder::open(std::make_shared<Bytes>(file.begin(), file.end()));
    std::vector<int16_t> samples;
    std::array<int16_t, 8192> piece{};
    // The last piece may be only partly filled, so just the samples that were read are taken over.
    // A count of zero ends the loop.
    while (const size_t count = decoder ? decoder->read(piece) : 0) {
        samples.insert(samples.end(), piece.begin(), piece.begin() + count);
    }
    return samples;
}

// Hands a file to the reader for its extension. The readers for textures, meshes and layouts have
// no result to check here, so they count as passed if they don't throw. Files with other
// extensions are let through.
void checkFile(const Source& file) {
    const std::span bytes(reinterpret_cast<const uint8_t*>(file.text.data()), file.text.size());
    const fs::path extension = fs::path(file.path).extension();
    if (extension == ".atf") {
        readTextureFile(bytes, contains(file.path, "cube/"));
    } else if (extension == ".atlas") {
        // The page named in the atlas is looked for beside it with its extension swapped: "a.png"
        // has to exist as "a.atf".
        const fs::path page = (BAKED / file.path).replace_filename(readAtlasFile(file.text).pageName);
        EXPECT_TRUE(fs::exists(fs::path(page).replace_extension(".atf")));
    } else if (extension == ".png" || extension == ".jpg") {
        EXPECT_TRUE(platform::decodePicture(bytes));
    } else if (extension == ".xml") {
        bake::parseXml(file);
    } else if (extension == ".mp3") {
        EXPECT_FALSE(decodeSound(file.text).empty());
    } else if (extension == ".3do") {
        readMeshFile(bytes);
    }
}

/// The names that the baked files offer.
struct Catalogue {
    // Collects sprites and layouts from the baked folder, and fails the test when two atlases or
    // two libraries offer the same name, since a lookup by name could not tell them apart.
    Catalogue() {
        for (const Source& atlas : filesIn(BAKED, "spritesheets/ui", ".atlas")) {
            for (const AtlasRegion& region : readAtlasFile(atlas.text).regions) {
                EXPECT_TRUE(sprites.insert(region.name).second) << region.name << " is in two atlases";
            }
        }
        for (const Source& layout : filesIn(BAKED, "ui", ".xml")) {
            const XmlElement& root = layouts[layout.stem()] = bake::parseXml(layout);
            // A layout with a screen keeps its templates to itself. One without a screen is a
            // library, and its templates are open to all layouts.
            for (const std::string& name : root.child("screen") ? std::set<std::string>{} : templatesOf(root)) {
                EXPECT_TRUE(sharedTemplates.insert(name).second) << name << " is in two libraries";
            }
        }
    }

    // Looks exactly two levels below the library element, at the children of its sections. The
    // layout has to have a library element, because the pointer is followed unchecked.
    static std::set<std::string> templatesOf(const XmlElement& layout) {
        std::set<std::string> names;
        for (const XmlElement& section : layout.child("library")->children) {
            for (const XmlElement& child : section.children) {
                if (child.name == "template") {
                    names.insert(child.attributeOr("name"));
                }
            }
        }
        return names;
    }

    // Accepts a path relative to the baked folder or to its ui folder, or the name of an embedded
    // file.
    static bool hasFile(const std::string& path) {
        return fs::exists(BAKED / path) || fs::exists(BAKED / "ui" / path) || embeddedFile(path);
    }

    // Decides by the attribute's name what its value has to refer to. Attributes of other names
    // are held to nothing unless their value begins with "SID_", so numbers and plain words pass.
    bool knows(const platform::XmlAttribute& attribute, const std::set<std::string>& ownTemplates) const {
        const auto& [key, value] = attribute;
        if (key == "template" || key == "preloader") {
            // The value may list several templates, as in "tIcon,tText", and each one must be
            // known, either to the layout itself or to a library.
            return std::ranges::all_of(split(value, ","), [&](std::string_view name) {
                return ownTemplates.contains(std::string(name)) || sharedTemplates.contains(std::string(name));
            });
        }
        if (key == "image" || key == "atlas") {
            // An empty value is allowed and means that no picture is named.
            return value.empty() || sprites.contains(value) || hasFile(value);
        }
        return !value.starts_with("SID_") || texts.has(value);
    }

    Value texts = Value::parse(embeddedFile("lang.json").value()).value();
    std::set<std::string> sprites;
    std::set<std::string> sharedTemplates;
    std::map<std::string, XmlElement> layouts;
};

// Checks a tag and everything below it. The templates are those of the whole layout, so they are
// passed down unchanged.
void checkNames(const XmlElement& tag, const Catalogue& catalogue, const std::set<std::string>& ownTemplates) {
    for (const platform::XmlAttribute& attribute : tag.attributes) {
        EXPECT_TRUE(catalogue.knows(attribute, ownTemplates))
            << "line " << tag.line << ": unknown " << attribute.name << " " << attribute.value;
    }
    EXPECT_TRUE(tag.name != "lib" || Catalogue::hasFile(tag.text)) << "unknown library " << tag.text;
    for (const XmlElement& child : tag.children) {
        checkNames(child, catalogue, ownTemplates);
    }
}

/// Whether the pattern gives that name, when each of its placeholders ("{}", "{:02}") may stand for anything.
bool canName(std::string_view pattern, std::string_view name) {
    // Works from the first placeholder on and leaves the rest of the pattern to a call of itself.
    // For "SID_COLONY_{:02}" and "SID_COLONY_07" the beginnings agree, then the empty rest is
    // tried against "07", "7" and "", and the last one fits. A brace that is never closed fits no
    // name.
    const size_t open = pattern.find('{');
    if (open == std::string_view::npos) {
        return pattern == name;
    }
    const size_t close = pattern.find('}', open);
    if (close == std::string_view::npos || !name.starts_with(pattern.substr(0, open))) {
        return false;
    }
    // Going up to and including the size lets the placeholder swallow the whole end of the name.
    // Starting at the brace lets it stand for nothing.
    for (size_t rest = open; rest <= name.size(); ++rest) {
        if (canName(pattern.substr(close + 1), name.substr(rest))) {
            return true;
        }
    }
    return false;
}

/// The string literals of the client that hold nothing but a name or a path, each with a file that has it. One that
/// the code goes on to extend ends in a placeholder.
std::map<std::string, std::string> namesInCode() {
    // Without a space in the list, messages and sentences drop out, while braces and the colon let
    // format patterns through.
    constexpr std::string_view NAME_CHARACTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_./{:}";
    std::map<std::string, std::string> names;
    for (const char* ending : {".h", ".cpp"}) {
        for (const Source& file : filesIn(PROJECT, "src", ending)) {
            for (const std::string_view line : split(file.text, "\n")) {
                // Comments are cut off first. Splitting at the quotes then puts the literals at
                // odd places: f("a", "b") gives f(, a, a comma, b and the closing bracket, with a
                // at 1 and b at 3.
                const auto pieces = split(line.substr(0, line.find("//")), "\"");
                // The last piece is never a literal, because one needs a closing quote after it.
                for (size_t i = 1; i + 1 < pieces.size(); i += 2) {
                    const std::string name(pieces[i]);
                    // Three signs that code adds to the name: it ends in an underscore, a plus
                    // follows it, or it is the argument of numbered(. So "good_" is kept as
                    // "good_{}".
                    const bool extended =
                        name.ends_with('_') || pieces[i + 1].starts_with(" +") || pieces[i - 1].ends_with("numbered(");
                    if (!name.empty() && name.find_first_not_of(NAME_CHARACTERS) == std::string::npos) {
                        // Does nothing if the name is there already, so the first file that has it
                        // is the one reported.
                        names.emplace(extended ? name + "{}" : name, file.path);
                    }
                }
            }
        }
    }
    return names;
}

TEST(ContentTest, TheClientReadsEveryBakedFile) {
    for (const std::string& path : bake::listFiles(BAKED, ".")) {
        SCOPED_TRACE(path);
        // A file that can't be read fails here by throwing, and the loop goes on to the next.
        EXPECT_NO_THROW(checkFile({path, bake::readWholeFile(BAKED / path)}));
    }
}

TEST(ContentTest, LayoutsNameOnlyWhatExists) {
    const Catalogue catalogue;
    for (const auto& [name, root] : catalogue.layouts) {
        SCOPED_TRACE(name + ".xml");
        checkNames(root, catalogue, Catalogue::templatesOf(root));
    }
}

TEST(ContentTest, CodeNamesOnlyTextsThatExist) {
    const Catalogue catalogue;
    const std::string_view deployment = embeddedFile("deployment.json").value();
    for (const auto& [name, file] : namesInCode()) {
        // Some helpers take the stem of a title and its message, or of a numbered series.
        const auto fits = [&key = name](const Value::Member& text) {
            return canName(key, text.key) || text.key == key + "_TITLE" || text.key == key + "1";
        };
        // Names that deployment.json holds are not texts and are left out. They are searched for
        // with their quotes, so that a longer name containing this one doesn't count.
        if (name.starts_with("SID_") && !contains(deployment, '"' + name + '"')) {
            EXPECT_TRUE(std::ranges::any_of(catalogue.texts.members(), fits)) << name << " in " << file;
        }
    }
}

TEST(ContentTest, CodeNamesOnlySpritesThatExist) {
    const Catalogue catalogue;
    // A literal is taken for a sprite when it begins like one: "bt_", "icon_", "ui_".
    const auto familyOf = [](const std::string& name) { return name.substr(0, name.find('_') + 1); };
    std::set<std::string> families;
    std::ranges::transform(catalogue.sprites, std::inserter(families, families.end()), familyOf);
    // A sprite without an underscore has the family "", because npos + 1 wraps round to 0. Left
    // in, it would make every literal without an underscore count as a sprite.
    families.erase("");
    for (const auto& [name, file] : namesInCode()) {
        const auto fits = [&start = name](const std::string& sprite) { return canName(start, sprite); };
        if (families.contains(familyOf(name))) {
            EXPECT_TRUE(std::ranges::any_of(catalogue.sprites, fits)) << name << " in " << file;
        }
    }
}

TEST(ContentTest, CodeNamesOnlyFilesThatExist) {
    const std::set<fs::path> extensions{".atf", ".atlas", ".png", ".jpg", ".xml", ".mp3", ".3do"};
    const std::vector<std::string> baked = bake::listFiles(BAKED, ".");
    for (const auto& [name, file] : namesInCode()) {
        // Code often holds only the end of a path.
        const auto fits = [pattern = "{}" + name](const std::string& path) { return canName(pattern, path); };
        // Literals with another extension, or with none, are not taken for baked files.
        if (extensions.contains(fs::path(name).extension())) {
            EXPECT_TRUE(std::ranges::any_of(baked, fits)) << name << " in " << file;
        }
    }
}

TEST(ContentTest, EveryGoodHasItsIconAndName) {
    const Catalogue catalogue;
    for (const auto& row : enumRows<GoodType>()) {
        // A row named SALTS needs the sprite good_salts and the text SID_GOOD_SALTS.
        EXPECT_TRUE(catalogue.sprites.contains("good_" + toLowerCase(row.name))) << row.name;
        EXPECT_TRUE(catalogue.texts.has("SID_GOOD_" + std::string(row.name))) << row.name;
    }
}

TEST(ContentTest, EveryPlaceBuildingAndTransporterHasItsName) {
    const Catalogue catalogue;
    const auto expectText = [&](const std::string& key) { EXPECT_TRUE(catalogue.texts.has(key)) << key; };
    for (const auto& row : enumRows<LocationType>()) {
        expectText(fmt::format("SID_LOCATION_{}", row.name));
    }
    for (const auto& row : enumRows<BuildingType>()) {
        expectText(fmt::format("SID_HABITAT_{}", row.name));
        expectText(fmt::format("SID_HABITAT_DESC_{}", row.name));
    }
    for (int colony = 1; colony <= 36; ++colony) {
        expectText(fmt::format("SID_COLONY_{:02}", colony));
    }
    // Reads the source table, not a baked file. A row with id 7 needs SID_TRANSPORTER_TYPE_007 and
    // TransporterIcon007.
    const Value transporters = Value::parse(bake::readWholeFile(PROJECT / "assets/tables/transporters.json")).value();
    for (const Value& row : transporters.items()) {
        expectText(fmt::format("SID_TRANSPORTER_TYPE_{:03}", row["id"].toInt()));
        EXPECT_TRUE(catalogue.sprites.contains(fmt::format("TransporterIcon{:03}", row["id"].toInt())));
    }
}

TEST(ContentTest, LoopsRepeatWithoutAGapOrAClick) {
    // The samples of all channels together, to match the interleaved row from decodeSound.
    constexpr size_t SECOND = platform::Mp3Decoder::SAMPLE_RATE * platform::Mp3Decoder::CHANNELS;
    constexpr int QUIETEST_PEAK = 2000;
    constexpr int INAUDIBLE_KINK = 8;
    for (const Source& file : filesIn(BAKED, "sound", ".mp3")) {
        SCOPED_TRACE(file.path);
        const std::vector<int16_t> samples = decodeSound(file.text);
        ASSERT_FALSE(samples.empty());
        // Loops are expected to last whole seconds, so samples left over are silence that would be
        // heard as a gap at each repeat.
        EXPECT_EQ(samples.size() % SECOND, 0U) << "the encoder's padding is played";
        EXPECT_GT(std::ranges::max(samples), QUIETEST_PEAK);
        // The pads are so smooth that a small kink is heard, if it is sharper than any other around it.
        const auto sharpestKink = [&](size_t from, size_t count) {
            // Wraps round at the end, so a stretch may run across the seam just as playback does.
            const auto at = [&](size_t index) { return samples[index % samples.size()]; };
            int sharpest = 0;
            for (size_t i = from; i < from + count; ++i) {
                // Measures how far three samples are from lying on a straight line: 10, 20, 30
                // give 0, but 10, 20, 10 give 20. Steps of two stay within one channel when two
                // channels alternate.
                sharpest = std::max(sharpest, std::abs(at(i) - 2 * at(i + 2) + at(i + 4)));
            }
            return sharpest;
        };
        constexpr size_t NEAR = SECOND / 20;
        // The first stretch reaches a twentieth of a second to either side of the seam. The second
        // begins where that one ends and is twice as long, so it shows what the sound does by
        // itself.
        EXPECT_LE(sharpestKink(samples.size() - NEAR, 2 * NEAR), sharpestKink(NEAR, 4 * NEAR) + INAUDIBLE_KINK);
    }
}

} // namespace
} // namespace quellan::test
