/*
 * Completes a hit with the client, screen and application parameters before the base class gets
 * it.
 */
#include "system/dwh/RESTGA.h"

#include <fmt/core.h>

#include <utility>

#include "system/app/AppInfo.h"
#include "system/app/Stage.h"
#include "system/browsergame/LocalRecord.h"
#include "system/config/Deployment.h"
#include "system/utils/Globals.h"

namespace quellan {
namespace {

Value withCommonParameters(Value hit) {
    const Value clientKey = LocalRecord::instance().get(LocalRecord::KEY);
    hit.set("v", "1");
    hit.set("cid", clientKey);
    // Both ids carry the same local key, so a hit names the same client either way.
    hit.set("uid", clientKey);
    hit.set("tid", Globals::instance().getValue("GoogleAnalyticsTrackingID"));
    hit.set("ds", "app");
    hit.set("sr", fmt::format("{}x{}", Stage::instance().width(), Stage::instance().height()));
    hit.set("aid", deployment().applicationId);
    hit.set("av", APP_VERSION);
    hit.set("an", APP_NAME);
    return hit;
}

} // namespace

// The parameters go in as URL parameters and the data stays unset, so the hit travels in the query
// and the body is empty.
RESTGA::RESTGA(Value hit) : RESTPost(deployment().webAnalyticsUrl, withCommonParameters(std::move(hit))) {}

} // namespace quellan
