#include "platform/gpu/gl/GlDrawState.h"

#include <GLES3/gl3.h>

namespace quellan::platform {
namespace {

GLenum toGl(Compare compare) {
    constexpr GLenum NAMES[] = {GL_ALWAYS, GL_NEVER, GL_LESS, GL_LEQUAL, GL_EQUAL, GL_NOTEQUAL, GL_GEQUAL, GL_GREATER};
    return NAMES[static_cast<int>(compare)];
}

GLenum toGl(Blend factor) {
    constexpr GLenum NAMES[] = {GL_ZERO,      GL_ONE,
                                GL_SRC_COLOR, GL_ONE_MINUS_SRC_COLOR,
                                GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA,
                                GL_DST_COLOR, GL_ONE_MINUS_DST_COLOR,
                                GL_DST_ALPHA, GL_ONE_MINUS_DST_ALPHA};
    return NAMES[static_cast<int>(factor)];
}

void setEnabled(GLenum capability, bool enabled) {
    if (enabled) {
        glEnable(capability);
    } else {
        glDisable(capability);
    }
}

} // namespace

void GlDrawState::apply(const DrawState& wanted) {
    if (differs(wanted, &DrawState::depthWrite, &DrawState::depthCompare)) {
        setEnabled(GL_DEPTH_TEST, wanted.depthWrite || wanted.depthCompare != Compare::ALWAYS);
        glDepthMask(wanted.depthWrite);
        glDepthFunc(toGl(wanted.depthCompare));
    }
    if (differs(wanted, &DrawState::cull)) {
        // GL's counter-clockwise front is the engine's clockwise one, since everything is drawn upside down.
        setEnabled(GL_CULL_FACE, wanted.cull != Cull::NONE);
        glCullFace(wanted.cull == Cull::FRONT ? GL_FRONT : GL_BACK);
    }
    if (differs(wanted, &DrawState::sourceBlend, &DrawState::destinationBlend)) {
        setEnabled(GL_BLEND, wanted.sourceBlend != Blend::ONE || wanted.destinationBlend != Blend::ZERO);
        glBlendFunc(toGl(wanted.sourceBlend), toGl(wanted.destinationBlend));
    }
    if (differs(wanted, &DrawState::colorMask)) {
        glColorMask(wanted.colorMask[0], wanted.colorMask[1], wanted.colorMask[2], wanted.colorMask[3]);
    }
    if (differs(wanted, &DrawState::scissored, &DrawState::scissor)) {
        setEnabled(GL_SCISSOR_TEST, wanted.scissored);
        glScissor(wanted.scissor.x, wanted.scissor.y, wanted.scissor.width, wanted.scissor.height);
    }
    mSent = wanted;
}

} // namespace quellan::platform
