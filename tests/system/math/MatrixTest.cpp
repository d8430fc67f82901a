#include <gtest/gtest.h>

#include <span>
#include <stdexcept>

#include "harness/MathMatchers.h"
#include "system/math/Base3D.h"
#include "system/math/Bezier.h"

namespace quellan::test {
namespace {

TEST(Matrix, AppendsActLastAndPrependsFirst) {
    const M3D turn = M3D::createRotationMatrix(V3D::Z_AXIS, 90);
    const M3D move = M3D::createTranslationMatrix(5, 0, 0);
    EXPECT_TRUE(isNear(M3D(turn).appendTranslation(5, 0, 0).transformPoint({1, 0, 0}), {5, 1, 0}));
    EXPECT_TRUE(isNear(M3D(turn).prepend(move).transformPoint({1, 0, 0}), {0, 6, 0}));
    EXPECT_TRUE(isNear((turn * move).transformDirection({1, 0, 0}), {0, 1, 0}));
    EXPECT_TRUE(isNear(turn.getRight(), {0, -1, 0}));
}

TEST(Matrix, PositiveAnglesTurnTowardTheCrossProduct) {
    EXPECT_TRUE(isNear(V3D{0, 1, 0}.rotate(V3D::X_AXIS, 90), {0, 0, 1}));
    EXPECT_TRUE(isNear(V3D{0, 0, 1}.rotate(V3D::Y_AXIS, 90), {1, 0, 0}));
    EXPECT_TRUE(isNear(V3D{1, 0, 0}.rotate(V3D{1, 1, 1}.normalized(), 120), {0, 1, 0}));
}

TEST(Matrix, InvertsAMatrixWithoutAnyZero) {
    const M3D m{2, 3, 5, 7, 11, -13, 17, 19, 23, 29, -31, 37, 41, 43, 47, 53};
    EXPECT_TRUE(isNear(m * m.inverted(), M3D::IDENTITY));
    EXPECT_NEAR(m.det() * m.inverted().det(), 1, 1e-9);
    EXPECT_EQ(M3D::createScaleMatrix(2, 3, 4).det(), 24);
}

TEST(Frame, TurnsAboutItsOwnAxes) {
    Base3D frame{.pos = {1, 2, 3}};
    frame.rotateUp(90);
    EXPECT_TRUE(isNear(frame.fw, {1, 0, 0}));
    frame.rotateRi(90);
    EXPECT_TRUE(isNear(frame.fw, {0, -1, 0}));
    EXPECT_TRUE(isNear(frame.transposedMatrix().transformPoint({1, 0, 2}), {1, 0, 2}));
    frame.setRotation({90, 0, 0});
    EXPECT_TRUE(isNear(frame.ri, {0, 1, 0}));
    EXPECT_EQ(frame.matrix().m34, 3);
}

TEST(Frame, RepairKeepsTheForwardDirection) {
    Base3D frame{.fw = {0, 0, 2}, .up = {0, 1, 0.5}, .ri = {7, 7, 7}};
    frame.repair();
    EXPECT_TRUE(isNear(frame.transposedMatrix(), M3D::IDENTITY));
}

TEST(Bezier, WeighsPointsAndMatricesAlike) {
    EXPECT_TRUE(isNear(Bezier::bezier3V3D(0.5, {8, 0, 0}, {0, 8, 0}, {0, 0, 8}, {8, 8, 8}), {2, 4, 4}));
    EXPECT_TRUE(isNear(Bezier::bezier3V3D(1.05, {0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {3, 0, 0}), {3.15, 0, 0}));

    const M3D moves[] = {M3D::createTranslationMatrix(8, 0, 0), M3D::createTranslationMatrix(0, 8, 0),
                         M3D::createTranslationMatrix(0, 0, 8), M3D::createTranslationMatrix(8, 8, 8)};
    EXPECT_TRUE(isNear(Bezier::bezierMatrix(0.5, moves), M3D::createTranslationMatrix(2, 4, 4)));
    EXPECT_TRUE(isNear(Bezier::bezierMatrix(0.5, std::span(moves, 3)), M3D::createTranslationMatrix(2, 4, 2)));
    EXPECT_TRUE(isNear(Bezier::bezier2V3DByMatrix({1, 1, 1}, 0.5, moves[0], moves[1], moves[2]), {3, 5, 3}));
    EXPECT_THROW(Bezier::bezierMatrix(0.5, std::span(moves, 2)), std::invalid_argument);
}

} // namespace
} // namespace quellan::test
