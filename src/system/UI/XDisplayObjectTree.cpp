// Attaching and detaching nodes, and finding them by name.
#include <memory>
#include <stdexcept>

#include "system/UI/XDisplayObject.h"
#include "system/UI/XLibraryManager.h"

namespace quellan {

XDisplayObject* XDisplayObject::getChildAt(int index) const {
    if (index < 0 || index >= numChildren()) {
        throw std::out_of_range("Element " + mName + " has no child " + std::to_string(index));
    }
    return mChildren[index];
}

void XDisplayObject::addChildAt(XDisplayObject* child, int index) {
    if (!child || !child->valid()) {
        return;
    }
    if (child == this || child->isDeepChild(this)) {
        throw std::invalid_argument("Element " + child->mName + " cannot be put inside itself");
    }
    // An answer may arrive for a screen that is gone; what it builds must not outlive the screen.
    if (!valid()) {
        child->dispose();
        return;
    }
    Ref<XDisplayObject> held(child);
    child->removeFromParent();
    child->mParent = this;
    mChildren.insert(index, std::move(held));
    child->onAddedToParent();
}

XDisplayObject* XDisplayObject::addElement(const LayoutTag& tag) {
    return addChild(context().createElementFromXML(tag));
}

Ref<XDisplayObject> XDisplayObject::removeChildAt(int index) {
    Ref<XDisplayObject> child(getChildAt(index));
    mChildren.removeAt(index);
    child->onRemoveFromParent();
    return child;
}

Ref<XDisplayObject> XDisplayObject::removeChild(XDisplayObject* child) {
    const int index = getChildIndex(child);
    return index < 0 ? nullptr : removeChildAt(index);
}

void XDisplayObject::removeFromParent() {
    if (mParent) {
        mParent->removeChild(this);
    }
}

void XDisplayObject::removeChildren(bool disposeThem) {
    while (!mChildren.empty()) {
        const Ref<XDisplayObject> child = removeChildAt(numChildren() - 1);
        if (disposeThem) {
            child->dispose();
        }
    }
}

void XDisplayObject::turnTo(const Ref<XDisplayObject>& page) {
    mChildren.forEach([](XDisplayObject& former) { former.mTurnWait.reset(); });
    addChild(page);
    page->setVisible(numChildren() == 1);
    page->mTurnWait = std::make_unique<LoadWait>();
}

void XDisplayObject::replaceSiblings() {
    mTurnWait.reset();
    while (mParent->getChildAt(0) != this) {
        mParent->removeChildAt(0);
    }
    setVisible(true);
}

void XDisplayObject::onAddedToParent() {
    invalidate();
}

void XDisplayObject::onRemoveFromParent() {
    mParent = nullptr;
    onRemoveFromStage();
}

void XDisplayObject::onRemoveFromStage() {
    if (mOverElement) {
        onOut();
    }
    mChildren.forEach([](XDisplayObject& child) { child.onRemoveFromStage(); });
}

bool XDisplayObject::isDeepChild(const XDisplayObject* element) const {
    while (element && element->mParent != this) {
        element = element->mParent;
    }
    return element != nullptr;
}

XControlListener* XDisplayObject::controlListener() const {
    return ancestor<XControlListener>();
}

XDisplayObject* XDisplayObject::getChildByName(std::string_view name) const {
    for (const auto& child : mChildren) {
        if (child->mName == name && !name.empty()) {
            return child.get();
        }
    }
    return nullptr;
}

XDisplayObject* XDisplayObject::find(std::string_view name) const {
    if (XDisplayObject* child = getChildByName(name)) {
        return child;
    }
    for (const auto& child : mChildren) {
        if (XDisplayObject* found = child->find(name)) {
            return found;
        }
    }
    return nullptr;
}

XDisplayObject* XDisplayObject::findVisible(std::string_view name) const {
    if (XDisplayObject* child = getChildByName(name); child || !mVisible) {
        return child;
    }
    for (const auto& child : mChildren) {
        XDisplayObject* found = child->mVisible ? child->findVisible(name) : nullptr;
        if (found && found->mVisible) {
            return found;
        }
    }
    return nullptr;
}

XDisplayObject* XDisplayObject::findUp(std::string_view name) const {
    XDisplayObject* node = mParent;
    while (node && node->mName != name) {
        node = node->mParent;
    }
    return node;
}

XDisplayObject& XDisplayObject::findSafe(std::string_view name) const {
    XDisplayObject* found = find(name);
    return found ? *found : XLibraryManager::instance().placeholder();
}

void XDisplayObject::setAnimation(std::string_view name, std::string_view animation) {
    if (XDisplayObject* element = find(name)) {
        element->setAnimation(animation);
    }
}

void XDisplayObject::setEnabled(std::string_view name, bool enabled) {
    if (XDisplayObject* element = find(name)) {
        element->setEnabled(enabled);
    }
}

void XDisplayObject::setTooltip(std::string_view name, std::string_view text) {
    if (XDisplayObject* element = find(name)) {
        element->setTooltip(text);
    }
}

void XDisplayObject::setColor(std::string_view name, std::uint32_t color) {
    if (XDisplayObject* element = find(name)) {
        element->setColor(color);
    }
}

void XDisplayObject::setAlpha(std::string_view name, double alpha) {
    if (XDisplayObject* element = find(name)) {
        element->setAlpha(alpha);
    }
}

bool XDisplayObject::setVisible(std::string_view name, bool visible) {
    XDisplayObject* element = find(name);
    if (!element || element->mVisible == visible) {
        return false;
    }
    element->setVisible(visible);
    return true;
}

} // namespace quellan
