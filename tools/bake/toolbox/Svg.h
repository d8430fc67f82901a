#pragma once

#include <string>
#include <vector>

#include "bake/frame/Job.h"
#include "bake/toolbox/Image.h"
#include "bake/toolbox/Palette.h"

namespace quellan::bake {

/// One picture of an SVG source, as a document of its own.
struct Drawing {
    std::string name;
    /// Where it was written, for error messages.
    std::string file;
    int line = 1;
    int width = 0;
    int height = 0;
    std::string svg;

    /// Transparent pixels get the colour of their surroundings.
    Image render() const;
};

/// Reads SVG with three additions: `$name` is a colour of the palette; `<icon name x y size fill weight>` draws one of
/// the packaged icons; and where the root has `<symbol id>` children, each is a drawing of its own, which shares the
/// root's attributes, `<defs>` and `<style>`.
class SvgReader {
public:
    /// `own`, and what the reader reads besides: the sources of a job that uses it.
    static std::vector<std::string> sources(std::vector<std::string> own);

    explicit SvgReader(const Workbench& bench) : mBench(bench), mPalette(bench) {}

    /// A file without symbols is one drawing, named after the file.
    std::vector<Drawing> read(const Source& source) const;

private:
    const Workbench& mBench;
    Palette mPalette;
};

} // namespace quellan::bake
