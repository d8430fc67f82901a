/*
 * Fills a pooled guild row from a ranking entry. The name is not taken from the entry but arrives
 * through the row's logo, at once or later; setGuildData() then marks it as new, and the next
 * update() shortens it to the room the points leave.
 */
#include "screens/guild/container/GuildContainer.h"

#include <utility>

#include "game/guild/GuildManager.h"
#include "game/world/entities/Colony.h"
#include "screens/Root.h"
#include "screens/TextFitting.h"
#include "screens/guild/GuildInfo.h"
#include "screens/guild/GuildLogo.h"
#include "system/UI/XText.h"
#include "system/locale/Loca.h"

namespace quellan {

void GuildContainer::setContainerData(const Value& entry) {
    // Falls back to "guildId" when "id" reads as 0.
    mGuildId = entry[entry["id"].toInt() != 0 ? "id" : "guildId"].toInt();
    findSafe("uiImgLeft").applyTemplate(mGuildId == GuildManager::instance().guildId() ? "tColorGold" : "tColorWhite");
    onClick("uiBtGuild", [id = mGuildId] { Root::addScreen(make<GuildInfo>(id)); });
    // The placeholder and the listener come before setGuildId(), which may deliver a cached name
    // within the call: set later, the placeholder would overwrite it, and the event would be
    // missed.
    setText("uiTxtName", "SID_NA");
    auto* logo = find<GuildLogo>("uiGuildLogo");
    registerXEventListener(logo, GuildLogo::DATA_EVENT, &GuildContainer::setGuildData);
    logo->setGuildId(mGuildId);
    setPlainText("uiTxtRank", entry["rank"].toText());
    setText("uiTxtAmount", Loca::number(entry["points"].toNumber(0)));
    setText("uiTxtLevel", translate("SID_LEVEL_SHORT", {entry["level"].toInt()}));

    const Value& members = entry["members"];
    setText("uiTxtMembers",
            members.isSet() ? translate("SID_MEMBERS") + " " + GuildManager::occupancyText(members.size()) : "");
    const Colony* home = Colony::find(entry["homeColony"].toInt());
    setText("uiTxtLocation", home ? home->name() : "");
}

void GuildContainer::setGuildData(XEvent& event) {
    setPlainText("uiTxtName", event.subjectAs<GuildLogo>()->guildName());
    mNameIsNew = true;
}

void GuildContainer::update() {
    PooledRow::update();
    // A cached name arrives before the row is in its list, and so before it has a width.
    if (std::exchange(mNameIsNew, false)) {
        fitName();
    }
}

void GuildContainer::fitName() {
    constexpr double GAP = 16;
    XText& name = *findText("uiTxtName");
    XText& amount = *findText("uiTxtAmount");
    amount.updateVertices();
    // The amount's margin of 10 and width of 60, plus the gap, would give the name a right margin
    // of 86.
    name.setMarginRight(amount.marginRight() + amount.getTextWidth() + GAP);
    shortenToFit(&name);
}

} // namespace quellan
