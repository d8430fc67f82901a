#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

class XLibrary;

/// The pictures that guild emblems are made of: a numbered set for each layer, the front layer first.
class EmblemLayers : public BaseObject, public Singleton<EmblemLayers> {
public:
    static constexpr int COUNT = 3;
    static constexpr std::array<std::string_view, COUNT> PREFIXES{"gla", "glb", "glc"};

    using Amounts = std::array<int, COUNT>;

    static std::string spriteName(int layer, int index);

    int amount(int layer) const { return mAmounts.at(layer); }
    void setAmounts(const Amounts& amounts) { mAmounts = amounts; }
    /// Sets the amounts from the sprites that the library can reach.
    void countSprites(const XLibrary& library);
    /// Brings any index into the layer's range; 0 for a layer without pictures.
    int wrap(int layer, std::int64_t index) const;

private:
    static constexpr int NOT_COUNTED = 10000;

    Amounts mAmounts{NOT_COUNTED, NOT_COUNTED, NOT_COUNTED};
};

} // namespace quellan
