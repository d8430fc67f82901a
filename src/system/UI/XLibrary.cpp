#include "system/UI/XLibrary.h"

#include <exception>
#include <utility>

#include "support/Log.h"
#include "system/UI/XLibraryManager.h"
#include "system/UI/XUIManager.h"
#include "system/UI/layout/LayoutFile.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/load/LoadingManager.h"
#include "system/load/SpriteSheetLoader.h"
#include "system/load/XMLLoader.h"
#include "system/utils/Globals.h"

namespace quellan {

Ref<XDisplayObject> XLibrary::createElementFromXML(const LayoutTag& tag) {
    return XElements::instance().create(this, tag);
}

void XLibrary::loadXML(std::string_view file) {
    fetchLayout(file);
    setName(mFileName);
}

void XLibrary::fetchLayout(std::string_view file) {
    mFileName = XUIManager::instance().layoutPath(file);
    if (LoadingManager::instance().hasData(mFileName)) {
        addDelay(0, &XLibrary::onFileFetched);
        return;
    }
    const auto loader = make<XMLLoader>(mFileName);
    registerXEventListener(loader, Task::FINISHED_EVENT, &XLibrary::onFileFetched);
    loader->startTask();
}

void XLibrary::onFileFetched() {
    std::shared_ptr<const LayoutFile> layout;
    try {
        layout = XLibraryManager::instance().layoutFile(mFileName);
    } catch (const std::exception& error) {
        fail(error.what());
        return;
    }
    onLayoutArrived(*layout);
}

void XLibrary::onLayoutArrived(const LayoutFile& layout) {
    readLibXML(layout, {this, [this] { dispatchSimpleXEvent(XLIBRARY_XML_COMPLETE); }});
}

void XLibrary::readLibXML(const LayoutFile& layout, Callback<> onComplete) {
    mOnComplete = std::move(onComplete);
    mSheetName = layout.sheetName;
    mAtlasFile = layout.atlas;
    mImports.insert(mImports.end(), layout.imports.begin(), layout.imports.end());
    for (const LayoutRef& tag : layout.templates) {
        addTemplate(XTemplate(*tag));
    }
    XLibraryManager& registry = XLibraryManager::instance();
    if (registry.waitsForItself(*this)) {
        fail("its imports form a cycle");
        return;
    }
    registry.loadLibraries(mImports, {this, &XLibrary::onImportsLoaded});
}

void XLibrary::onImportsLoaded(bool importsComplete) {
    if (!importsComplete) {
        fail("one of its imports failed");
    } else if (mAtlasFile.empty()) {
        complete();
    } else {
        const auto loader = make<SpriteSheetLoader>(getAtlasFile(), /*waitForTexture=*/true);
        registerXEventListener(loader, Task::FINISHED_EVENT, &XLibrary::onAtlasLoaded);
        loader->startTask();
    }
}

void XLibrary::onAtlasLoaded() {
    mAtlas = LoadingManager::instance().getSpriteSheet(getAtlasFile());
    mAtlas ? complete() : fail("its atlas cannot be loaded");
}

void XLibrary::complete() {
    dispatchSimpleXEvent(XLIBRARY_COMPLETE);
    std::exchange(mOnComplete, nullptr)();
}

void XLibrary::fail(std::string_view reason) {
    logWarning("Layout {}: {}", mFileName, reason);
    dispatchSimpleXEvent(XLIBRARY_FAILED);
}

const XTemplate* XLibrary::getTemplate(std::string_view name) const {
    const XTemplate* own = getLocalTemplate(name);
    return own ? own : XLibraryManager::instance().findTemplate(name);
}

const XTemplate* XLibrary::getLocalTemplate(std::string_view name) const {
    const auto found = mTemplates.find(name);
    return found == mTemplates.end() ? nullptr : &found->second;
}

void XLibrary::addTemplate(XTemplate added) {
    const std::string name = added.name();
    mTemplates.insert_or_assign(name, std::move(added));
}

BaseTexture* XLibrary::getAsset(std::string_view name) const {
    BaseTexture* own = getLocalAsset(name);
    return own ? own : XLibraryManager::instance().findAsset(name);
}

BaseTexture* XLibrary::getLocalAsset(std::string_view name) const {
    return mAtlas ? mAtlas->getTexture(name) : nullptr;
}

std::string XLibrary::getAtlasFile() const {
    return !mAtlasFile.empty() && Globals::instance().getBool("lowProfile") ? "low/" + mAtlasFile : mAtlasFile;
}

void XLibrary::clear() {
    mTemplates.clear();
    mImports.clear();
}

} // namespace quellan
