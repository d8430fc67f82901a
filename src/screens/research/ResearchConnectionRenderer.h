#pragma once

#include "game/effects/SpriteRenderer.h"

namespace quellan {

class ResearchNode;

/// The band that fills the gap between a node's circle and that of a node before it.
class ResearchConnectionRenderer : public SpriteRenderer {
public:
    ResearchConnectionRenderer(ResearchNode* owner, ResearchNode* before);

    /// The node before.
    ResearchNode* node2() const { return mNode2; }
    /// Half the width. A band below 1 is also dimmed.
    void setWidth(double width);

    void draw() override;

private:
    Weak<ResearchNode> mNode1;
    Weak<ResearchNode> mNode2;
    double mWidth = 1;
};

} // namespace quellan
