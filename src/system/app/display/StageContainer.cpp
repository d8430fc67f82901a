/*
 * Keeps a tree of stage objects in which a container holds references to its children and each
 * child points back at its parent. Adding and removing keep the two sides in step. Positions are
 * relative to the parent, so painting moves the canvas for each child.
 */
#include "system/app/display/StageContainer.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "platform/paint/Canvas.h"

namespace quellan {
namespace {

// An empty rectangle is left out, or its corner would stretch the result: an empty one at 0, 0 and
// a 10 by 10 one at 50, 50 give the latter alone.
Rectangle unite(const Rectangle& a, const Rectangle& b) {
    if (a.isEmpty() || b.isEmpty()) {
        return a.isEmpty() ? b : a;
    }
    const double left = std::min(a.x, b.x);
    const double top = std::min(a.y, b.y);
    return {left, top, std::max(a.right(), b.right()) - left, std::max(a.bottom(), b.bottom()) - top};
}

} // namespace

StageContainer::~StageContainer() {
    // A child may be referenced elsewhere and outlive the container.
    for (const auto& child : mChildren) {
        child->mParent = nullptr;
    }
}

void StageContainer::addChild(Ref<StageObject> child) {
    addChildAt(std::move(child), mChildren.size());
}

void StageContainer::addChildAt(Ref<StageObject> child, std::size_t index) {
    child->removeFromParent();
    child->mParent = this;
    // The limit is taken after the removal above, which may have shortened this very list: moving
    // one of three children to index 3 finds two left and inserts at 2.
    mChildren.insert(mChildren.begin() + std::min(index, mChildren.size()), std::move(child));
    invalidate();
}

void StageContainer::removeChild(StageObject& child) {
    if (child.mParent == this) {
        // Done before the erasure, which may drop the last reference to the child.
        child.mParent = nullptr;
        std::erase_if(mChildren, [&](const auto& other) { return other.get() == &child; });
        invalidate();
    }
}

void StageContainer::removeChildren() {
    while (!mChildren.empty()) {
        removeChild(*mChildren.front());
    }
}

std::size_t StageContainer::countChildren() const {
    std::size_t count = mChildren.size();
    for (const auto& child : mChildren) {
        if (const auto* container = dynamic_cast<const StageContainer*>(child.get())) {
            count += container->countChildren();
        }
    }
    return count;
}

Rectangle StageContainer::paintedArea() const {
    Rectangle area{0, 0, width(), height()};
    for (const auto& child : mChildren) {
        if (child->visible()) {
            area = unite(area, child->paintedArea());
        }
    }
    return {area.x + position().x, area.y + position().y, area.width, area.height};
}

void StageContainer::paint(const platform::Canvas& canvas) {
    for (const auto& child : mChildren) {
        if (child->visible()) {
            child->paint(canvas.moved(child->position()));
        }
    }
}

void StageContainer::onDispose() {
    // Loops over a copy, so a child that leaves the container while being disposed cannot upset
    // the iteration.
    for (const auto& child : std::vector(mChildren)) {
        child->dispose();
    }
    StageObject::onDispose();
}

} // namespace quellan
