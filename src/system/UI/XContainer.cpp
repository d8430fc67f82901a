/*
 * Ties a row to its list through two weak references: one is cleared on removal, the other stays,
 * so recycling or disposal can still drop the row from selections. Layout and scroll requests do
 * nothing outside a list. Padded digits make text order follow number order.
 */
#include "system/UI/XContainer.h"

#include <fmt/core.h>

#include <cstdint>
#include <limits>

#include "system/UI/XList.h"

namespace quellan {
namespace {

/// A tap selects a row in its own list and in every list around that one.
void forgetEverywhere(XList* ownList, const XContainer& row) {
    for (XList* list = ownList; list; list = list->ancestor<XList>()) {
        list->forgetSelection(row);
    }
}

} // namespace

XList* XContainer::parentList() const {
    return mParentList.get();
}

void XContainer::invalidateRow() {
    if (mParentList) {
        mParentList->invalidateContainer();
    }
}

void XContainer::onAddedToList(XList& list) {
    // Coming back to the same list keeps the row's selection there; only a different list makes
    // the former ones forget it.
    if (!mLastList.refersTo(&list)) {
        forgetEverywhere(mLastList, *this);
    }
    mParentList = &list;
    mLastList = &list;
}

void XContainer::onRemovedFromList() {
    mParentList = nullptr;
}

void XContainer::center() {
    if (mParentList) {
        mParentList->centerOn(this);
    }
}

void XContainer::select() {
    setState(XState::SELECTED);
}

void XContainer::unselect() {
    setState(XState::DEFAULT);
}

void XContainer::recycle() {
    forgetEverywhere(mLastList, *this);
    leaveList();
    // The row's next use starts afresh: neither selected nor culled.
    if (state() == XState::SELECTED) {
        setState(XState::DEFAULT);
    }
    setVisible(true);
    XControlListener::recycle();
}

void XContainer::onDispose() {
    forgetEverywhere(mLastList, *this);
    XControlListener::onDispose();
    leaveList();
}

void XContainer::leaveList() {
    if (mParentList) {
        mParentList->removeContainer(this);
    }
}

std::string sortKey(int number) {
    return fmt::format("{:010}", number);
}

std::string descendingSortKey(int number) {
    // Subtracted in 64 bits, since a negative number would overflow int. 5 gives 2147483642 and 7
    // gives 2147483640, so 7 sorts first.
    return fmt::format("{:010}", std::int64_t{std::numeric_limits<int>::max()} - number);
}

} // namespace quellan
