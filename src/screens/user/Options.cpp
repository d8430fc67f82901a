/*
 * Builds the list of options from the tables HEADINGS and TOGGLES and writes tapped options back
 * to the profile. A row is tied to its toggle only by its name, which is the key of the setting.
 * On a tap the row flips its own display, while onRowTapped() flips the stored value. close() then
 * saves the settings of both kinds.
 */
#include "screens/user/Options.h"

#include <string_view>
#include <utility>

#include "game/profile/ProfileManager.h"
#include "game/profile/ProfileSettings.h"
#include "game/world/WorldSettings.h"
#include "screens/Root.h"
#include "screens/user/OptionSoundContainer.h"
#include "screens/user/Support.h"
#include "system/UI/XList.h"
#include "system/app/BaseApp.h"
#include "system/browsergame/LocalSettings.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

enum class Section { MOBILE, SOUND, GRAPHICS, GAME };
// Decides which of the two stores of ProfileManager a toggle reads and writes.
enum class Kept { ON_DEVICE, ON_SERVER };

// The screen shows the sections in this order. Toggles of a section that is missing here would get
// no row.
constexpr std::pair<Section, std::string_view> HEADINGS[] = {
    {Section::MOBILE, "SID_MOBILE_OPTIONS"},
    {Section::SOUND, "SID_SOUND_OPTIONS"},
    {Section::GRAPHICS, "SID_GRAPHIC_OPTIONS"},
    {Section::GAME, "SID_GAME_OPTIONS"},
};

struct Toggle {
    Section section;
    std::string_view key;
    std::string_view text;
    Kept kept;
    bool changesWorld = false;

    // Reads the stored value and not the row, so it serves both for the first display and for the
    // flip at a tap.
    bool isOn() const {
        const ProfileManager& profile = ProfileManager::instance();
        return (kept == Kept::ON_DEVICE ? profile.getLocalSetting(key) : profile.getSetting(key)).truthy();
    }

    void set(bool on) const {
        if (kept == Kept::ON_DEVICE) {
            ProfileManager::instance().setLocalSetting(key, on);
        } else {
            ProfileManager::instance().setSetting(key, on);
        }
        // Comes after the new value has been stored, so that the world settings can follow it.
        if (changesWorld) {
            WorldSettings::instance().follow();
        }
    }
};

// A new option needs just a line here, and rows of a section keep the order of the table. Keys
// have to differ, because a tap flips every toggle whose key is the name of the row.
constexpr Toggle TOGGLES[] = {
    {Section::MOBILE, LocalSettings::MOBILE_GYRO, "SID_OPTION_ENABLE_MOBILE_GYRO", Kept::ON_DEVICE},
    {Section::GRAPHICS, LocalSettings::DOF, "SID_OPTION_DOF", Kept::ON_DEVICE},
    {Section::GRAPHICS, LocalSettings::WEATHER, "SID_OPTION_WEATHER", Kept::ON_DEVICE, true},
    {Section::GRAPHICS, LocalSettings::GROUNDDETAIL, "SID_OPTION_GROUNDDETAIL", Kept::ON_DEVICE, true},
    {Section::GRAPHICS, ProfileSettings::SEASON_EVENT, "SID_OPTION_SEASON_EVENT", Kept::ON_SERVER, true},
    {Section::GAME, ProfileSettings::HIDE_TED, "SID_OPTION_HIDE_TED", Kept::ON_SERVER},
    {Section::GAME, LocalSettings::ENABLE_TACTIC_MODE, "SID_OPTION_ENABLE_TACTICS", Kept::ON_DEVICE},
    {Section::GAME, LocalSettings::DELIVERY_ANIMATION, "SID_OPTION_DELIVERY_ANIMATION", Kept::ON_DEVICE},
    {Section::GAME, ProfileSettings::NO_MTX_POPUP, "SID_OPTION_NO_MTX_POPUP", Kept::ON_SERVER},
    {Section::GAME, ProfileSettings::CHAT_NOTIFICATION, "SID_OPTION_GLOBAL_CHAT_NOTIFICATION", Kept::ON_SERVER},
    {Section::GAME, ProfileSettings::SHOW_WELCOME, "SID_OPTION_SHOW_WELCOME", Kept::ON_SERVER},
};

} // namespace

void Options::setUp() {
    VeskScreen::setUp();
    trackPageView();
    load("Options.xml");
    onClick("uiBtSupport", [] { Root::addScreen(make<Support>()); });
    onClick("uiBtForum", [] { Utils::openURL(Loca::translate("SID_FORUM_URL")); });
}

void Options::onLoadComplete() {
    VeskScreen::onLoadComplete();
    setText("uiTxtOptionsOnScreenHelp", translate("SID_OPTIONS_ONSCREEN_HELP", {BaseApp::version(), "Local"}));
    mList = findList("uiList");
    registerXEventListener(mList, XList::CONTAINER_SELECTED, &Options::onRowTapped);
    // The table of toggles is searched once for each heading, so it need not be sorted by section.
    for (const auto& [section, heading] : HEADINGS) {
        addSeperator(heading);
        // The volume row is a class of its own and has no entry among the toggles.
        if (section == Section::SOUND) {
            addOptionContainer(make<OptionSoundContainer>(this));
        }
        for (const Toggle& toggle : TOGGLES) {
            if (toggle.section == section) {
                // Rows start switched off, so this changes only those whose option is on.
                addOption(toggle.key, toggle.text, "tRadio")->setSelected(toggle.isOn());
            }
        }
        addSpace();
    }
}

OptionContainer* Options::addOption(std::string_view key, std::string_view text, std::string_view templateName) {
    OptionContainer* row = addOptionContainer(make<OptionContainer>(this, key, templateName));
    row->setText("uiTxtName", text);
    return row;
}

OptionContainer* Options::addOptionContainer(const Ref<OptionContainer>& row) {
    return mList->addContainer(row);
}

void Options::onRowTapped(XEvent& event) {
    const auto* row = event.subjectAs<OptionContainer>();
    for (const Toggle& toggle : TOGGLES) {
        if (row && row->name() == toggle.key) {
            // Flips the stored value instead of copying the state of the row. The two agree as
            // long as each tap flips the row exactly once.
            toggle.set(!toggle.isOn());
        }
    }
}

void Options::close() {
    // Only the first call saves, so the state has to be asked before the base class closes the
    // screen.
    if (!isClosed()) {
        ProfileManager::instance().saveSettings();
        ProfileManager::instance().writeLocalData();
    }
    VeskScreen::close();
}

} // namespace quellan
