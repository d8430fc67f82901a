// Draws the pictures that are files of their own. A source is named after its asset path:
// assets/pictures/compress/waben.atf.svg gives "compress/waben.atf". In a file of symbols, each id is a file name.

#include <bit>
#include <filesystem>
#include <string>

#include "bake/frame/BakeError.h"
#include "bake/toolbox/Encoding.h"
#include "bake/toolbox/Svg.h"

namespace quellan::bake::pictures {

namespace {

constexpr const char* FOLDER = "pictures";
/// Larger textures are worth the slight loss of block compression.
constexpr int MAX_UNCOMPRESSED_PIXELS = 1024 * 512;

Bytes encodeAsTexture(const Drawing& drawing) {
    if (!std::has_single_bit(static_cast<unsigned>(drawing.width)) ||
        !std::has_single_bit(static_cast<unsigned>(drawing.height))) {
        throw BakeError(drawing.file, drawing.line, "the sides of a texture must be powers of two");
    }
    const Image image = drawing.render();
    if (image.width() * image.height() <= MAX_UNCOMPRESSED_PIXELS) {
        return encodeTexture(image, {TextureFormat::BGRA});
    }
    return encodeTexture(image, {image.isOpaque() ? TextureFormat::DXT1 : TextureFormat::DXT5});
}

Bytes encode(const Drawing& drawing) {
    if (drawing.name.ends_with(".atf")) {
        return encodeAsTexture(drawing);
    }
    if (drawing.name.ends_with(".png")) {
        return encodePng(drawing.render());
    }
    if (drawing.name.ends_with(".jpg")) {
        return encodeJpeg(drawing.render());
    }
    throw BakeError(drawing.file, drawing.line, drawing.name + " must end in .atf, .png or .jpg");
}

void bakePictures(const Workbench& bench, const std::string& file) {
    const std::filesystem::path folder = std::filesystem::path(file).lexically_relative(FOLDER).parent_path();
    for (const Drawing& drawing : SvgReader(bench).read(bench.read(file))) {
        bench.write(folder / drawing.name, encode(drawing));
    }
}

} // namespace

void addJobs(JobList& jobs) {
    for (const std::string& file : jobs.find(FOLDER, ".svg")) {
        jobs.add({file, SvgReader::sources({file}), [file](Workbench& bench) { bakePictures(bench, file); }});
    }
}

} // namespace quellan::bake::pictures
