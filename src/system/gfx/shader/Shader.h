#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace quellan {

struct ShaderParams;

/// One stage of a program: a shader file under src/, and the names that are `#define`d for it.
class Shader {
public:
    Shader(const char* path) : mPath(path) {}
    explicit Shader(std::string_view path, std::initializer_list<std::string_view> defines = {});

    /// The path, the defines and any text of its own: what tells it from other shaders.
    std::string name() const { return mPath + mDefines + mOwnText.value_or(""); }
    /// Takes the place of the file's text.
    void setShaderSrc(std::string text) { mOwnText = std::move(text); }

    /// The text, with each `#include "path"` replaced by that file the first time it is met. Throws
    /// `platform::GpuError` when a file is missing.
    std::string getShaderSrc() const;
    /// The same, with "_TEX0" to "_TEX3" replaced by the sampler flags of those slots.
    std::string getCode(const ShaderParams& params) const;

private:
    std::string mPath;
    std::string mDefines;
    std::optional<std::string> mOwnText;
};

} // namespace quellan
