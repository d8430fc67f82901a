#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "system/gfx/RenderObject.h"

namespace quellan {

class Mesh3D;
class ResearchConnectionRenderer;
class ResearchInfo;
class ResearchView;
class SpriteRenderer;
class Tech;

/// One tech of the tree on show: a circle, a band to each tech before it, and the marker over it. The scene owns it;
/// the node that connected it last draws it.
class ResearchNode : public RenderObject {
public:
    static constexpr std::uint32_t WHITE = 0xFFFFFFFF;
    /// Each era's root has the id of this many times the era.
    static constexpr int IDS_PER_ERA = 500;

    /// The view must hold the tech.
    ResearchNode(int techId, std::uint32_t color, ResearchView* view);

    /// Makes and connects all that follows this node. It does so once, whatever the links.
    void build();
    /// Does nothing for a node that follows this one already, or that leads to it.
    void addNode(ResearchNode& node);
    void onNodeConnected(ResearchNode& parent);

    Tech* tech() const { return mTech; }
    ResearchInfo* researchInfo() const { return mResearchInfo; }
    const V3D& pos() const { return *mPos; }
    /// 0xAARRGGBB, of the circle and the bands.
    std::uint32_t color() const { return mColor; }
    void setColor(std::uint32_t color);
    /// The radius.
    double size() const { return mSize; }
    void setSize(double size);
    void setRotation(double degrees);
    void setTranslation(const V3D& place);
    /// The marker draws the model and disposes it.
    void setMesh3D(Ref<Mesh3D> mesh);

    void draw() override;

protected:
    void setUp() override;

private:
    void addMarker();
    void updateTransform();
    bool isDrawnBy(const ResearchNode& node) const;

    int mTechId;
    Weak<Tech> mTech;
    bool mCenter;
    bool mBuilt = false;
    std::uint32_t mColor;
    double mSize = 3.5;
    double mRotation = 0;
    V3D mTranslation;
    M3D mTransform;
    /// Shared with the marker.
    std::shared_ptr<V3D> mPos = std::make_shared<V3D>();
    Ref<SpriteRenderer> mCircle;
    Weak<ResearchInfo> mResearchInfo;
    std::vector<Ref<ResearchConnectionRenderer>> mConnections;
};

} // namespace quellan
