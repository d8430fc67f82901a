#include "system/gfx/shader/Program.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <utility>

#include "platform/gpu/GpuContext.h"
#include "system/basic/UncaughtErrors.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/shader/ShaderParams.h"
#include "system/gfx/texture/BaseTexture.h"

namespace quellan {

Program::Program(Shader vertexShader, Shader fragmentShader)
    : mVertexShader(std::move(vertexShader)), mFragmentShader(std::move(fragmentShader)) {}

Program::~Program() = default;

void Program::apply(BaseTexture* tex0, BaseTexture* tex1, BaseTexture* tex2, BaseTexture* tex3) {
    RenderManager& manager = RenderManager::instance();
    manager.setTextures(tex0, tex1, tex2, tex3);
    GpuContext& gpu = manager.gpuContext();
    const std::initializer_list<BaseTexture*> textures{tex0, tex1, tex2, tex3};
    const bool complete = std::ranges::none_of(textures, [](BaseTexture* it) { return it && it->loading(); });
    gpu.setProgram(complete && !mReleased && !gpu.isLost() ? variantFor({{tex0, tex1, tex2, tex3}}, gpu) : nullptr);
}

platform::GpuProgram* Program::variantFor(const ShaderParams& params, GpuContext& gpu) {
    if (std::ranges::any_of(mVariants, [](const Variant& it) { return it.compiled && it.compiled->isLost(); })) {
        mVariants.clear();
    }
    const std::uint32_t formatHash = params.hash();
    for (const Variant& variant : mVariants) {
        if (variant.formatHash == formatHash) {
            return variant.compiled.get();
        }
    }
    // Drivers differ in what they take. One pass may be missing, but not the whole frame.
    std::unique_ptr<platform::GpuProgram> compiled;
    guarded([&] { compiled = compile(params, gpu); });
    mVariants.push_back({formatHash, std::move(compiled)});
    return mVariants.back().compiled.get();
}

std::unique_ptr<platform::GpuProgram> Program::compile(const ShaderParams& params, GpuContext& gpu) const {
    try {
        return gpu.createProgram(mVertexShader.getShaderSrc(), mFragmentShader.getCode(params));
    } catch (const platform::GpuError& error) {
        throw platform::GpuError(
            fmt::format("{} with {}: {}", mVertexShader.name(), mFragmentShader.name(), error.what()));
    }
}

void Program::onDispose() {
    mReleased = true;
    mVariants.clear();
    BaseObject::onDispose();
}

} // namespace quellan
