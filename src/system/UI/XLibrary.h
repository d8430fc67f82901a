#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "support/Text.h"
#include "system/UI/XControlListener.h"
#include "system/UI/layout/XElements.h"
#include "system/UI/layout/XTemplate.h"

namespace quellan {

class SpriteSheet;
struct LayoutFile;

/// The library part of a layout file: templates, an atlas and imports. Elements look templates and sprites up through
/// their library, which tries its own first and then those of every loaded library.
///
/// A library completes after its imports and then its atlas. One that cannot be loaded or read logs why and fails.
class XLibrary : public XControlListener {
public:
    static constexpr EventType XLIBRARY_COMPLETE = "XLIBRARY_COMPLETE";
    /// Follows `XLIBRARY_COMPLETE` for a library that was started with `loadXML`.
    static constexpr EventType XLIBRARY_XML_COMPLETE = "XLIBRARY_XML_COMPLETE";
    static constexpr EventType XLIBRARY_FAILED = "XLIBRARY_FAILED";

    using XControlListener::XControlListener;

    /// Gives layouts a new tag: `XLibrary::addClassDef<Avatar>("avatar")`.
    template <class Element>
    static void addClassDef(std::string_view lowerCaseTag) {
        XElements::instance().add<Element>(lowerCaseTag);
    }
    /// Builds the tag's element with this library as its context.
    Ref<XDisplayObject> createElementFromXML(const LayoutTag& tag);

    /// Loads a file of the layout folder, whose path becomes the library's name.
    void loadXML(std::string_view file);
    /// Takes the file's templates, loads its imports and its atlas, and then calls back.
    void readLibXML(const LayoutFile& layout, Callback<> onComplete);
    /// The path of the file that was loaded; empty without one.
    const std::string& fileName() const { return mFileName; }

    /// Null when no library has it.
    const XTemplate* getTemplate(std::string_view name) const;
    const XTemplate* getLocalTemplate(std::string_view name) const;
    const TextMap<XTemplate>& getLocalTemplates() const { return mTemplates; }
    void addTemplate(XTemplate added);

    /// Null when no library's atlas has the sprite.
    BaseTexture* getAsset(std::string_view name) const;
    BaseTexture* getLocalAsset(std::string_view name) const;
    SpriteSheet* getAtlas() const { return mAtlas; }
    void setAtlas(Ref<SpriteSheet> atlas) { mAtlas = std::move(atlas); }
    /// The path that is loaded, which differs on low-profile devices; empty without an atlas.
    std::string getAtlasFile() const;
    const std::string& sheetName() const { return mSheetName; }

    void addImport(std::string_view file) { mImports.emplace_back(file); }
    const std::vector<std::string>& getImports() const { return mImports; }

    /// Forgets the templates and the imports.
    virtual void clear();

protected:
    /// Calls `onLayoutArrived` in a later frame, also for a cached file, so that every opening runs the same way.
    void fetchLayout(std::string_view file);
    virtual void onLayoutArrived(const LayoutFile& layout);
    virtual void fail(std::string_view reason);

private:
    void onFileFetched();
    void onImportsLoaded(bool complete);
    void onAtlasLoaded();
    void complete();

    std::string mFileName;
    std::string mSheetName;
    std::string mAtlasFile;
    Ref<SpriteSheet> mAtlas;
    std::vector<std::string> mImports;
    TextMap<XTemplate> mTemplates;
    Callback<> mOnComplete;
};

} // namespace quellan
