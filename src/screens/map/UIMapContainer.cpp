/*
 * Shows or hides the marker layer by a set of named conditions, and takes its alpha from the
 * terrain factor on each update.
 */
#include "screens/map/UIMapContainer.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "game/world/World.h"

namespace quellan {

void UIMapContainer::setUp() {
    VeskScreen::setUp();
    readXML(*inlineLayout(R"(<screen width="100%" height="100%" halign="center" valign="center"/>)"));
    mScreenLoaded = true;
    registerXEventListener(World::instance(), World::TERRAIN_VISIBILITY_CHANGE_EVENT,
                           [this](XEvent& event) { enableTag(TAG_ZOOM, event.data.truthy()); });
}

void UIMapContainer::enableTag(std::string_view tag, bool value) {
    mTags[std::string(tag)] = value;
    // A tag that was not set yet does not count, so the layer stays visible until some tag is
    // false.
    setVisible(std::ranges::all_of(mTags, [](const auto& entry) { return entry.second; }));
}

void UIMapContainer::update() {
    setAlpha(World::instance().terrainFactor());
    VeskScreen::update();
}

} // namespace quellan
