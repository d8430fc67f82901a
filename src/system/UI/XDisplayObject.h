#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "support/Geometry.h"
#include "support/Numbers.h"
#include "support/Value.h"
#include "system/UI/enums/Attrib.h"
#include "system/UI/enums/XAlign.h"
#include "system/UI/layout/LayoutTag.h"
#include "system/UI/layout/XState.h"
#include "system/basic/SafeList.h"
#include "system/events/XEventDispatcher.h"
#include "system/load/LoadWait.h"
#include "system/math/M3D.h"

namespace quellan {

class BaseTexture;
class RenderManager;
class XAnimation;
class XButton;
class XCheckButton;
class XControlListener;
class XHighlightAnimation;
class XImage;
class XLibrary;
class XList;
class XSlider;
class XText;
class XTextInput;
class XUIRenderer;
class InputEvent;
struct XUITouchAction;

/// A node of the interface tree, and the base of every widget, row and screen.
///
/// A node reads itself from a layout tag in its set-up, owns its children, and is laid out, updated and drawn while it
/// hangs below the UI root. Setters only mark; the update pass recomputes boxes and vertices top-down. Lengths are
/// canvas units, and NaN means "unset". A disposed node is empty but harmless to call.
///
/// The implementation is split by topic: XDisplayObject{Attribs,States,Bounds,Tree,Pointer,Animation,Draw}.cpp.
class XDisplayObject : public XEventDispatcher {
public:
    /// Sent for every pointer action aimed at this node, as an `XTouchActionEvent`.
    static constexpr EventType TOUCH_ACTION_EVENT = "XDisplayObject:mouseOverEvent";
    /// Sent by the UI root when a drag ends, as an `XDropEvent`.
    static constexpr EventType DROP_EVENT = "XDisplayObject:dropEvent";
    static constexpr double UNSET = NOT_A_NUMBER;

    /// Without a context the node sees the templates and sprites of the loaded libraries only.
    explicit XDisplayObject(XLibrary* context = nullptr, LayoutRef tag = {});
    ~XDisplayObject() override;

    // Layout tags, attributes and states

    /// Applies the tag's templates, then its attributes, then its child tags. A child tag that is named like an
    /// existing child or state is merged into it.
    virtual void readXML(const LayoutTag& tag);
    void applyTemplate(std::string_view commaSeparatedNames);
    void applyXMLAttribs(const LayoutTag& tag);
    /// Subclasses handle their own keys and pass on the rest. A key that nobody handles is ignored.
    virtual void applyValue(Attrib key, const Value& value);
    /// Throws for a key that the element does not have.
    virtual Value getAttribValue(Attrib key) const;

    const std::string& state() const { return mState; }
    /// Applies the named state, if the node has it, and then passes it down. Leaving a state restores nothing.
    void setState(std::string_view name);
    /// As `setState`, but also when the state is current, and always passed down.
    void forceState(std::string_view name);
    bool hasState(std::string_view name) const;
    const XState* getState(std::string_view name) const;
    void addState(XState state);
    void applyState(const XState& state);
    /// Mixes the numbers that both states list, in the whole subtree; `t` runs from 0 to 1.
    void lerpState(std::string_view from, std::string_view to, double t);

    // Plain properties

    const std::string& name() const { return mName; }
    void setName(std::string_view name) { mName = name; }
    const Value& data() const { return mData; }
    void setData(Value data) { mData = std::move(data); }
    /// Stands in for `data` where an object is attached: the model that a row shows or a button stands for.
    BaseObject* subject() const { return mSubject; }
    template <class T>
    T* subjectAs() const {
        return dynamic_cast<T*>(subject());
    }
    void setSubject(BaseObject* subject) { mSubject = subject; }
    /// The text of a key in the current language, with its placeholders filled.
    static std::string translate(std::string_view key, const std::vector<Value>& params = {});
    XLibrary& context() const;
    void setContext(XLibrary* context);
    /// Sets the context here and in all the nodes below that shared the old one.
    void moveToContext(XLibrary* context);
    bool visible() const { return mVisible; }
    void setVisible(bool visible);
    bool enabled() const { return mEnabled; }
    virtual void setEnabled(bool enabled);
    virtual bool takesTouches() const { return mEnabled; }
    double alpha() const { return mAlpha; }
    void setAlpha(double alpha) { mAlpha = alpha; }
    bool shadow() const { return mShadow; }
    virtual void setShadow(bool shadow) { mShadow = shadow; }
    const std::string& tooltip() const { return mTooltipText; }
    void setTooltip(std::string_view text) { mTooltipText = text; }

    // Colour, as 0xRRGGBB

    std::uint32_t color() const { return mColor; }
    virtual void setColor(std::uint32_t color) { mColor = color; }
    /// The colours into which the picture's red, green and blue channels turn.
    std::uint32_t red() const { return mColorRed; }
    std::uint32_t green() const { return mColorGreen; }
    std::uint32_t blue() const { return mColorBlue; }
    void setRed(std::uint32_t color);
    void setGreen(std::uint32_t color);
    void setBlue(std::uint32_t color);
    std::uint32_t colorOffset() const { return mColorOffset; }
    void setColorOffset(std::uint32_t color);
    /// Null until a channel colour or an offset needs one.
    M3D* colorMatrix() const { return mColorMatrix.get(); }
    M3D& requireColorMatrix();
    void setColorMatrix(const M3D& matrix) { requireColorMatrix() = matrix; }

    // Box and placement

    /// The box before any scale, rotation or animation, in canvas units.
    virtual const Rectangle& bounds();
    void calcBounds();
    double x() const { return mX; }
    double y() const { return mY; }
    /// Moving recomputes nothing below the node.
    virtual void setX(double x);
    virtual void setY(double y);
    double width() const { return mWidth; }
    double height() const { return mHeight; }
    void setWidth(double width);
    void setHeight(double height);
    /// A fraction of the parent's box; while set, it holds over the absolute size.
    double relativeWidth() const { return mRelativeWidth; }
    double relativeHeight() const { return mRelativeHeight; }
    void setRelativeWidth(double fraction) { setShapeInput(mRelativeWidth, fraction); }
    void setRelativeHeight(double fraction) { setShapeInput(mRelativeHeight, fraction); }
    double aspectRatio() const { return mAspectRatio; }
    void setAspectRatio(double ratio) { mAspectRatio = ratio; }
    bool fillScreen() const { return mFillscreen; }
    void setFillscreen(bool fill) { mFillscreen = fill; }
    XAlign hAlign() const { return mHAlign; }
    XAlign vAlign() const { return mVAlign; }
    void setHAlign(XAlign align);
    void setVAlign(XAlign align);
    double margin() const { return mMargin; }
    double marginLeft() const { return mMarginLeft; }
    double marginRight() const { return mMarginRight; }
    double marginTop() const { return mMarginTop; }
    double marginBottom() const { return mMarginBottom; }
    void setMargin(double margin) { setShapeInput(mMargin, margin); }
    void setMarginLeft(double margin) { setBoundsInput(mMarginLeft, margin); }
    void setMarginRight(double margin) { setBoundsInput(mMarginRight, margin); }
    void setMarginTop(double margin) { setBoundsInput(mMarginTop, margin); }
    void setMarginBottom(double margin) { setBoundsInput(mMarginBottom, margin); }
    /// Measured from the box's top-left corner; the origin of the node's own coordinates.
    double pivotX() const { return mPivotX; }
    double pivotY() const { return mPivotY; }
    void setPivotX(double pivot);
    void setPivotY(double pivot);
    double relativePivotX() const { return mRelativePivotX; }
    double relativePivotY() const { return mRelativePivotY; }
    void setRelativePivotX(double fraction) { setBoundsInput(mRelativePivotX, fraction); }
    void setRelativePivotY(double fraction) { setBoundsInput(mRelativePivotY, fraction); }
    virtual double scale() { return mScaleX; }
    double scaleX() const { return mScaleX; }
    double scaleY() const { return mScaleY; }
    void setScale(double scale);
    void setScaleX(double scale) { setBoundsInput(mScaleX, scale); }
    void setScaleY(double scale) { setBoundsInput(mScaleY, scale); }
    /// Degrees, clockwise.
    double rotation() const { return mRotation; }
    void setRotation(double degrees);
    void rotate(double degrees, double centerX = 0, double centerY = 0);
    /// An extra transform, applied after the rotation. The node follows later changes of the matrix.
    void setTransform(std::shared_ptr<const M3D> matrix) { mTransformMatrix = std::move(matrix); }
    const M3D* getTransform() const { return mTransformMatrix.get(); }
    /// The scale, then the move from the parent's pivot to this node's.
    M3D getLocalTransform() const;
    /// From the node's coordinates to the canvas, as of its last draw.
    const M3D& globalTransform() const { return mGlobalTransformMatrix; }
    bool hasBeenDrawn() const { return mDrawn; }
    /// The box's drawn top-left corner, with the box's unscaled size.
    Rectangle globalBounds();
    /// A canvas point measured from the box's top-left corner; NaN while the node is scaled to nothing.
    Point canvasToBox(Point point) const;
    Point boxToCanvas(Point point) const;
    bool clip() const { return mClip; }
    void setClip(bool clip);
    /// Null while the node does not clip. It is the box itself, unless another rectangle was set.
    const Rectangle* clipRect() const;
    void setClipRect(std::optional<Rectangle> rect);

    // Tree

    XDisplayObject* parent() const { return mParent; }
    /// In drawing order.
    const SafeList<Ref<XDisplayObject>>& children() const { return mChildren; }
    int numChildren() const { return mChildren.size(); }
    /// Throws `std::out_of_range`, as does `removeChildAt`.
    XDisplayObject* getChildAt(int index) const;
    /// -1 for a node that is no child.
    int getChildIndex(XDisplayObject* child) const { return mChildren.indexOf(child); }
    template <class T>
    T* addChild(const Ref<T>& child) {
        return addChild(child.get());
    }
    template <class T>
    T* addChild(T* child) {
        addChildAt(child, numChildren());
        return child;
    }
    /// The index counts without the child; one beyond the end appends.
    void addChildAt(XDisplayObject* child, int index);
    /// Builds an element from a tag, in this node's context, and appends it.
    XDisplayObject* addElement(const LayoutTag& tag);
    Ref<XDisplayObject> removeChildAt(int index);
    Ref<XDisplayObject> removeChild(XDisplayObject* child);
    void removeFromParent();
    void removeChildren(bool disposeThem = true);
    /// Shows the page in place of all children, which stand until all of it is there. The first one shows at once.
    void turnTo(const Ref<XDisplayObject>& page);
    bool isDeepChild(const XDisplayObject* element) const;
    /// The nearest node of that type above this one: `ancestor<TransporterList>()`.
    template <class T>
    T* ancestor() const {
        for (XDisplayObject* node = mParent; node; node = node->mParent) {
            if (T* found = dynamic_cast<T*>(node)) {
                return found;
            }
        }
        return nullptr;
    }
    /// The nearest screen, panel or row above this node.
    XControlListener* controlListener() const;

    // Lookups by name. The pointers are good for the frame; keep one as a `Weak`.

    XDisplayObject* getChildByName(std::string_view name) const;
    /// Direct children first, then each child's subtree in turn.
    XDisplayObject* find(std::string_view name) const;
    /// Null also when the first element of that name is of another type.
    template <class T>
    T* find(std::string_view name) const {
        return dynamic_cast<T*>(find(name));
    }
    XDisplayObject* findVisible(std::string_view name) const;
    XDisplayObject* findUp(std::string_view name) const;
    /// Never fails: an absent element is stood in for by a shared one that is never shown.
    XDisplayObject& findSafe(std::string_view name) const;
    XButton* findButton(std::string_view name) const;
    XCheckButton* findCheckBox(std::string_view name) const;
    XText* findText(std::string_view name) const;
    XTextInput* findInput(std::string_view name) const;
    XImage* findImage(std::string_view name) const;
    XSlider* findSlider(std::string_view name) const;
    XList* findList(std::string_view name) const;

    // Setting by name. Each does nothing when the element is absent or of another kind.

    void setText(std::string_view name, std::string_view text);
    /// For what players wrote (names, chat lines), which must never be taken for a text key.
    void setPlainText(std::string_view name, std::string_view text);
    void setLabel(std::string_view name, std::string_view text);
    void setTextColor(std::string_view name, std::uint32_t color);
    void setAnimation(std::string_view name, std::string_view animation);
    void setEnabled(std::string_view name, bool enabled);
    void setCheck(std::string_view name, bool checked);
    void setTooltip(std::string_view name, std::string_view text);
    void setImage(std::string_view name, std::string_view image);
    void setColor(std::string_view name, std::uint32_t color);
    /// True when the element's visibility changed.
    bool setVisible(std::string_view name, bool visible);
    void setAlpha(std::string_view name, double alpha);
    /// A name alone would silently convert to `true`.
    void setVisible(const char*) = delete;
    void setEnabled(const char*) = delete;

    // Marks and frame

    void invalidate();
    void invalidateChildren();
    void invalidateBounds() { mBoundsDirty = true; }
    void invalidateVertexData() { mVertexDirty = true; }
    /// Once a frame, for shown and hidden nodes alike. Overrides call the base.
    virtual void update();
    virtual void updateVertices() {}
    virtual void draw();

    // Drawing resources

    /// As of a render node: asks for all that shows, and returns whether it is there.
    virtual bool loadAhead();
    BaseTexture* texture() const { return mTexture.get(); }
    void setTexture(Ref<BaseTexture> texture);
    XUIRenderer* renderer() const { return mRenderer.get(); }
    void setRenderer(Ref<XUIRenderer> renderer);
    XDisplayObject* requestRenderDisplayObject(BaseTexture* texture);
    void releaseRenderer();
    const std::string& rendererClass() const { return mRendererClass; }
    void setRendererClass(std::string_view name);

    // Pointer

    bool clickable() const { return mClickable; }
    void setClickable(bool clickable) { mClickable = clickable; }
    bool clickableChildren() const { return mClickableChildren; }
    void setClickableChildren(bool clickable) { mClickableChildren = clickable; }
    bool drag() const { return mDrag; }
    void setDrag(bool drag) { mDrag = drag; }
    bool drop() const { return mDrop; }
    void setDrop(bool drop) { mDrop = drop; }
    bool slide() const { return mSlide; }
    void setSlide(bool slide) { mSlide = slide; }
    /// Whether what the node holds stands in the 3D scene, as the markers of the map do. The scene gets the drags that
    /// begin there, and the wheel, unless something in the node has a use for them.
    bool inScene() const { return mInScene; }
    void setInScene(bool inScene) { mInScene = inScene; }
    virtual bool takesDrags() const { return mDrag || mSlide; }
    bool highlight() const { return mHighlight; }
    void setHighlight(bool highlight) { mHighlight = highlight; }
    bool isPointerOver() const { return mOverElement; }
    /// The last hit, measured from the box's top-left corner.
    double mouseX() const { return mMouse.x; }
    double mouseY() const { return mMouse.y; }
    void setMouse(Point inBox) { mMouse = inBox; }
    virtual bool testHit(double x, double y);
    /// Receives the actions aimed at this node, and those that bubble up from below it.
    virtual void onTouchAction(const XUITouchAction& action, bool notifyParent = true);
    /// What a tap does: a button clicks, a text input opens.
    virtual void onAction() {}

    // Animations

    const std::string& animation() const { return mAnimation; }
    /// Adds a named animation ("wobble", "glow", ...); the empty name removes all animations.
    void setAnimation(std::string_view name);
    void addAnimation(Ref<XAnimation> animation);
    /// Adds an animation that is removed and disposed when it ends. `onEnd` runs inside the draw pass.
    void playOnce(Ref<XAnimation> animation, Method<> onEnd = {});
    void removeAnimation(XAnimation* animation);
    void clearAnimations();
    const SafeList<Ref<XAnimation>>& animations() const { return mAnimations; }
    template <class T>
    bool hasAnimation() const {
        return anyAnimation([](const XAnimation* animation) { return dynamic_cast<const T*>(animation) != nullptr; });
    }
    void startHighlight();
    /// Lowers the highlight.
    void stop();
    /// The short pulse of a pressed button.
    void blubb();

    void recycle() override;

protected:
    void setUp() override;
    void onDispose() override;
    void onPoolRecreate() override;

    /// Runs in the update pass while the node has any mark.
    virtual void calc() {}
    virtual Ref<XUIRenderer> makeRenderer(BaseTexture* texture);
    virtual void onAddedToParent();
    virtual void onRemoveFromParent();
    void onRemoveFromStage();
    /// The step of `draw` that sets `globalTransform`.
    void recordGlobalTransform(const M3D& parentTransform);
    /// The pointer left the node.
    void onOut();

    // What the update pass reads comes first, to share a cache line.
    bool mDirty = true;
    bool mBoundsDirty = true;
    bool mVertexDirty = true;
    bool mVisible = true;
    SafeList<Ref<XDisplayObject>> mChildren;
    Ref<BaseTexture> mTexture;
    Ref<XUIRenderer> mRenderer;
    SafeList<Ref<XAnimation>> mAnimations;

    Rectangle mBounds;
    Point mLocalOffset; ///< from the parent's pivot to this node's
    M3D mGlobalTransformMatrix;
    std::unique_ptr<M3D> mRotationMatrix;
    std::unique_ptr<M3D> mColorMatrix;
    std::shared_ptr<const M3D> mTransformMatrix;
    std::string mRendererClass;

private:
    void replaceSiblings();
    void applyTemplateNamed(std::string_view name);
    void applyAttribs(const AttribList& attribs);
    void readChildTags(const std::vector<LayoutRef>& tags);
    void readStateTag(const LayoutTag& tag);
    void enterState(std::string_view name, bool forced);
    void mixStates(const XState& first, const XState& second, double t);
    void moveBy(Point delta);
    void setShapeInput(double& field, double value);
    void setBoundsInput(double& field, double value);
    Point sizeWithin(const Rectangle& parentBox) const;
    void attachRenderer();
    void applyMarks();

    bool pushColor(RenderManager& manager);
    double animatedAlpha();
    bool pushClip(RenderManager& manager);
    void onTextureReady();

    void handleOwnAction(const XUITouchAction& action);
    void startDrag();
    void onDragEnd();
    void endDrag();
    void startSlide(const XUITouchAction& action);
    void onSlideMove(const InputEvent& event);
    void onSlideEnd();

    bool anyAnimation(bool (*matches)(const XAnimation*)) const;
    XHighlightAnimation& highlightAnimation();

    XDisplayObject* mParent = nullptr; ///< cleared whenever the parent lets go of the node
    Weak<XLibrary> mContext;
    LayoutRef mTag; ///< held from construction to set-up
    std::string mName;
    std::string mState{XState::DEFAULT};
    std::vector<XState> mStates;
    std::string mTooltipText;
    std::string mAnimation;
    Ref<XHighlightAnimation> mHighlightAnimation;
    Value mData;
    Weak<BaseObject> mSubject;

    double mX = 0;
    double mY = 0;
    double mWidth = UNSET;
    double mHeight = UNSET;
    double mRelativeWidth = UNSET;
    double mRelativeHeight = UNSET;
    double mAspectRatio = UNSET;
    double mMargin = 0;
    double mMarginLeft = 0;
    double mMarginRight = 0;
    double mMarginTop = 0;
    double mMarginBottom = 0;
    double mPivotX = 0;
    double mPivotY = 0;
    double mRelativePivotX = 0.5;
    double mRelativePivotY = 0.5;
    double mScaleX = 1;
    double mScaleY = 1;
    double mRotation = 0;
    double mAlpha = 1;
    Point mMouse;
    std::unique_ptr<Rectangle> mClipRect; ///< only when it is not the box

    std::uint32_t mColor = 0xFFFFFFFF;
    std::uint32_t mColorRed = 0xFF0000;
    std::uint32_t mColorGreen = 0x00FF00;
    std::uint32_t mColorBlue = 0x0000FF;
    std::uint32_t mColorOffset = 0;

    XAlign mHAlign = XAlign::None;
    XAlign mVAlign = XAlign::None;
    bool mFillscreen = false;
    bool mClip = false;
    bool mShadow = false;
    bool mEnabled = true;
    bool mClickable = true;
    bool mClickableChildren = true;
    bool mDrag = false;
    bool mDrop = false;
    bool mSlide = false;
    bool mInScene = false;
    bool mHighlight = false;
    bool mOverElement = false;
    bool mApplyingState = false;
    bool mDrawn = false;
    std::unique_ptr<LoadWait> mTurnWait; ///< of a page that is to replace its siblings
};

} // namespace quellan
