// The animations that a node holds.
#include <algorithm>

#include "system/UI/XDisplayObject.h"
#include "system/UI/animation/XBlubbAnimation.h"
#include "system/UI/animation/XGlowAnimation.h"
#include "system/UI/animation/XHighlightAnimation.h"
#include "system/UI/animation/XNotifyAnimation.h"
#include "system/UI/animation/XRotationAnimation.h"
#include "system/UI/animation/XWobbleAnimation.h"
#include "system/UI/animation/XZoomAnimation.h"

namespace quellan {
namespace {

// Pairs a layout name with a function that builds the animation. Each match calls the function
// anew, so nodes with the same name don't share one animation object.
struct NamedAnimation {
    std::string_view name;
    Ref<XAnimation> (*create)();
};

// Names must stay unique: setAnimation() walks the whole table without stopping at a match, so two
// rows with one name would both be added. The lambdas capture nothing, which lets them convert to
// plain function pointers.
constexpr NamedAnimation NAMED_ANIMATIONS[] = {
    {"rotate", []() -> Ref<XAnimation> { return make<XRotationAnimation>(0.01); }},
    {"rotateFast", []() -> Ref<XAnimation> { return make<XRotationAnimation>(0.1); }},
    {"rotateLeft", []() -> Ref<XAnimation> { return make<XRotationAnimation>(-0.01); }},
    {"wobble", []() -> Ref<XAnimation> { return make<XWobbleAnimation>(); }},
    {"slowWobble", []() -> Ref<XAnimation> { return make<XWobbleAnimation>(0.5); }},
    {"hover", []() -> Ref<XAnimation> { return make<XHoverAnimation>(); }},
    {"slowHover", []() -> Ref<XAnimation> { return make<XHoverAnimation>(0.9, 0, 0, 10); }},
    {"glow", []() -> Ref<XAnimation> { return make<XGlowAnimation>(); }},
    {"notify", []() -> Ref<XAnimation> { return make<XNotifyAnimation>(); }},
    {"zoom", []() -> Ref<XAnimation> { return make<XZoomAnimation>(0.5, 3); }},
};

} // namespace

void XDisplayObject::setAnimation(std::string_view name) {
    // Setting the current name again must not stack a second copy, for example when a state
    // repeats the node's own value.
    if (name == mAnimation) {
        return;
    }
    // The name is kept even if no row matches it. An unknown name adds nothing, but
    // getAttribValue() still reports it.
    mAnimation = name;
    if (name.empty()) {
        clearAnimations();
    }
    for (const NamedAnimation& named : NAMED_ANIMATIONS) {
        if (named.name == name) {
            addAnimation(named.create());
        }
    }
}

void XDisplayObject::addAnimation(Ref<XAnimation> animation) {
    mAnimations.add(std::move(animation));
}

void XDisplayObject::removeAnimation(XAnimation* animation) {
    mAnimations.remove(animation);
}

void XDisplayObject::clearAnimations() {
    mAnimations.clear();
    mHighlightAnimation = nullptr; // Out of the list it would never be seen again.
}

bool XDisplayObject::anyAnimation(bool (*matches)(const XAnimation*)) const {
    return std::ranges::any_of(mAnimations, matches);
}

// Created on first use and then held twice, in the list that is drawn and in the member that finds
// it again. Both have to be dropped together, as clearAnimations() does.
XHighlightAnimation& XDisplayObject::highlightAnimation() {
    if (!mHighlightAnimation) {
        mHighlightAnimation = make<XHighlightAnimation>(this);
        addAnimation(mHighlightAnimation);
    }
    return *mHighlightAnimation;
}

void XDisplayObject::startHighlight() {
    highlightAnimation().setTarget(1);
}

void XDisplayObject::stop() {
    highlightAnimation().setTarget(0);
}

// While one is still in the list, further calls do nothing, so quick repeats don't pile up.
void XDisplayObject::blubb() {
    if (!hasAnimation<XBlubbAnimation>()) {
        playOnce(make<XBlubbAnimation>());
    }
}

// Adds the animation until its end event, which takes it out of the list and then calls onEnd. The
// callback therefore runs when the animation is no longer in the list.
void XDisplayObject::playOnce(Ref<XAnimation> animation, Method<> onEnd) {
    const auto finish = [this, then = Callback<>(this, std::move(onEnd))](XEvent& event) {
        removeAnimation(event.targetAs<XAnimation>());
        then();
    };
    // Must come before the next line, which moves the reference away and leaves nothing to listen
    // to.
    registerXEventListener(animation, XAnimation::END_EVENT, finish);
    addAnimation(std::move(animation));
}

} // namespace quellan
