#pragma once

#include <utility>

#include "system/gfx/pass/QuadRenderer.h"
#include "system/gfx/shader/ShaderConstants.h"
#include "system/gfx/texture/RenderTexture.h"

namespace quellan {

/// Runs its texture through a fragment shader into a render texture, and leaves the current target as it is.
class FilterRenderer : public QuadRenderer {
public:
    /// In pixels if `absolute`, otherwise as factors of the stage's size.
    struct Size {
        double width;
        double height;
        bool absolute;
    };
    static constexpr Size QUARTER_STAGE{0.25, 0.25, false};

    /// With a result of its own.
    explicit FilterRenderer(const char* fragmentShader, const Size& size = QUARTER_STAGE)
        : mFragmentShader(fragmentShader), mSize(size) {}
    /// Into somebody else's.
    FilterRenderer(const char* fragmentShader, Ref<RenderTexture> target)
        : mFragmentShader(fragmentShader), mResult(std::move(target)) {}

    RenderTexture* result() const { return mResult; }
    void render() override;

protected:
    void create() override;
    virtual void setConstants() {}

    /// A pixel of the stage's width in texture coordinates. The filters step by it along both axes.
    static double stagePixel();

private:
    const char* mFragmentShader;
    Size mSize{};
    Ref<RenderTexture> mResult;
};

} // namespace quellan
