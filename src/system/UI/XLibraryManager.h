#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "system/UI/XLibrary.h"
#include "system/UI/layout/TemplateGuard.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The registry of the libraries that layouts import. Each is loaded once and stays. It is also the context of elements
/// that have no library of their own.
class XLibraryManager : public XLibrary, public Singleton<XLibraryManager> {
public:
    /// Loads the files that are not registered yet. Calls back once, with true when all are complete (at once, if they
    /// are already) and with false as soon as one fails.
    void loadLibraries(std::span<const std::string> files, Callback<bool> onDone);

    /// Registers the library under its name, in place of any other of that name.
    void addSubLibrary(Ref<XLibrary> library);
    /// By path, such as "ui/Library.xml".
    XLibrary* getSubLibrary(std::string_view path) const;
    const XTemplate* findTemplate(std::string_view name) const;
    BaseTexture* findAsset(std::string_view name) const;
    /// Also disposes every library.
    void clear() override;

    /// The layout of a file that has been fetched; read once. Throws when it is missing or no layout.
    std::shared_ptr<const LayoutFile> layoutFile(const std::string& path);
    /// True when the library's imports lead back to it.
    bool waitsForItself(const XLibrary& library) const;
    TemplateGuard::Stack& templateStack() { return mTemplateStack; }
    /// What `findSafe` gives for an absent element.
    XDisplayObject& placeholder();

protected:
    void onDispose() override;

private:
    XLibrary& startLoading(std::string_view file);
    void onLibraryComplete(XEvent& event);
    void onLibraryFailed(XEvent& event);

    std::vector<Ref<XLibrary>> mLibraries;
    std::vector<Ref<XLibrary>> mLoading;
    TextMap<std::shared_ptr<const LayoutFile>> mLayoutFiles;
    TemplateGuard::Stack mTemplateStack;
    Ref<XDisplayObject> mPlaceholder;
};

} // namespace quellan
