/*
 * Compiles and links shaders on a TestGpu in REAL mode and checks what becomes of bad source.
 * Source comes from the embedded files through codeOf(), or is set by hand on a Shader that a
 * Program builds when it is applied. A fault throws when the context is called directly, whereas a
 * Program turns it into a warning and lets the caller go on.
 */
#include <gtest/gtest.h>

#include <string>
#include <string_view>

#include "harness/Warnings.h"
#include "support/Embedded.h"
#include "system/gfx/GfxTestTools.h"
#include "system/gfx/pass/QuadRenderer.h"
#include "system/gfx/shader/ShaderParams.h"

namespace quellan::test {
namespace {

/// With no textures, every placeholder gives a flat sampler, as it does while the dummy stands in.
std::string codeOf(std::string_view path) {
    return Shader(path).getCode({});
}

TEST(Shaders, EveryFileCompilesAndLinksWithItsNamesake) {
    const TestGpu gpu(TestGpu::REAL, 16, 16);
    int checked = 0;
    for (const std::string_view path : embeddedFileNames()) {
        SCOPED_TRACE(path);
        if (path.ends_with(".vert")) {
            EXPECT_NO_THROW(gpu.context().checkShader(ShaderKind::VERTEX, codeOf(path)));
            ++checked;
        } else if (path.ends_with(".frag")) {
            EXPECT_NO_THROW(gpu.context().checkShader(ShaderKind::FRAGMENT, codeOf(path)));
            // For example, system/gfx/pass/quad.frag looks for system/gfx/pass/quad.vert. A
            // fragment shader without such a partner is compiled but not linked.
            const std::string namesake = std::string(path.substr(0, path.rfind('.'))) + ".vert";
            if (embeddedFile(namesake)) {
                EXPECT_NO_THROW(gpu.context().createProgram(codeOf(namesake), codeOf(path)));
            }
        }
    }
    // Counts the vertex shaders, so that an empty file list cannot pass unnoticed.
    EXPECT_GT(checked, 0);
}

TEST(Shaders, AReplacedShaderTakesEffectOnlyInNewVariants) {
    const TestGpu gpu(TestGpu::REAL, 16, 16);
    const auto program = make<Program>(QuadRenderer::VERTEX_SHADER, "system/gfx/pass/quad.frag");
    program->apply(BaseTexture::dummy());

    Shader faulty("system/gfx/pass/quad.frag");
    faulty.setShaderSrc("nonsense");
    program->setFragmentShader(faulty);
    // The same texture finds the variant built before the swap, so the faulty source is not
    // compiled yet. The apply() without textures below needs another variant, and that one brings
    // up the warning.
    program->apply(BaseTexture::dummy());
    const ExpectWarning warning("fragment shader");
    program->apply();
}

TEST(Shaders, OneThatTheDriverRefusesIsReportedAndDrawsNothing) {
    struct RefusedPass : QuadRenderer {
        void create() override {
            QuadRenderer::create();
            Shader refused("system/gfx/pass/quad.frag");
            refused.setShaderSrc("nonsense");
            // Assigned after the base create(), so that this is the program the pass ends up with.
            mProgram = make<Program>(VERTEX_SHADER, refused);
        }
    };
    const TestGpu gpu(TestGpu::REAL, 16, 16);
    const auto pass = make<RefusedPass>();
    pass->setTex(BaseTexture::dummy());
    const platform::GpuCounters before = gpu.context().counters();
    const ExpectWarning warning("fragment shader");
    pass->draw();
    pass->draw();
    // Two draws make one attempt at the program: the failure is remembered, not retried in the
    // next draw.
    EXPECT_EQ(gpu.context().counters().programs - before.programs, 1);
    EXPECT_EQ(gpu.context().counters().draws, before.draws);
}

TEST(Shaders, FaultsAreThrown) {
    const TestGpu gpu(TestGpu::REAL, 16, 16);
    for (const char* faulty :
         {"nonsense", "layout(register = 126) uniform mat4 m;", "layout(register = 0) uniform int i;",
          "layout(slot = 4) uniform sampler<2d> s;", "layout(slot = 0) uniform sampler<wavy> s;"}) {
        EXPECT_THROW(gpu.context().checkShader(ShaderKind::FRAGMENT, std::string(faulty) + "\nvoid main() {}"),
                     platform::GpuError)
            << faulty;
    }
    // Both stages get this source and so both declare color at register 0; linking them is what
    // throws.
    const char* sameConstant = "layout(register = 0) uniform vec4 color;\nvoid main() {}";
    EXPECT_THROW(gpu.context().createProgram(sameConstant, sameConstant), platform::GpuError);
    EXPECT_THROW(codeOf("no/such.frag"), platform::GpuError);
}

} // namespace
} // namespace quellan::test
