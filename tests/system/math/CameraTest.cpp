#include <gtest/gtest.h>

#include "harness/MathMatchers.h"
#include "system/math/OrthoCamera.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan::test {
namespace {

TEST(Camera, DefaultProjections) {
    const M3D perspective{.m11 = 2.060608064590967,
                          .m22 = 2.7474774194546225,
                          .m33 = 1.0010010010010009,
                          .m43 = -0.10010010010010009,
                          .m34 = 1,
                          .m44 = 0};
    EXPECT_TRUE(isNear(PerspectiveCamera().projectionMatrix(), perspective));
    const M3D ortho{.m11 = 0.2, .m22 = 0.282842712474619, .m33 = 0.01001001001001001, .m43 = -0.001001001001001001};
    EXPECT_TRUE(isNear(OrthoCamera().projectionMatrix(), ortho));
}

TEST(Camera, RaysGoThroughTheScreenPoint) {
    PerspectiveCamera camera;
    EXPECT_TRUE(isNear(camera.getRay(1, 0), {0.485294, 0, 1}));
    EXPECT_TRUE(isNear(camera.getRay(0, -1), {0, 0.363970, 1}));

    camera.lookAt({3, 0, 4}, {-10, 20, -7});
    const V3D clip = camera.viewProjection().transformPoint(camera.pos + camera.getRay(0.5, 0.25) * 8);
    EXPECT_NEAR(clip.x / 8, 0.5, 1e-9);
    EXPECT_NEAR(clip.y / 8, -0.25, 1e-9);
}

TEST(Camera, CullsBoxesAgainstItsPlanes) {
    const PerspectiveCamera camera;
    const Frustum frustum = camera.frustum();
    EXPECT_NEAR(frustum[Frustum::LEFT].a, 0.899657, 1e-6);
    EXPECT_NEAR(frustum[Frustum::TOP].b, -0.939693, 1e-6);
    EXPECT_NEAR(frustum[Frustum::NEAR].d, 0.1, 1e-9);
    EXPECT_NEAR(frustum[Frustum::FAR].d, -100, 1e-6);

    const V3D justOutside = camera.getRay(-1, 0) * 10 - V3D{0.899657, 0, 0.436598} * 0.5;
    EXPECT_FALSE(camera.isFrustumVisible(justOutside));
    EXPECT_TRUE(camera.isFrustumVisible(justOutside, 0.5));
    EXPECT_FALSE(camera.isFrustumVisible({0, 0, -5}));
    EXPECT_TRUE(camera.isFrustumVisible({0, 0, 500}));
    EXPECT_FALSE(frustum.contains({0, 0, 500}, {1, 1, 501}));
}

} // namespace
} // namespace quellan::test
