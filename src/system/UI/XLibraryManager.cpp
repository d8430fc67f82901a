#include "system/UI/XLibraryManager.h"

#include <algorithm>
#include <cstddef>
#include <stdexcept>
#include <utility>

#include "system/UI/XUIManager.h"
#include "system/UI/layout/LayoutFile.h"
#include "system/UI/layout/LoadData.h"
#include "system/load/LoadingManager.h"

namespace quellan {
namespace {

/// The registry hears of a library before those that wait for it.
constexpr int REGISTRY_PRIORITY = 1;

XLibrary* findByName(const std::vector<Ref<XLibrary>>& libraries, std::string_view name) {
    const auto found = std::ranges::find_if(libraries, [&](XLibrary* library) { return library->name() == name; });
    return found == libraries.end() ? nullptr : found->get();
}

} // namespace

void XLibraryManager::loadLibraries(std::span<const std::string> files, Callback<bool> onDone) {
    const auto request = make<LoadData>(std::move(onDone));
    for (const std::string& file : files) {
        const std::string path = XUIManager::instance().layoutPath(file);
        if (!getSubLibrary(path)) {
            XLibrary* loading = findByName(mLoading, path);
            request->waitFor(loading ? *loading : startLoading(file));
        }
    }
    request->start();
}

XLibrary& XLibraryManager::startLoading(std::string_view file) {
    const auto library = mLoading.emplace_back(make<XLibrary>(this));
    registerXEventListener(library, XLIBRARY_COMPLETE, &XLibraryManager::onLibraryComplete, REGISTRY_PRIORITY);
    registerXEventListener(library, XLIBRARY_FAILED, &XLibraryManager::onLibraryFailed, REGISTRY_PRIORITY);
    library->loadXML(file);
    return *library;
}

void XLibraryManager::onLibraryComplete(XEvent& event) {
    XLibrary* library = event.targetAs<XLibrary>();
    addSubLibrary(library);
    std::erase(mLoading, library);
}

void XLibraryManager::onLibraryFailed(XEvent& event) {
    std::erase(mLoading, event.targetAs<XLibrary>());
}

bool XLibraryManager::waitsForItself(const XLibrary& library) const {
    std::vector<const XLibrary*> reached{&library};
    for (std::size_t next = 0; next < reached.size(); ++next) {
        for (const std::string& file : reached[next]->getImports()) {
            const XLibrary* imported = findByName(mLoading, XUIManager::instance().layoutPath(file));
            if (imported == &library) {
                return true;
            }
            if (imported && std::ranges::find(reached, imported) == reached.end()) {
                reached.push_back(imported);
            }
        }
    }
    return false;
}

void XLibraryManager::addSubLibrary(Ref<XLibrary> library) {
    std::erase(mLibraries, getSubLibrary(library->name()));
    mLibraries.push_back(std::move(library));
}

XLibrary* XLibraryManager::getSubLibrary(std::string_view path) const {
    return findByName(mLibraries, path);
}

const XTemplate* XLibraryManager::findTemplate(std::string_view name) const {
    for (const XLibrary* library : mLibraries) {
        if (const XTemplate* found = library->getLocalTemplate(name)) {
            return found;
        }
    }
    return nullptr;
}

BaseTexture* XLibraryManager::findAsset(std::string_view name) const {
    for (const XLibrary* library : mLibraries) {
        if (BaseTexture* found = library->getLocalAsset(name)) {
            return found;
        }
    }
    return nullptr;
}

std::shared_ptr<const LayoutFile> XLibraryManager::layoutFile(const std::string& path) {
    std::shared_ptr<const LayoutFile>& layout = mLayoutFiles[path];
    if (!layout) {
        const auto xml = LoadingManager::instance().getXML(path);
        if (!xml) {
            throw std::runtime_error("the file cannot be loaded");
        }
        layout = std::make_shared<const LayoutFile>(readLayoutFile(*xml));
    }
    return layout;
}

XDisplayObject& XLibraryManager::placeholder() {
    if (!mPlaceholder || !mPlaceholder->valid()) {
        mPlaceholder = registerObject(make<XDisplayObject>());
    }
    return *mPlaceholder;
}

void XLibraryManager::clear() {
    killArray(mLibraries);
    killArray(mLoading);
    XLibrary::clear();
}

void XLibraryManager::onDispose() {
    clear();
    XLibrary::onDispose();
}

} // namespace quellan
