#include "standin/game/Configuration.h"

#include <utility>

namespace quellan::standin::configuration {
namespace {

/// The settings, with those spans shortened that the client counts down by itself.
Value settingsOnClock(const Realm& realm) {
    Value settings = realm.tables.settings();
    for (const auto& [section, key] : {std::pair("misc", "eraLengthDays"),
                                       {"misc", "endgameLengthDays"},
                                       {"misc", "tritiumBuildingFinishThreshold"},
                                       {"factory", "investBlockTime"}}) {
        settings.edit(section).set(key, realm.onClock(realm.tables.setting(section, key)));
    }
    return settings;
}

void quicken(const Realm& realm, Value& speed) {
    speed = realm.rateOnClock(speed.toNumber(0));
}

/// Of a transporter type or a plugin.
void quickenUpgrades(const Realm& realm, Value& record) {
    if (!record.has("upgrades")) {
        return;
    }
    for (Value& upgrade : record.edit("upgrades").editItems()) {
        if (Trait{upgrade["attribute"].toInt()} == Trait::SPEED) {
            quicken(realm, upgrade.edit("mod").edit("add"));
        }
    }
}

void quickenType(const Realm& realm, Value& type) {
    for (Value& attribute : type.edit("attributes").editItems()) {
        if (Trait{attribute["id"].toInt()} == Trait::SPEED) {
            quicken(realm, attribute.edit("value"));
        }
    }
    quickenUpgrades(realm, type);
}

/// The tables, with the speeds from which the client estimates a round. The km/h that it shows stay the same.
Value tablesOnClock(const Realm& realm) {
    Value tables = realm.tables.all();
    for (Value& type : tables.edit("transporters").editItems()) {
        quickenType(realm, type);
    }
    for (Value& group : tables.edit("items").editItems()) {
        for (Value& entry : group.edit("items").editItems()) {
            quickenUpgrades(realm, entry.edit("item"));
        }
    }
    Value& shownPerSpeed = tables.edit("config").edit("speedFactor");
    shownPerSpeed = shownPerSpeed.toNumber() / realm.options.speed;
    return tables;
}

Value everything(Realm& realm, Player&, const Params&) {
    return tablesOnClock(realm).set("settings", settingsOnClock(realm));
}

} // namespace

void addRoutes(Routes& routes) {
    routes.add("config/data", everything);
}

} // namespace quellan::standin::configuration
