#include "harness/LayoutCheck.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <string_view>

#include "support/Text.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/UI/XScreen.h"
#include "system/UI/XText.h"
#include "system/UI/XUIManager.h"

namespace quellan::test {
namespace {

/// Where a box is probed along each axis, the centre first.
constexpr double PROBES[] = {0.5, 0.3, 0.7, 0.1, 0.9, 0.02, 0.98};
constexpr std::string_view UNTRANSLATED[] = {"SID_",     "_VALUE0", "_STRING0",    "_MONEY0",
                                             "_NUMBER0", "_ENUM0",  "_PERCENTAGE0"};

bool liesWithin(const Rectangle& inner, const Rectangle& outer) {
    constexpr double SLACK = 1;
    return inner.x >= outer.x - SLACK && inner.y >= outer.y - SLACK && inner.right() <= outer.right() + SLACK &&
           inner.bottom() <= outer.bottom() + SLACK;
}

bool anyUpwards(const XDisplayObject& element, bool (*matches)(const XDisplayObject&)) {
    return matches(element) || (element.parent() && anyUpwards(*element.parent(), matches));
}

/// A touch on a button inside the element is that button's alone.
bool reaches(const XDisplayObject* hit, const XDisplayObject& element) {
    while (hit && hit != &element && !dynamic_cast<const XButton*>(hit)) {
        hit = hit->parent();
    }
    return hit == &element;
}

bool isScrolledAway(XDisplayObject& element) {
    for (XList* list = element.ancestor<XList>(); list; list = list->ancestor<XList>()) {
        const Rectangle view = drawnBox(*list);
        const Rectangle box = drawnBox(element);
        const bool cut = list->vertical() ? box.y < view.y || box.bottom() > view.bottom()
                                          : box.x < view.x || box.right() > view.right();
        if (cut && list->scrollable()) {
            return true;
        }
    }
    return false;
}

std::string textProblem(XText& label) {
    const std::string& text = label.text();
    if (std::ranges::any_of(UNTRANSLATED, [&](std::string_view mark) { return contains(text, mark); })) {
        return fmt::format("shows the raw text \"{}\"", text);
    }
    if (!text.empty() && (std::isnan(label.getTextHeight()) || !label.fitsBox())) {
        return fmt::format("\"{}\" ({:.0f} high) does not fit its box of {:.0f} x {:.0f}", text, label.getTextHeight(),
                           label.bounds().width, label.bounds().height);
    }
    return {};
}

std::string buttonProblem(XButton& button) {
    if (anyUpwards(button, [](const XDisplayObject& node) { return !node.enabled(); }) || isScrolledAway(button)) {
        return {};
    }
    const Rectangle box = drawnBox(button);
    if (!liesWithin(box, XUIManager::instance().bounds())) {
        return fmt::format("is off screen at ({:.0f}, {:.0f}, {:.0f} x {:.0f})", box.x, box.y, box.width, box.height);
    }
    XScreen* screen = button.ancestor<XScreen>();
    XDisplayObject& scope = screen ? static_cast<XDisplayObject&>(*screen) : XUIManager::instance();
    if (reachablePoint(button, scope)) {
        return {};
    }
    const XDisplayObject* hit = XUIManager::findInBounds(scope, box.centre().x, box.centre().y);
    if (hit && hit->ancestor<XScreen>() != screen) {
        return {}; // A screen has opened on top of it.
    }
    return "cannot be hit; its centre hits " + (hit ? pathOf(*hit) : "nothing");
}

} // namespace

std::vector<std::string> layoutProblems(XDisplayObject& top) {
    std::vector<std::string> problems;
    forEachShown(top, [&](XDisplayObject& element) {
        if (anyUpwards(element, [](const XDisplayObject& node) { return node.alpha() <= 0; })) {
            return;
        }
        std::string problem;
        if (auto* label = dynamic_cast<XText*>(&element)) {
            problem = textProblem(*label);
        } else if (auto* button = dynamic_cast<XButton*>(&element); button && button->clickable()) {
            problem = buttonProblem(*button);
        }
        if (!problem.empty()) {
            problems.push_back(pathOf(element) + " " + problem);
        }
    });
    return problems;
}

void forEachShown(XDisplayObject& top, const std::function<void(XDisplayObject&)>& visit) {
    if (!top.visible()) {
        return;
    }
    visit(top);
    for (XDisplayObject* child : top.children()) {
        forEachShown(*child, visit);
    }
}

Rectangle drawnBox(XDisplayObject& element) {
    const Rectangle& box = element.bounds();
    const Point corners[] = {element.boxToCanvas({0, 0}), element.boxToCanvas({box.width, 0}),
                             element.boxToCanvas({0, box.height}), element.boxToCanvas({box.width, box.height})};
    const auto [left, right] = std::ranges::minmax(corners, {}, &Point::x);
    const auto [top, bottom] = std::ranges::minmax(corners, {}, &Point::y);
    return {left.x, top.y, right.x - left.x, bottom.y - top.y};
}

std::optional<Point> reachablePoint(XDisplayObject& element, XDisplayObject& scope) {
    const Rectangle& box = element.bounds();
    for (const double down : PROBES) {
        for (const double across : PROBES) {
            const Point point = element.boxToCanvas({box.width * across, box.height * down});
            if (XUIManager::instance().bounds().contains(point) &&
                reaches(XUIManager::findInBounds(scope, toInt(point.x), toInt(point.y)), element)) {
                return point;
            }
        }
    }
    return std::nullopt;
}

std::string pathOf(const XDisplayObject& element) {
    std::string path = element.name().empty() ? "(unnamed)" : element.name();
    for (const XDisplayObject* node = element.parent(); node && node->parent(); node = node->parent()) {
        if (!node->name().empty()) {
            path.insert(0, node->name() + "/");
        }
    }
    return path;
}

} // namespace quellan::test
