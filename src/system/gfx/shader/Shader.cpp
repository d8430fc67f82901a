#include "system/gfx/shader/Shader.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstddef>
#include <set>

#include "support/Embedded.h"
#include "support/Numbered.h"
#include "support/Text.h"
#include "system/gfx/shader/ShaderParams.h"

namespace quellan {
namespace {

constexpr std::string_view INCLUDE = "#include \"";

std::string_view shaderFile(std::string_view path) {
    const auto file = embeddedFile(path);
    if (!file) {
        throw platform::GpuError(fmt::format("There is no shader file \"{}\"", path));
    }
    return *file;
}

/// `#line` keeps the compiler's line numbers those of the files.
void appendWithIncludes(std::string_view source, std::set<std::string_view>& included, std::string& text) {
    text += "#line 1\n";
    int lineNumber = 1;
    for (std::size_t start = 0; start < source.size(); ++lineNumber) {
        const std::size_t end = std::min(source.find('\n', start), source.size());
        const std::string_view line = source.substr(start, end - start);
        if (line.starts_with(INCLUDE)) {
            const std::string_view rest = line.substr(INCLUDE.size());
            if (const std::string_view path = rest.substr(0, rest.find('"')); included.insert(path).second) {
                appendWithIncludes(shaderFile(path), included, text);
            }
            text += fmt::format("#line {}\n", lineNumber + 1);
        } else {
            text.append(line) += '\n';
        }
        start = end + 1;
    }
}

} // namespace

Shader::Shader(std::string_view path, std::initializer_list<std::string_view> defines) : mPath(path) {
    for (const std::string_view define : defines) {
        mDefines += fmt::format("\n#define {}", define);
    }
}

std::string Shader::getShaderSrc() const {
    std::string text = mDefines + '\n';
    std::set<std::string_view> included{mPath};
    appendWithIncludes(mOwnText ? *mOwnText : shaderFile(mPath), included, text);
    return text;
}

std::string Shader::getCode(const ShaderParams& params) const {
    std::string text = getShaderSrc();
    for (int slot = 0; slot < platform::SAMPLER_SLOTS; ++slot) {
        text = replaceAll(text, numbered("_TEX", slot), params.getTextureParam(slot));
    }
    return text;
}

} // namespace quellan
