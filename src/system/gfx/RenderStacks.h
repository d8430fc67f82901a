#pragma once

#include "system/gfx/SavedValue.h"
#include "system/math/M3D.h"

namespace quellan {

class Camera3D;

/// The render manager's share that needs no GPU: the camera, world and colour matrices and the alpha that are in
/// force while a subtree draws. Every push is matched by a pop within the frame.
class RenderStacks {
public:
    M3D& viewMatrix() { return mView.current(); }
    void pushView() { mView.push(); }
    void popView() { mView.pop(); }

    M3D& projectionMatrix() { return mProjection.current(); }
    void pushProjection() { mProjection.push(); }
    void popProjection() { mProjection.pop(); }

    M3D& viewProjectionMatrix() { return mViewProjection.current(); }
    void pushViewProjection() { mViewProjection.push(); }
    void popViewProjection() { mViewProjection.pop(); }

    /// The eye of the camera that was loaded last; no pop restores it.
    V3D& cameraPos() { return mCameraPos; }

    /// Pushes the three camera matrices, then loads them and the eye from the camera.
    void pushCamera(const Camera3D& camera);
    void popCamera();

    /// The world matrix.
    M3D& translationMatrix() { return mTranslation.current(); }
    void pushTranslationMatrix() { mTranslation.push(); }
    /// Lets `matrix` act before the world matrix. Pushes nothing.
    M3D& applyTranslationMatrix(const M3D& matrix) { return translationMatrix().prepend(matrix); }
    void popTranslationMatrix() { mTranslation.pop(); }

    M3D& colorMatrix() { return mColor.current(); }
    void pushColorMatrix() { mColor.push(); }
    /// Pushes, then lets `matrix` act before the colour matrix.
    M3D& applyColorMatrix(const M3D& matrix);
    void popColorMatrix() { mColor.pop(); }

    double getAlpha() const { return mAlphaStack.current(); }
    /// Returns the product with the alpha in force.
    double pushAlpha(double alpha);
    /// Pushes it in place of the one in force.
    void replaceAlpha(double alpha);
    void popAlpha() { mAlphaStack.pop(); }

protected:
    /// A function that undoes all pushes since.
    auto undo() {
        return [view = mView.undo(), projection = mProjection.undo(), viewProjection = mViewProjection.undo(),
                translation = mTranslation.undo(), color = mColor.undo(), alpha = mAlphaStack.undo()] {
            view();
            projection();
            viewProjection();
            translation();
            color();
            alpha();
        };
    }

private:
    SavedValue<M3D> mView;
    SavedValue<M3D> mProjection;
    SavedValue<M3D> mViewProjection;
    SavedValue<M3D> mTranslation;
    SavedValue<M3D> mColor;
    SavedValue<double> mAlphaStack{1};
    V3D mCameraPos;
};

} // namespace quellan
