#include "platform/gpu/gl/GlslSource.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cstddef>
#include <span>
#include <string_view>

namespace quellan::platform {
namespace {

using Words = std::vector<std::string_view>;

/// The position is invariant so that a decal lands on exactly the depth of the ground under it.
constexpr std::string_view VERTEX_PROLOGUE = R"(#version 300 es
invariant gl_Position;
#define main passMain
#line 1
)";

/// Depth 0..1 becomes GL's -1..1, and the picture is drawn upside down, which puts row 0 at the top.
constexpr std::string_view VERTEX_EPILOGUE = R"(
#undef main
void main() {
    passMain();
    gl_Position.y = -gl_Position.y;
    gl_Position.z = 2.0 * gl_Position.z - gl_Position.w;
}
)";

/// `sampleDirection` also takes the flat texture that stands in for a cube while it loads.
constexpr std::string_view FRAGMENT_PROLOGUE = R"(#version 300 es
precision highp float;
out vec4 fragColor;
vec4 sampleDirection(samplerCube map, vec3 direction) { return texture(map, direction); }
vec4 sampleDirection(sampler2D map, vec3 direction) { return texture(map, direction.xy); }
#line 1
)";

Words cutIntoWords(std::string_view text) {
    constexpr std::string_view PUNCTUATION = " \t\r()=<>,[]";
    Words words;
    for (auto start = text.find_first_not_of(PUNCTUATION); start != text.npos;) {
        const auto end = text.find_first_of(PUNCTUATION, start);
        words.push_back(text.substr(start, end - start));
        start = text.find_first_not_of(PUNCTUATION, end);
    }
    return words;
}

int toNumber(std::string_view word) {
    int number = -1;
    std::from_chars(word.data(), word.data() + word.size(), number);
    if (number < 0 || number > CONSTANT_REGISTERS) {
        throw GpuError(fmt::format("Bad number \"{}\" in a shader declaration", word));
    }
    return number;
}

RegisterUniform::Type toType(std::string_view word) {
    constexpr std::string_view NAMES[] = {"float", "vec2", "vec3", "vec4", "mat4"};
    const auto* found = std::find(std::begin(NAMES), std::end(NAMES), word);
    if (found == std::end(NAMES)) {
        throw GpuError(fmt::format("A register cannot hold a \"{}\"", word));
    }
    return static_cast<RegisterUniform::Type>(found - NAMES);
}

/// A later flag overrides an earlier one of its kind.
void applyFlag(std::string_view flag, SamplerUniform& sampler) {
    constexpr std::string_view ANISOTROPIC = "anisotropic";
    if (flag == "2d" || flag == "cube") {
        sampler.cube = flag == "cube";
    } else if (flag == "linear" || flag == "nearest") {
        sampler.state.linear = flag == "linear";
    } else if (flag == "repeat" || flag == "clamp") {
        sampler.state.repeat = flag == "repeat";
    } else if (flag == "mipnone") {
        sampler.state.mip = SamplerState::Mip::NONE;
    } else if (flag == "mipnearest") {
        sampler.state.mip = SamplerState::Mip::NEAREST;
    } else if (flag == "miplinear") {
        sampler.state.mip = SamplerState::Mip::LINEAR;
    } else if (flag == "mipfast") {
        sampler.state.mip = SamplerState::Mip::FAST;
    } else if (flag.starts_with(ANISOTROPIC)) {
        sampler.state.anisotropy = toNumber(flag.substr(ANISOTROPIC.size()));
    } else if (flag != "dxt1" && flag != "dxt5") { // GL knows the format from the texture.
        throw GpuError(fmt::format("Unknown sampler flag \"{}\"", flag));
    }
}

/// The words are: layout register <number> uniform <type> <name>, and for an array its length.
std::string declareConstant(const Words& words, ShaderKind kind, GlslSource& glsl) {
    const bool isArray = words.size() > 6;
    RegisterUniform constant{std::string(words[5]), toType(words[4]), kind, toNumber(words[2])};
    const int length = isArray ? toNumber(words[6]) : 1;
    constant.registers = length * (constant.type == RegisterUniform::Type::MAT4 ? 4 : 1);
    if (constant.firstRegister + constant.registers > CONSTANT_REGISTERS ||
        (isArray && constant.type < RegisterUniform::Type::VEC4)) {
        throw GpuError(fmt::format("\"{}\" does not fit the registers", constant.name));
    }
    glsl.constants.push_back(constant);
    return fmt::format("uniform {} {}{};", words[4], words[5], isArray ? fmt::format("[{}]", length) : "");
}

/// The words are: layout slot <number> uniform sampler <flags...> <name>.
std::string declareSampler(const Words& words, GlslSource& glsl) {
    SamplerUniform sampler{std::string(words.back()), toNumber(words[2])};
    if (sampler.slot >= SAMPLER_SLOTS || words[4] != "sampler") {
        throw GpuError(fmt::format("Bad declaration of the sampler \"{}\"", sampler.name));
    }
    for (const std::string_view flag : std::span(words).subspan(5, words.size() - 6)) {
        applyFlag(flag, sampler);
    }
    glsl.samplers.push_back(sampler);
    return fmt::format("uniform {} {};", sampler.cube ? "samplerCube" : "sampler2D", sampler.name);
}

std::string translateLine(std::string_view line, ShaderKind kind, GlslSource& glsl) {
    const Words words = cutIntoWords(line.substr(0, line.find(';')));
    if (words.size() >= 6 && words[0] == "layout" && words[3] == "uniform") {
        if (words[1] == "register") {
            return declareConstant(words, kind, glsl);
        }
        if (words[1] == "slot") {
            return declareSampler(words, glsl);
        }
    }
    return std::string(line);
}

} // namespace

GlslSource translateToGlsl(ShaderKind kind, std::string_view source) {
    GlslSource glsl;
    glsl.text = kind == ShaderKind::VERTEX ? VERTEX_PROLOGUE : FRAGMENT_PROLOGUE;
    for (std::size_t start = 0; start < source.size();) {
        const std::size_t end = std::min(source.find('\n', start), source.size());
        const std::string line = translateLine(source.substr(start, end - start), kind, glsl);
        glsl.text += line + '\n';
        start = end + 1;
    }
    if (kind == ShaderKind::VERTEX) {
        glsl.text += VERTEX_EPILOGUE;
    }
    return glsl;
}

} // namespace quellan::platform
