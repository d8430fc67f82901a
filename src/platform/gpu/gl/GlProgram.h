#pragma once

#include <GLES3/gl3.h>

#include <array>
#include <string_view>
#include <vector>

#include "platform/gpu/GpuResources.h"
#include "platform/gpu/gl/GlslSource.h"

namespace quellan::platform {

class GlContext;

/// A linked program that knows which registers and sampler slots feed its uniforms.
class GlProgram final : public GpuProgram {
public:
    /// Throws GpuError.
    GlProgram(GlContext& context, std::string_view vertexSource, std::string_view fragmentSource);
    ~GlProgram() override;

    /// Compiles one stage and throws it away. Throws GpuError.
    static void check(ShaderKind kind, std::string_view source);

    GLuint name() const { return mName; }
    /// The sampler object for a slot; 0 when the program does not read the slot.
    GLuint sampler(int slot) const { return mSamplers[slot]; }
    bool readsStream(int stream) const { return (mStreamMask >> stream & 1) != 0; }

    /// Sends the registers that have changed since this program last saw them. It must be in use.
    void updateConstants();

private:
    struct Constant {
        RegisterUniform uniform;
        GLint location = -1;
        std::vector<float> sent;
    };

    void link(const GlslSource& vertex, const GlslSource& fragment);
    void findStreams();
    void findUniforms(const GlslSource& source);
    static void send(const Constant& constant);

    GlContext& mContext;
    GLuint mName = 0;
    unsigned mStreamMask = 0;
    std::array<GLuint, SAMPLER_SLOTS> mSamplers{};
    std::vector<Constant> mConstants;
};

} // namespace quellan::platform
