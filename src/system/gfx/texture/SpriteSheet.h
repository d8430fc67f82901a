#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "system/basic/BaseObject.h"
#include "system/gfx/texture/AtlasFile.h"

namespace quellan {

class SubTexture2D;
class Texture2D;

/// An atlas: a page and its named regions. It disposes the regions with itself; the page is the asset cache's.
class SpriteSheet : public BaseObject {
public:
    using Regions = std::map<std::string, Ref<SubTexture2D>, std::less<>>;

    SpriteSheet(std::string name, Ref<Texture2D> page, AtlasFile atlas = {});

    const std::string& name() const { return mName; }
    Texture2D* getSheetTexture() const { return mPage; }
    /// Null for a name that it does not hold.
    SubTexture2D* getTexture(std::string_view name) const;
    const Regions& textures() const { return mRegions; }
    /// `names` and those of its own that begin with the prefix, sorted without regard to case.
    std::vector<std::string> getNames(std::string_view prefix = {}, std::vector<std::string> names = {}) const;

protected:
    void setUp() override;
    void onDispose() override;

private:
    std::string mName;
    Ref<Texture2D> mPage;
    AtlasFile mAtlas;
    Regions mRegions;
};

} // namespace quellan
