/*
 * Brings the client up through a chain of callbacks: splash and system, then the renderer, then
 * sounds, one batch of files and the interface. The renderer's callback opens the second half, and
 * the end of the batch opens the last step. There the fonts are registered from what was loaded.
 * If that works, the start flow becomes the mode; if not, a system message is shown and no further
 * mode is set.
 */
#include "app/modes/GameModeBoot.h"

#include <string_view>

#include "app/modes/GameModeStartFlow.h"
#include "app/modes/MainAssets.h"
#include "app/modes/Splash.h"
#include "screens/guild/GuildLogo.h"
#include "screens/player/Avatar.h"
#include "system/UI/XText.h"
#include "system/UI/XUIManager.h"
#include "system/UI/font/XBitmapFont.h"
#include "system/app/BaseApp.h"
#include "system/app/SystemMessage.h"
#include "system/gamemode/GameModeManager.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/input/InputManager.h"
#include "system/load/BatchLoader.h"
#include "system/load/CubeTextureLoader.h"
#include "system/load/EmbeddedAsset.h"
#include "system/load/LoadingManager.h"
#include "system/load/SpriteSheetLoader.h"
#include "system/load/TextureLoader.h"
#include "system/load/XMLLoader.h"
#include "system/locale/Loca.h"
#include "system/sound/EmbeddedSounds.h"
#include "system/sound/SoundManager.h"

namespace quellan {
namespace {

constexpr std::string_view FONT_TEXTURE = "font/font.atf";

struct Font {
    const char* name;
    std::string_view description;
    /// Where its glyphs begin in the texture that the fonts share.
    double offsetX;
};
// Both loading and registration walk this table, so a font added here gets both. The offsets have
// to match the layout of the shared texture: Font2 begins at its left edge, Font1 284 further on.
constexpr Font FONTS[] = {{"Font1", "xml/mons_font.xml", 284}, {"Font2", "xml/aeromatic_font.xml", 0}};

// Ties tag names to classes, which has to be done before a layout that uses them is built.
void addLayoutTags() {
    XLibrary::addClassDef<Avatar>("avatar");
    XLibrary::addClassDef<GuildLogo>("guildlogo");
}

void initSounds() {
    SoundManager& sounds = SoundManager::instance();
    sounds.createEmbeddedSound(EmbeddedSounds::CLICK, "click");
    sounds.createEmbeddedSound(EmbeddedSounds::NOTIFY, "notify");
    sounds.createEmbeddedSound(EmbeddedSounds::CHAT_NOTIFY, "chatNotify");
    sounds.createEmbeddedSound(EmbeddedSounds::ERROR, "error");
    sounds.createEmbeddedSound(EmbeddedSounds::TRANSPORT, "transport");
}

/// False when one of their files is missing.
bool registerFonts() {
    LoadingManager& assets = LoadingManager::instance();
    const Ref<Texture2D> texture = assets.getTexture(FONT_TEXTURE);
    texture->setMip(MipMode::NEAREST);
    for (const Font& font : FONTS) {
        const auto description = assets.getXML(font.description);
        // The texture serves both fonts, so if it is not ready the first pass already gives up. A
        // missing description shows only at its own turn: without the one for Font2, Font1 is
        // registered and the result is still false.
        if (!description || !texture->ready()) {
            return false;
        }
        XText::registerBitmapFont(make<XBitmapFont>(font.name, texture, *description, font.offsetX));
    }
    return true;
}

} // namespace

void GameModeBoot::onEnter() {
    Splash::instance();
    BaseApp::current().initSystem();
    // The rest of the boot hangs on this callback, so work that needs the renderer belongs there
    // and not after this call.
    RenderManager::instance().init({this, &GameModeBoot::onRendererReady});
}

void GameModeBoot::onRendererReady() {
    RenderManager& renderer = RenderManager::instance();
    renderer.setTexDefaultEnvMap(renderer.dummyTexture());
    addLayoutTags();
    onUIReady();
    InputManager::instance().enableRightClick();

    XUIManager& ui = XUIManager::instance();
    ui.init();
    for (const EmbeddedAsset::Cursor& cursor : EmbeddedAsset::MOUSE_CURSORS) {
        const Point hotSpot{static_cast<double>(cursor.hotSpotX), static_cast<double>(cursor.hotSpotY)};
        ui.addCursor(cursor.name, EmbeddedAsset::picture(cursor.picture), hotSpot);
    }
}

void GameModeBoot::onUIReady() {
    initSounds();
    const auto batch = make<BatchLoader>("boot-load");
    registerXEventListener(batch, Task::FINISHED_EVENT, &GameModeBoot::onUILoadFinished);
    batch->addLoader(make<TextureLoader>(FONT_TEXTURE));
    // With its page: an atlas that is cached without one would pass for whole when the layouts ask for it.
    batch->addLoader(make<SpriteSheetLoader>("spritesheets/ui/library.atlas", /*forceTextureLoad=*/true));
    for (const Font& font : FONTS) {
        batch->addLoader(make<XMLLoader>(font.description));
    }
    // The skies come this early because GameModeLoad takes the barren one as its environment map
    // before its own batch has started.
    batch->addLoader(make<CubeTextureLoader>(MainAssets::BARREN_SKY));
    batch->addLoader(make<CubeTextureLoader>(MainAssets::GREEN_SKY));
    batch->startTask();
}

void GameModeBoot::onUILoadFinished(XEvent& event) {
    event.target->dispose();
    // The end of the batch is not taken as proof that its files arrived; registerFonts looks at
    // the results themselves.
    if (registerFonts()) {
        GameModeManager::instance().setGameMode(make<GameModeStartFlow>());
    } else {
        SystemMessage::show(Loca::translate("SID_LOAD_FAILED"), Loca::translate("SID_LOAD_FAILED_FILES"));
    }
}

} // namespace quellan
