#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "screens/guild/EmblemLayers.h"
#include "system/UI/XDisplayObject.h"

namespace quellan {

/// The element of the tag "guildlogo" (template "tGuildLogo"): a guild's emblem of three tinted layers. It shows only
/// once its guild's info has arrived, and never without a guild.
class GuildLogo : public XDisplayObject {
public:
    /// A guild's info has been applied, possibly within `setGuildId`. The subject is the emblem.
    static constexpr EventType DATA_EVENT = "guildDataEvent";

    using Indexes = std::array<int, EmblemLayers::COUNT>;
    using Colors = std::array<std::uint32_t, EmblemLayers::COUNT>;

    using XDisplayObject::XDisplayObject;

    static void setAmounts(int a, int b, int c) { EmblemLayers::instance().setAmounts({a, b, c}); }
    static int clampEmblem(int layer, int index) { return EmblemLayers::instance().wrap(layer, index); }

    int guildId() const { return mGuildId; }
    void setGuildId(int id);
    const std::string& guildName() const { return mGuildName; }

    /// As they were set, so possibly beyond a layer's pictures.
    const Indexes& emblem() const { return mEmblem; }
    const Colors& colors() const { return mColors; }
    /// The emblem as the server keeps it.
    Value record() const;
    void setRecord(const Value& record);

    void setAll(int indexA, std::uint32_t colorA, int indexB, std::uint32_t colorB, int indexC, std::uint32_t colorC);
    void setEmblem(int layer, int index);
    void setEmblemColor(int layer, std::uint32_t color);
    void setEmblemAndColor(int layer, int index, std::uint32_t color);

protected:
    void setUp() override;

private:
    XImage& layerImage(int layer) const;
    void onGuildUpdate(XEvent& event);
    void applyCachedInfo();

    int mGuildId = 0;
    std::string mGuildName;
    Indexes mEmblem{};
    Colors mColors{};
};

} // namespace quellan
