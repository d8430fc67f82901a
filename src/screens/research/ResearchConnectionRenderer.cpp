/*
 * Stretches a sprite over the space between two circles, worked out afresh at each draw, so it
 * follows nodes that move or change size.
 */
#include "screens/research/ResearchConnectionRenderer.h"

#include "screens/research/ResearchNode.h"

namespace quellan {

ResearchConnectionRenderer::ResearchConnectionRenderer(ResearchNode* owner, ResearchNode* before)
    : SpriteRenderer("compress/3D_line_orange.atf"), mNode1(owner), mNode2(before) {}

void ResearchConnectionRenderer::setWidth(double width) {
    mWidth = width;
    setColor((color() & 0xFFFFFF) | (width < 1 ? 0x7F000000 : 0xFF000000));
}

void ResearchConnectionRenderer::draw() {
    const V3D between = mNode1->pos() - mNode2->pos();
    const double gap = between.length() - mNode1->size() - mNode2->size();
    if (gap <= 0) {
        return;
    }
    // With centres 20 apart, a radius of 6 before and 3.5 here, the gap is 10.5 and the band's
    // middle lies 6 + 5.25 = 11.25 from the node before.
    const V3D along = between.normalized();
    const V3D middle = mNode2->pos() + along * (mNode2->size() + gap / 2);
    setTransform(M3D::fromBase(cross(V3D::Y_AXIS, along) * mWidth, V3D::Y_AXIS, along * (gap / 2), middle));
    SpriteRenderer::draw();
}

} // namespace quellan
