/*
 * Keeps a list of rows in step with the element tree: a vector gives the display order, while the
 * marker has the same rows as children and moves them all at once when the list scrolls. Adding
 * and removing rows changes both, sorting only the vector, and all of them end in `rearrange`,
 * which sets positions, ranks, the total size, the bar and the visibility of the rows. A changed
 * gap or row size only raises a flag that `update` acts on. Events for added and removed rows go
 * out after the layout, so listeners find it finished.
 */
#include "system/UI/XList.h"

#include <algorithm>
#include <utility>

#include "system/UI/XImage.h"
#include "system/UI/XUIManager.h"
#include "system/UI/layout/AttribValue.h"

namespace quellan {
namespace {

Ref<XDisplayObject> makeHolder(XLibrary& context, std::string_view name) {
    auto holder = make<XDisplayObject>(&context);
    holder->setName(name);
    holder->setRelativeWidth(1);
    holder->setClickable(false);
    return holder;
}

Ref<XDisplayObject> makeBarPiece(XLibrary& context, std::string_view name, std::string_view sprite) {
    auto piece = make<XImage>(&context);
    piece->setName(name);
    piece->applyValue(Attrib::Image, sprite);
    piece->applyValue(Attrib::Nss, rectAttrib({1, 1, 22, 22}));
    return piece;
}

} // namespace

void XList::setUp() {
    // Made before the tag is read, because its attributes may already move them; they join the tree after its children.
    buildParts();
    XDisplayObject::setUp();
    addChild(mContainer);
    addChild(mBarBG);
    if (!mPreloaderName.empty()) {
        mLoader = make<XDisplayObject>(&context(), templateLayout(mPreloaderName));
        mContainer->addChild(mLoader);
    }
}

void XList::buildParts() {
    mContainer = makeHolder(context(), "uiClipList");
    mContainer->setRelativeHeight(1);
    mContainer->setClip(true);
    mMarker = makeHolder(context(), "uiListMarker");
    mMarker->setHeight(1);
    mContainer->addChild(mMarker);

    mBarBG = makeBarPiece(context(), "uiImgBarBg", "ui_progressbar_white25alpha");
    mBar = makeBarPiece(context(), "uiImgBarSlider", "ui_progressbar_lightgold");
    mBarBG->addChild(mBar);
    updateBarAlign();
}

void XList::onDispose() {
    // The pressed row may outlive the list in its pool, where it would keep all input to itself.
    if (XUIManager* root = XUIManager::existing(); root && mGrip != Grip::None) {
        root->setExclusiveElement(nullptr);
    }
    // From here on `length()` is 0, so nothing that the base class sets off while disposing finds
    // a row in the list.
    mVecContainer.clear();
    XDisplayObject::onDispose();
}

void XList::applyValue(Attrib key, const Value& value) {
    switch (key) {
        case Attrib::ListAlign:
            return setListAlign(alignByName(value.textView()));
        case Attrib::Gap:
            return setGap(attribNumber(value));
        case Attrib::Preloader:
            return setPreloader(value.toText());
        default:
            return XDisplayObject::applyValue(key, value);
    }
}

Value XList::getAttribValue(Attrib key) const {
    switch (key) {
        case Attrib::ListAlign:
            return alignName(mListAlign);
        case Attrib::Gap:
            return mGap;
        case Attrib::Preloader:
            return mPreloaderName;
        default:
            return XDisplayObject::getAttribValue(key);
    }
}

// Every value but Vertical becomes Horizontal, None included, so the list always has an axis.
void XList::setListAlign(XAlign align) {
    mListAlign = align == XAlign::Vertical ? XAlign::Vertical : XAlign::Horizontal;
    updateBarAlign();
}

void XList::setGap(double gap) {
    // The flag is only added to, so setting an equal gap does not cancel a layout that is already
    // due.
    mContainerInvalid |= std::exchange(mGap, gap) != gap;
}

XContainer* XList::getContainer(const Value& data) const {
    const auto found = std::ranges::find_if(mVecContainer, [&](const auto& row) { return row->data() == data; });
    return found == mVecContainer.end() ? nullptr : found->get();
}

XContainer* XList::getContainer(const BaseObject* subject) const {
    const auto found = std::ranges::find_if(mVecContainer, [&](const auto& row) { return row->subject() == subject; });
    return found == mVecContainer.end() ? nullptr : found->get();
}

XContainer* XList::addContainer(XContainer* row) {
    // The reference keeps the row alive until its event has been sent. The pointer is returned
    // even if `append` refuses the row.
    const Ref<XContainer> added(row);
    addContainers({&added, 1});
    return row;
}

// Events wait until all rows are in: a listener that hears of the first of three rows already
// finds the other two placed. `added` holds plain pointers, which rely on the references in the
// caller's span.
void XList::addContainers(std::span<const Ref<XContainer>> rows) {
    std::vector<XContainer*> added;
    for (const Ref<XContainer>& row : rows) {
        if (append(row.get())) {
            added.push_back(row.get());
        }
    }
    rearrange();
    for (XContainer* row : added) {
        dispatchSimpleXEvent(CONTAINER_ADDED, row);
    }
}

/// False for a row that is there already, or cannot be.
bool XList::append(XContainer* row) {
    // Even a null row ends the preloader. An empty span never gets here and leaves it showing.
    kill(mLoader);
    if (!row || !row->valid() || row->parentList() == this) {
        return false;
    }
    if (!valid()) {
        // The list can no longer own the row, so it disposes it instead of leaving it without an
        // owner.
        row->dispose();
        return false;
    }
    if (XList* former = row->parentList()) {
        // The former list lays itself out and announces the removal. The reference it returns is
        // dropped here, so the caller's own must keep the row alive.
        former->removeContainer(row);
    }
    row->onAddedToList(*this);
    // `length()` is still the old count: with three rows, the new one becomes child 3. If the
    // vector grew first, the index would be 4, past the end.
    mMarker->addChildAt(row, length());
    mVecContainer.emplace_back(row);
    return true;
}

Ref<XContainer> XList::removeContainer(XContainer* row) {
    // Erasing drops the list's reference, so this one keeps the row alive through the calls below.
    // A row that is not in the list comes back untouched and without an event.
    Ref<XContainer> held(row);
    if (std::erase(mVecContainer, held) > 0) {
        row->onRemovedFromList();
        row->removeFromParent();
        rearrange();
        dispatchSimpleXEvent(CONTAINER_REMOVED, row);
    }
    return held;
}

void XList::rewind() {
    place(*mMarker, 0);
    setHolderExtent(1);
    // Otherwise a glide from before would carry the new rows along.
    mGlideSpeed = 0;
}

/// Lays the list out once for all of its rows, which it returns last first.
std::vector<Ref<XContainer>> XList::removeAll() {
    kill(mLoader); // Whoever fills the list anew has an answer, though it may bring no row.
    rewind();
    // The member is emptied before the rows are told, so their callbacks find the list already
    // empty.
    std::vector<Ref<XContainer>> rows = std::exchange(mVecContainer, {});
    std::ranges::reverse(rows);
    for (const Ref<XContainer>& row : rows) {
        row->onRemovedFromList();
        row->removeFromParent();
    }
    rearrange();
    for (const Ref<XContainer>& row : rows) {
        dispatchSimpleXEvent(CONTAINER_REMOVED, row);
    }
    return rows;
}

void XList::clearList(bool disposeRows) {
    // Rows that are not disposed live on only if somebody else holds a reference to them.
    for (const Ref<XContainer>& row : removeAll()) {
        if (disposeRows) {
            row->dispose();
        }
    }
}

void XList::recycleContainer() {
    for (const Ref<XContainer>& row : removeAll()) {
        row->recycle();
    }
}

// The sort texts are fetched once for each row, before the sorting. They are compared as text, so
// "10" comes before "9".
void XList::sort(std::string_view tag, bool ascending) {
    std::vector<std::pair<std::string, Ref<XContainer>>> keyed;
    keyed.reserve(mVecContainer.size());
    for (const Ref<XContainer>& row : mVecContainer) {
        keyed.emplace_back(row->getSortValue(tag), row);
    }
    // Descending order swaps the operands instead of reversing the result, which would also
    // reverse rows with equal texts.
    std::ranges::stable_sort(
        keyed, [ascending](const auto& a, const auto& b) { return ascending ? a.first < b.first : b.first < a.first; });
    mVecContainer.clear();
    for (auto& [key, row] : keyed) {
        mVecContainer.push_back(std::move(row));
    }
    rearrange();
}

void XList::rearrange() {
    if (!valid()) {
        return;
    }
    // The clip area is kept as the last child. With the clip area at index 0 and the bar at 1, 0 +
    // 1 is not 2, so it is added again.
    if (getChildIndex(mContainer.get()) + 1 != numChildren()) {
        addChild(mContainer);
    }
    // Reading the boxes from the top down passes on any change of size.
    bounds();
    mViewSize = toInt(extentOf(*mContainer));
    mMarker->bounds();

    double end = 0;
    for (int rank = 0; rank < length(); ++rank) { // By index: a row may leave the list when it hears its rank.
        XContainer& row = *mVecContainer[rank];
        // The gap goes before each row but the first. Three rows of 40 with a gap of 10 start at
        // 0, 50 and 100, and `end` finishes at 140.
        end += rank > 0 ? mGap : 0;
        place(row, end);
        end += extentOf(row);
        row.setRank(rank);
    }
    setHolderExtent(end);
    mDataSize = toInt(end);
    // Needs both sizes from above. It slides, and thereby culls, only when the visible share has
    // changed, so rows that merely moved need the call after it.
    updateBar();
    cull();
}

void XList::update() {
    if (!mVecContainer.empty()) {
        const bool reshaped = mBoundsDirty;
        bounds();
        // The exchange stands first so that it always runs and clears the flag. The second test
        // catches a view that was resized without a flag.
        if (std::exchange(mContainerInvalid, false) || toInt(extentOf(*mContainer)) != mViewSize) {
            // Saved because `rearrange` can reach `setSlide` through the bar, which resets the
            // member.
            const bool staysDown = mStaysDown;
            calc();
            rearrange();
            if (staysDown) {
                scrollDown();
            }
        }
        glide();
        if (reshaped) {
            updateBar();
        }
    }
    XDisplayObject::update();
}

void XList::selectContainer(XContainer* row) {
    if (XContainer* former = mSelection.get(); former && former != row) {
        former->unselect();
        // Sent while `mSelection` still refers to the former row. A selection that a listener
        // makes here is replaced below.
        dispatchSimpleXEvent(CONTAINER_UNSELECTED, former);
    }
    mSelection = row;
    if (row) {
        row->select();
        dispatchSimpleXEvent(CONTAINER_SELECTED, row);
    }
}

void XList::selectIndex(int index) {
    // An index out of range is ignored, where `getContainerAt` would throw.
    if (index >= 0 && index < length()) {
        selectContainer(getContainerAt(index));
    }
}

void XList::forgetSelection(const XContainer& row) {
    // The selection can be a container nested deeper in the row, because a tap selects the nearest
    // container around the touched element.
    if (mSelection.refersTo(&row) || row.isDeepChild(mSelection)) {
        mSelection = nullptr;
    }
}

double XList::extentOf(XDisplayObject& element) const {
    const Rectangle& box = element.bounds();
    return along({box.width, box.height});
}

double XList::positionOf(const XDisplayObject& element) const {
    return along({element.x(), element.y()});
}

void XList::place(XDisplayObject& element, double position) const {
    vertical() ? element.setY(position) : element.setX(position);
}

void XList::setHolderExtent(double extent) {
    // `scrollable` compares this extent with that of the clip area.
    vertical() ? mMarker->setHeight(extent) : mMarker->setWidth(extent);
}

} // namespace quellan
