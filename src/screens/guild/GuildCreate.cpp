/*
 * Drives the form that founds a guild or edits the player's own; mEditing splits the two cases.
 * The emblem being designed is held by the GuildLogo on the screen: stepping, random choice and
 * colour picking write into it, and showLayers() then wraps the indexes and redraws the previews.
 * The sprites must have been counted before that, or a layer's previews are skipped. save() sends
 * the form with the logo's record, and on success the GuildManager is updated before finish()
 * closes the screen.
 */
#include "screens/guild/GuildCreate.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "game/Payment.h"
#include "game/guild/GuildManager.h"
#include "screens/Root.h"
#include "screens/guild/GuildCentral.h"
#include "screens/guild/GuildLogo.h"
#include "screens/tools/ColorPalette.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/UI/XTextInput.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr std::uint32_t HIGHEST_COLOR = 0xFFFFFF;
constexpr double LOCKED_ALPHA = 0.5;
constexpr double SELECTED_ALPHA = 2;
constexpr double UNSELECTED_ALPHA = 0.3;

/// The buttons of a layer's row that show a picture, and how far each is from the current one.
constexpr std::pair<std::string_view, int> PREVIEWS[] = {
    {"uiBtEmblemLeft", -1}, {"uiBtEmblemMiddle", 0}, {"uiBtEmblemRight", 1}};

} // namespace

void GuildCreate::setUp() {
    VeskScreen::setUp();
    // Decided once, because a successful creation gives the player a guild: asking hasGuild()
    // again in finish() would then take the creation for an edit.
    mEditing = GuildManager::instance().hasGuild();
    trackPageView();
    block();
    load("GuildCreate.xml");
    for (const std::string_view name : {"uiBtLeft", "uiBtEmblemLeft"}) {
        onClick(name, [this] { step(-1); });
    }
    for (const std::string_view name : {"uiBtRight", "uiBtEmblemRight"}) {
        onClick(name, [this] { step(1); });
    }
    onClick("uiBtRandomLogo", &GuildCreate::randomize);
    onClick("uiBtColorPicker", &GuildCreate::pickColor);
    onClick("uiBtCreate", &GuildCreate::save);
    onClick("uiBtClose", &GuildCreate::finish);
}

void GuildCreate::onLoadComplete() {
    VeskScreen::onLoadComplete();
    setText("uiTxtMenu", mEditing ? "SID_EDIT_GUILD" : "SID_CREATE_GUILD");
    findButton("uiBtCreate")->setText(mEditing ? "SID_SAVE_GUILD" : "SID_CREATE_GUILD");
    // What is typed after Enter must not end up in the name, which never changes again.
    registerXEventListener(findInput("uiNameInput"), XTextInput::ENTER_EVENT,
                           [this] { findInput("uiDescInput")->showTextInput(); });
    mLogo = find<GuildLogo>("uiGuildLogo");
    mLogo->setVisible(true);
    EmblemLayers::instance().countSprites(*this);
    if (mEditing) {
        showOwnGuild();
    } else {
        randomize();
    }
    selectLayer(0);
}

void GuildCreate::showOwnGuild() {
    const GuildManager& guild = GuildManager::instance();
    setAlpha("uiNameInputBlock", LOCKED_ALPHA);
    setPlainText("uiNameInput", guild.name());
    // Locked but still filled in, since save() reads the name from this input for an edit as well
    // and refuses an empty one.
    setEnabled("uiNameInput", false);
    setPlainText("uiDescInput", guild.desc());
    mLogo->setRecord(guild.emblem());
    showLayers();
}

// Layers count from 0 and the rows in the layout from 1, so layer 2 has the row numbered 3.
XDisplayObject& GuildCreate::layerRow(int layer) const {
    return findSafe(numbered("uiSelectEmblem", layer + 1));
}

// Selects the layer before passing the click on, as step() and pickColor() work on mSelectedLayer:
// a click in another row must move the selection there first.
void GuildCreate::onButtonClick(XButton& button) {
    for (int layer = 0; layer < EmblemLayers::COUNT; ++layer) {
        if (layerRow(layer).isDeepChild(&button)) {
            selectLayer(layer);
        }
    }
    VeskScreen::onButtonClick(button);
}

void GuildCreate::selectLayer(int selected) {
    mSelectedLayer = selected;
    for (int layer = 0; layer < EmblemLayers::COUNT; ++layer) {
        layerRow(layer).setAlpha("uiSelector", layer == selected ? SELECTED_ALPHA : UNSELECTED_ALPHA);
    }
}

void GuildCreate::showLayers() {
    const EmblemLayers& layers = EmblemLayers::instance();
    for (int layer = 0; layer < EmblemLayers::COUNT; ++layer) {
        if (layers.amount(layer) == 0) {
            continue;
        }
        // step() can leave an index just outside the range, such as -1. The wrapped one is written
        // back, so that record() does not send the raw value to the server.
        const int index = layers.wrap(layer, mLogo->emblem()[layer]);
        mLogo->setEmblem(layer, index);
        for (const auto& [name, offset] : PREVIEWS) {
            layerRow(layer).setImage(name, EmblemLayers::spriteName(layer, layers.wrap(layer, index + offset)));
        }
    }
}

void GuildCreate::step(int by) {
    mLogo->setEmblem(mSelectedLayer, mLogo->emblem()[mSelectedLayer] + by);
    showLayers();
}

void GuildCreate::randomize() {
    for (int layer = 0; layer < EmblemLayers::COUNT; ++layer) {
        mLogo->setEmblem(layer, toInt(Utils::random() * EmblemLayers::instance().amount(layer)));
        mLogo->setEmblemColor(layer, toUint(Utils::random() * HIGHEST_COLOR));
    }
    showLayers();
}

void GuildCreate::pickColor(XButton& palette) {
    if (const std::optional<std::uint32_t> color = ColorPalette::pick(palette)) {
        mLogo->setEmblemColor(mSelectedLayer, *color);
        showLayers();
    }
}

void GuildCreate::save(XButton& button) {
    const std::string& name = findInput("uiNameInput")->enteredText();
    const std::string& description = findInput("uiDescInput")->enteredText();
    if (name.empty()) {
        Notices::refuse("SID_ENTER_GUILD_NAME");
        return;
    }
    const Value params = {{"name", name},
                          {"desc", description.empty() ? "-" : description},
                          {"motto", GuildManager::instance().motto()},
                          {"emblem", mLogo->record()}};
    // The answer may arrive after the screen is gone. The callbacks therefore copy mEditing and
    // reach the screen only through a weak reference, so that a success updates the GuildManager
    // either way.
    const auto finish = [screen = Weak<GuildCreate>(this)] {
        if (screen) {
            screen->finish();
        }
    };
    const auto onSaved = [editing = mEditing, finish](NetRequest& request) {
        if (editing) {
            GuildManager::instance().onRecord(request);
        } else {
            GuildManager::instance().init(request.data()["id"].toInt(), GuildRank::CHAIR);
        }
        finish();
    };
    // An uncertain request may still have reached the server. If a creation ends so and the player
    // has a guild by now, it counts as founded and the screen closes; otherwise the failure is
    // shown and the form stays open.
    const auto onFailed = [editing = mEditing, finish](NetRequest& request) {
        const bool founded = request.isUncertain() && !editing && GuildManager::instance().hasGuild();
        founded ? finish() : Notices::requestFailed(request);
    };
    sendPayment(mEditing ? "guild/edit" : "guild/create", params, &button, onSaved, RequestCallback::unowned(onFailed));
}

// Also the handler of the close button, so leaving an edit without saving leads to GuildCentral
// too, while a creation just closes.
void GuildCreate::finish() {
    close();
    if (mEditing) {
        Root::addScreen(make<GuildCentral>());
    }
}

} // namespace quellan
