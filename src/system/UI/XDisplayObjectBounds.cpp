// A node's box, pivot and transforms.
#include <cmath>

#include "system/UI/XDisplayObject.h"
#include "system/UI/XUIManager.h"

namespace quellan {
namespace {

/// Stores the value and tells whether it differs. Unset equals unset.
bool change(double& field, double value) {
    // NaN is not equal to itself, so without the second test an unset field would count as changed
    // each time it is unset again.
    const bool same = field == value || (std::isnan(field) && std::isnan(value));
    field = value;
    return !same;
}

/// How far an alignment moves the box along one axis.
double alignmentShift(XAlign align, XAlign leading, XAlign trailing, double parentSize, double size, double pivot) {
    // With a parent of 200, a size of 50 and a pivot of 25, leading gives 0, centre 75 and
    // trailing 150. Other alignments add nothing, which leaves the position to x or y alone.
    if (align == leading) {
        return size / 2 - pivot;
    }
    if (align == trailing) {
        return parentSize - size / 2 - pivot;
    }
    return align == XAlign::Center ? parentSize / 2 - pivot : 0;
}

// The smallest size of the given ratio that leaves no gap in the area. For 1600 x 900 and a ratio
// of 4:3, the area is wider (1.78 > 1.33), so the width is kept and the height becomes 1200.
Point sizeCovering(const Rectangle& area, double aspectRatio) {
    if (area.width / area.height > aspectRatio) {
        return {area.width, area.width / aspectRatio};
    }
    return {area.height * aspectRatio, area.height};
}

} // namespace

// Layout is lazy: setters only mark the box, and the first reader pays for the calculation. The
// reference points to the member, so later changes show through it.
const Rectangle& XDisplayObject::bounds() {
    if (mBoundsDirty) {
        calcBounds();
    }
    return mBounds;
}

void XDisplayObject::calcBounds() {
    // Brings the parent up to date first, as relative sizes and alignment depend on its box. A
    // root works with an empty box.
    const Rectangle outer = mParent ? mParent->bounds() : Rectangle{};
    const Point outerPivot = mParent ? Point{mParent->mPivotX, mParent->mPivotY} : Point{};
    const Point size = sizeWithin(outer);

    // A relative pivot depends on the new size and must be resolved before the corner, which uses
    // it. The steps below use |= because it always evaluates its right side, so no change() is
    // skipped.
    bool reshaped = !std::isnan(mRelativePivotX) && change(mPivotX, size.x * mRelativePivotX);
    reshaped |= !std::isnan(mRelativePivotY) && change(mPivotY, size.y * mRelativePivotY);

    const double left = mMarginLeft + mMargin;
    const double top = mMarginTop + mMargin;
    const Point corner{mX + alignmentShift(mHAlign, XAlign::Left, XAlign::Right, outer.width, size.x, mPivotX) + left,
                       mY + alignmentShift(mVAlign, XAlign::Top, XAlign::Bottom, outer.height, size.y, mPivotY) + top};
    mBounds.x = outer.x + corner.x;
    mBounds.y = outer.y + corner.y;
    // The near margin has already moved the corner, so both margins come off the size: 100 wide
    // with margins of 10 on each side leaves 80.
    reshaped |= change(mBounds.width, size.x - (mMarginRight + mMargin) - left);
    reshaped |= change(mBounds.height, size.y - (mMarginBottom + mMargin) - top);
    // Measured from pivot to pivot, because drawing puts each node's origin at its pivot.
    mLocalOffset = corner + Point{mPivotX, mPivotY} - outerPivot;

    // Moving alone leaves the vertices valid; only a new size or pivot needs them rebuilt.
    mVertexDirty |= reshaped;
    mBoundsDirty = false;
    // Here and not in the update pass, which would find the mark gone whenever someone read the box before it.
    mChildren.forEach([](XDisplayObject& child) { child.mBoundsDirty = child.mVertexDirty = true; });
}

Point XDisplayObject::sizeWithin(const Rectangle& parentBox) const {
    const double width = std::isnan(mRelativeWidth) ? mWidth : parentBox.width * mRelativeWidth;
    const double height = std::isnan(mRelativeHeight) ? mHeight : parentBox.height * mRelativeHeight;
    if (std::isnan(mAspectRatio)) {
        return {width, height};
    }
    // With a ratio set, a known width wins and a given height is ignored. Only if both are unset
    // does a fill-screen node cover the whole UI area.
    if (!std::isnan(width)) {
        return {width, width / mAspectRatio};
    }
    if (!std::isnan(height) || !mFillscreen) {
        return {height * mAspectRatio, height};
    }
    return sizeCovering(XUIManager::instance().bounds(), mAspectRatio);
}

void XDisplayObject::setX(double x) {
    // Must run before the field is overwritten, as the step is the difference to the old value.
    moveBy({x - mX, 0});
    mX = x;
}

void XDisplayObject::setY(double y) {
    moveBy({0, y - mY});
    mY = y;
}

// The position enters the box and the local offset as a plain sum, so adding the step gives the
// same result as calcBounds() without a recalculation.
void XDisplayObject::moveBy(Point delta) {
    // A step to or from a position that is no number cannot be undone by another step.
    mBoundsDirty |= !std::isfinite(delta.x + delta.y);
    mBounds.x += delta.x;
    mBounds.y += delta.y;
    mLocalOffset = mLocalOffset + delta;
}

void XDisplayObject::setBoundsInput(double& field, double value) {
    mBoundsDirty |= change(field, value);
}

void XDisplayObject::setShapeInput(double& field, double value) {
    if (change(field, value)) {
        mBoundsDirty = mVertexDirty = true;
    }
}

void XDisplayObject::setWidth(double width) {
    setShapeInput(mWidth, width);
    // An absolute size switches the relative one off; otherwise sizeWithin() would go on
    // preferring the relative value. The height and both pivots follow the same rule.
    setRelativeWidth(UNSET);
}

void XDisplayObject::setHeight(double height) {
    setShapeInput(mHeight, height);
    setRelativeHeight(UNSET);
}

void XDisplayObject::setPivotX(double pivot) {
    setShapeInput(mPivotX, pivot);
    setRelativePivotX(UNSET);
}

void XDisplayObject::setPivotY(double pivot) {
    setShapeInput(mPivotY, pivot);
    setRelativePivotY(UNSET);
}

void XDisplayObject::setHAlign(XAlign align) {
    mBoundsDirty |= align != mHAlign;
    mHAlign = align;
}

void XDisplayObject::setVAlign(XAlign align) {
    mBoundsDirty |= align != mVAlign;
    mVAlign = align;
}

void XDisplayObject::setScale(double scale) {
    setScaleX(scale);
    setScaleY(scale);
}

void XDisplayObject::setRotation(double degrees) {
    if (change(mRotation, degrees)) {
        rotate(degrees);
    }
}

// The centre is relative to the pivot, where the node's own origin lies. Zero degrees drops the
// matrix, which spares the draw pass a product.
void XDisplayObject::rotate(double degrees, double centerX, double centerY) {
    if (degrees == 0) {
        mRotationMatrix.reset();
        return;
    }
    if (!mRotationMatrix) {
        mRotationMatrix = std::make_unique<M3D>();
    }
    *mRotationMatrix = M3D::createTranslationMatrix(-centerX, -centerY, 0)
                           .appendRotation(V3D::Z_AXIS, degrees)
                           .appendTranslation(centerX, centerY, 0);
}

M3D XDisplayObject::getLocalTransform() const {
    return {.m11 = mScaleX, .m41 = mLocalOffset.x, .m22 = mScaleY, .m42 = mLocalOffset.y};
}

Rectangle XDisplayObject::globalBounds() {
    // Refreshes the box if needed. The corner, however, comes from the global matrix, which is as
    // old as the last draw.
    const Rectangle box = bounds();
    const Point corner = boxToCanvas({0, 0});
    return {corner.x, corner.y, box.width, box.height};
}

Point XDisplayObject::boxToCanvas(Point point) const {
    // The matrix has its origin at the pivot, while box points count from the corner.
    const V3D moved = mGlobalTransformMatrix.transformPoint({point.x - mPivotX, point.y - mPivotY, 0});
    return {moved.x, moved.y};
}

Point XDisplayObject::canvasToBox(Point point) const {
    // Elements stay in the canvas plane, so inverting the upper left 2 x 2 is enough.
    const M3D& m = mGlobalTransformMatrix;
    const double determinant = m.m11 * m.m22 - m.m12 * m.m21;
    // A scale of 0 on an axis flattens the node, and then no single box point belongs to a canvas
    // point.
    if (determinant == 0) {
        return {UNSET, UNSET};
    }
    const Point moved = point - Point{m.m41, m.m42};
    return {(moved.x * m.m22 - moved.y * m.m21) / determinant + mPivotX,
            (moved.y * m.m11 - moved.x * m.m12) / determinant + mPivotY};
}

bool XDisplayObject::testHit(double x, double y) {
    // The point is expected in box coordinates, as canvasToBox() returns them, so the area starts
    // at 0 and not at the box's position.
    return mClickable && Rectangle{0, 0, mBounds.width, mBounds.height}.contains({x, y});
}

void XDisplayObject::setClip(bool clip) {
    mClip = clip;
    // Drops a rectangle set through setClipRect(), so that clipping falls back to the node's own
    // box.
    mClipRect.reset();
}

const Rectangle* XDisplayObject::clipRect() const {
    if (!mClip) {
        return nullptr;
    }
    return mClipRect ? mClipRect.get() : &mBounds;
}

void XDisplayObject::setClipRect(std::optional<Rectangle> rect) {
    mClip = rect.has_value();
    mClipRect = rect ? std::make_unique<Rectangle>(*rect) : nullptr;
}

} // namespace quellan
