/*
 * Runs script in a hosting web page through the hooked page bridge. Set-up defines the page's
 * `BrowserAS` object, whose functions the title and reload methods call, so they depend on set-up
 * having run; taking the keyboard focus brings its own script.
 */
#include "system/app/BrowserUtil.h"

#include "platform/PageBridge.h"
#include "support/Hook.h"
#include "support/Value.h"

#include <fmt/core.h>

#include <string>
#include <string_view>

namespace quellan {
namespace {

constexpr std::string_view DEFAULT_ELEMENT_ID = "quellan";
constexpr std::string_view PAGE_SCRIPT =
    "window.BrowserAS = {"
    "setTitle: function(title) { document.title = title; }, "
    "refresh: function() { location.reload(); }};";

platform::PageBridge& page() {
    return Hook<platform::PageBridge>::get();
}

} // namespace

bool BrowserUtil::supported() {
    return page().available();
}

void BrowserUtil::takeKeyboardFocus() {
    const std::string id = page().elementId();
    const std::string quotedId = Value(id.empty() ? DEFAULT_ELEMENT_ID : std::string_view(id)).toJson();
    // Elements such as a div or a canvas cannot take the focus without a tab index, so this comes
    // before `focus()`.
    page().evaluate(fmt::format("document.getElementById({}).tabIndex = 0;", quotedId));
    page().evaluate(fmt::format("document.getElementById({}).focus();", quotedId));
}

void BrowserUtil::setUp() {
    BaseObject::setUp();
    page().evaluate(PAGE_SCRIPT);
}

void BrowserUtil::setBrowserTitle(std::string_view title) {
    page().call("BrowserAS.setTitle", title);
}

void BrowserUtil::refresh() {
    page().call("BrowserAS.refresh", {});
}

} // namespace quellan
