#include "system/UI/XContainer.h"

#include <fmt/core.h>

#include <cstdint>
#include <limits>

#include "system/UI/XList.h"

namespace quellan {

XList* XContainer::parentList() const {
    return mParentList.get();
}

void XContainer::onAddedToList(XList& list) {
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
    leaveList();
    if (mLastList) {
        mLastList->forgetSelection(*this);
    }
    // The row's next use starts afresh: neither selected nor culled.
    if (state() == XState::SELECTED) {
        setState(XState::DEFAULT);
    }
    setVisible(true);
    XControlListener::recycle();
}

void XContainer::onDispose() {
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
    return fmt::format("{:010}", std::int64_t{std::numeric_limits<int>::max()} - number);
}

} // namespace quellan
