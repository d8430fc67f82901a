#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "system/basic/BaseObject.h"
#include "system/gfx/Gpu.h"
#include "system/gfx/shader/Shader.h"

namespace quellan {

class BaseTexture;

/// A vertex and a fragment shader, compiled on first use for each combination of texture formats that it is drawn
/// with, and again after a loss of the context. Passes usually share theirs through `Programs`.
class Program : public BaseObject {
public:
    Program(Shader vertexShader, Shader fragmentShader);
    ~Program() override;

    /// For the variants that are compiled from now on; those that exist stay as they are.
    void setVertexShader(Shader shader) { mVertexShader = std::move(shader); }
    void setFragmentShader(Shader shader) { mFragmentShader = std::move(shader); }

    /// Binds the textures to the slots 0 to 3 and makes the program current. One that the driver refuses is reported,
    /// and from then on draws nothing. Nor is anything drawn with a texture that is still on its way: no picture is
    /// better than a white square.
    void apply(BaseTexture* tex0 = nullptr, BaseTexture* tex1 = nullptr, BaseTexture* tex2 = nullptr,
               BaseTexture* tex3 = nullptr);

protected:
    void onDispose() override;

private:
    struct Variant {
        std::uint32_t formatHash;
        std::unique_ptr<platform::GpuProgram> compiled; ///< null when the driver has refused it
    };

    platform::GpuProgram* variantFor(const ShaderParams& params, GpuContext& gpu);
    std::unique_ptr<platform::GpuProgram> compile(const ShaderParams& params, GpuContext& gpu) const;

    Shader mVertexShader;
    Shader mFragmentShader;
    std::vector<Variant> mVariants;
    /// Not the same as disposed: a shared program is never released.
    bool mReleased = false;
};

} // namespace quellan
