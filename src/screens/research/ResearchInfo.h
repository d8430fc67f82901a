#pragma once

#include "screens/map/Marker.h"

namespace quellan {

class Mesh3D;
class Tech;

/// The base of the markers over the tech tree: it shows a tech's progress, invests in it, and draws its model.
class ResearchInfo : public Marker {
public:
    /// An era's centre has no tech.
    explicit ResearchInfo(Tech* tech);

    /// Drawn by the layout's "uiHook", and disposed with the marker.
    void setMesh3D(Ref<Mesh3D> mesh);
    virtual void updateDisplay();

protected:
    void setUp() override;
    void onLoadComplete() override;

    Weak<Tech> mTech;

private:
    void connectHook();
    void placeModel();

    Ref<Mesh3D> mMesh;
};

} // namespace quellan
