#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "system/UI/XContainer.h"

namespace quellan {

/// A clipped, scrolling stack of rows along one axis. It is moved by dragging, the wheel or its scroll bar, glides
/// after a flick, selects the row that is tapped, and hides the rows outside its view. It owns the rows that it holds.
///
/// Scrolling and pointer handling are in XListScrolling.cpp.
class XList : public XDisplayObject {
public:
    // The subject of each is the row.
    static constexpr EventType CONTAINER_SELECTED = "containerSelected";
    static constexpr EventType CONTAINER_UNSELECTED = "containerUnselected";
    static constexpr EventType CONTAINER_ADDED = "XList::containerAdded";
    static constexpr EventType CONTAINER_REMOVED = "XList::containerRemoved";

    using XDisplayObject::XDisplayObject;

    // Rows

    int length() const { return static_cast<int>(mVecContainer.size()); }
    int getNumEntries() const { return length(); }
    /// In display order. To add or remove rows on the way, walk `rows<T>()` instead.
    const std::vector<Ref<XContainer>>& getContainerList() const { return mVecContainer; }
    /// A snapshot of the rows of one class, in display order.
    template <class Row>
    std::vector<Row*> rows() const {
        std::vector<Row*> found;
        for (const Ref<XContainer>& row : mVecContainer) {
            if (Row* typed = dynamic_cast<Row*>(row.get())) {
                found.push_back(typed);
            }
        }
        return found;
    }
    /// Throws `std::out_of_range`.
    XContainer* getContainerAt(int index) const { return mVecContainer.at(index).get(); }
    /// The first row that carries this data or this subject, or null.
    XContainer* getContainer(const Value& data) const;
    XContainer* getContainer(const BaseObject* subject) const;
    template <class Row>
    Row* addContainer(const Ref<Row>& row) {
        addContainer(row.get());
        return row.get();
    }
    XContainer* addContainer(XContainer* row);
    /// Lays the list out once for all of them.
    void addContainers(std::span<const Ref<XContainer>> rows);
    /// The row is the caller's from here on.
    Ref<XContainer> removeContainer(XContainer* row);
    void clearList(bool disposeRows = false);
    /// Returns every row to its pool.
    void recycleContainer();
    /// By the rows' sort texts for the tag; equal rows keep their order.
    void sort(std::string_view tag = {}, bool ascending = true);
    /// Lays the rows out now.
    void rearrange();
    /// Lays the rows out at the next update; for a row whose size changed.
    void invalidateContainer() { mContainerInvalid = true; }

    // Selection

    XContainer* selection() const { return mSelection.get(); }
    /// Announces the row even when it is selected already. Null only unselects.
    void selectContainer(XContainer* row);
    void selectIndex(int index);
    /// Drops the row from the selection without a word.
    void forgetSelection(const XContainer& row);

    // Scrolling

    /// 0 at the start, and negative from there on.
    double offset() const;
    /// Without `crop`, a list that is shorter than its view can be pushed to the view's end.
    void setSlide(double x, double y, bool crop = true);
    using XDisplayObject::setSlide;
    /// A user's slide also sets the speed at which the list glides on.
    void smoothSlide(double dx, double dy, bool userSlide = false, bool crop = true);
    void scrollUp();
    /// To the end, where the list stays, however its view changes, until it is scrolled again.
    void scrollDown();
    /// Puts the row at the start of the view, as far as the list can move.
    void centerOn(const XContainer* row);
    bool scrollable() const;
    /// At the end, which a list that is shorter than its view always is.
    bool down() const { return mVecContainer.empty() || offset() <= mViewSize - mDataSize; }
    int totalSize() const { return mDataSize; }
    int viewSize() const { return mViewSize; }
    void updateBar();
    void updateBarAlign();

    // Attributes

    bool vertical() const { return mListAlign == XAlign::Vertical; }
    bool horizontal() const { return !vertical(); }
    XAlign listAlign() const { return mListAlign; }
    void setListAlign(XAlign align);
    double gap() const { return mGap; }
    void setGap(double gap);
    /// The template of what is shown until the list is first filled or emptied.
    const std::string& preloader() const { return mPreloaderName; }
    void setPreloader(std::string_view name) { mPreloaderName = name; }

    void applyValue(Attrib key, const Value& value) override;
    Value getAttribValue(Attrib key) const override;
    void update() override;
    void onTouchAction(const XUITouchAction& action, bool notifyParent = true) override;
    bool testHit(double x, double y) override;
    bool takesDrags() const override { return scrollable(); }

protected:
    void setUp() override;
    void onDispose() override;

private:
    enum class Grip { None, Rows, Bar };

    // Sizes and positions along the list's axis.
    double along(Point point) const { return vertical() ? point.y : point.x; }
    double extentOf(XDisplayObject& element) const;
    double positionOf(const XDisplayObject& element) const;
    void place(XDisplayObject& element, double position) const;
    void setHolderExtent(double extent);
    double visibleShare() const;

    void buildParts();
    bool append(XContainer* row);
    std::vector<Ref<XContainer>> removeAll();
    void rewind();
    void cull();
    void glide();
    void grab(const XUITouchAction& action);
    void onGripMove(const InputEvent& event);
    void onGripEnd();
    void selectRowAround(XDisplayObject* element);

    Ref<XDisplayObject> mContainer; ///< the clip area
    Ref<XDisplayObject> mMarker;    ///< holds the rows; its position is the scroll offset
    Ref<XDisplayObject> mLoader;
    Ref<XDisplayObject> mBarBG;
    Ref<XDisplayObject> mBar;
    std::vector<Ref<XContainer>> mVecContainer;
    Weak<XContainer> mSelection;

    XAlign mListAlign = XAlign::Vertical;
    XAlign mBarAlign = XAlign::None;
    double mGap = 0;
    std::string mPreloaderName;
    int mDataSize = 1;
    int mViewSize = 1;
    bool mContainerInvalid = false;

    Grip mGrip = Grip::None;
    double mGripPosition = 0;
    double mGlideSpeed = 0; ///< canvas units per frame
    bool mStaysDown = false;
};

} // namespace quellan
