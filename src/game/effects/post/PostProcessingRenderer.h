#pragma once

#include "system/basic/Singleton.h"
#include "system/gfx/RenderObject.h"

namespace quellan {

class BaseTexture;
class QuadRenderer;
class RenderTexture;

/// Turns the scene's render target into the picture on screen. With the player's depth of field on, its children
/// add blur, bloom and heat distortion; otherwise the scene is copied as it is. Make it once the GPU context exists.
class PostProcessingRenderer : public RenderObject, public Singleton<PostProcessingRenderer> {
public:
    /// Red and green shift the scene's samples, by nothing at one half. It begins afresh with each picture. Null while
    /// the depth of field is off, when nothing would show.
    RenderTexture* texDistort();

    void render() override;

protected:
    void setUp() override;

private:
    /// Appends a filter to the chain and returns its result.
    template <class Filter, class... Args>
    BaseTexture* addFilter(BaseTexture* source, Args... args);
    BaseTexture* addBlur(BaseTexture* source, double factor);
    void createChain();

    Ref<RenderTexture> mTexDistortTarget;
    bool mDistortionInUse = false;
    Ref<QuadRenderer> mSimpleQuadRenderer;
};

} // namespace quellan
