#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "system/gfx/texture/BaseTexture.h"

namespace quellan {

/// A sky cube from a texture file. After a loss of the context it loads its `fileName` again.
class TextureCube : public BaseTexture {
public:
    /// Without a file name it waits for `loadFromBytes`.
    explicit TextureCube(std::string fileName = {}) { setFileName(std::move(fileName)); }

    void loadFromFile(const std::string& name);
    void loadFromBytes(ByteView bytes) { loadFromATFData(bytes, platform::TextureKind::CUBE); }

protected:
    void setUp() override;
    std::string_view samplerType() const override { return "cube"; }
    void onRecreate() override;
};

} // namespace quellan
