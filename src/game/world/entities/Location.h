#pragma once

#include <cstddef>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "enums/GoodType.h"
#include "enums/LocationType.h"
#include "game/world/entities/WorldEntity.h"
#include "system/astar/AStarNode.h"
#include "system/basic/SafeList.h"
#include "system/utils/IReadWrite.h"

namespace quellan {

class Track;
class Transporter;
struct Billboard;

/// A fixed place where transporters load and unload: the base of `Colony` and `Factory`. It caches the server's data
/// about the place; while it is shown it has a floating marker and billboards, and the poller keeps it fresh.
class Location : public WorldEntity, public IReadWrite {
public:
    using Goods = std::vector<GoodType>;

    /// What the server last said of one good.
    struct StoredGood {
        double price = 0;
        double number = 0;
        double delta = 0;
    };

    /// The subject is the transporter.
    static constexpr EventType START_WAITING_EVENT = "startWaitingEvent";
    static constexpr EventType GUILD_CHANGE_EVENT = "guildChangeEvent";
    /// The player has connected the location.
    static constexpr EventType CONNECT_EVENT = "connectEvent";

    static constexpr int NO_GUILD = -1;
    static constexpr std::size_t RECORD_SIZE = 152;

    static Location* find(int id);

    void applyData(const Value& data) override;
    void updateData() override;

    /// The location's record in the objects block of the map file.
    void read(ByteReader& in) override;
    void write(ByteWriter& out) const override;
    /// The location as the game server is told of it when a map is made.
    virtual Value createObject() const;

    LocationType locationType() const { return LocationType{type()}; }
    /// Degrees about the up axis, from the map.
    double rotation() const { return mRotation; }
    void setRotation(double degrees) { mRotation = degrees; }
    int colonyId() const { return mColonyId; }
    void setColonyId(int id) { mColonyId = id; }

    /// 0 for a building site.
    int level() const { return mLevel.value_or(0); }
    /// False until the server has first told of the location.
    bool levelKnown() const { return mLevel.has_value(); }
    virtual void setLevel(int level);
    int xp() const { return mXp; }
    /// The last change of experience; above 0 the location is growing.
    int xpAdded() const { return mXpAdded; }
    /// From 0 to 1 within the present level, not clamped.
    double levelProgress() const;
    /// Seconds until it is built; negative ones since.
    int buildTime() const;
    /// Whether its era has come.
    virtual bool phaseOk() const { return true; }

    /// The leading guild.
    int guildId() const { return mGuildId; }
    void setGuildId(int id);
    /// Fractions of the investment.
    double leadingGuildShare() const { return mLeadingGuildShare; }
    double myGuildShare() const { return mMyGuildShare; }

    /// How much of one good it can store.
    int capacity() const { return mCapacity; }
    const std::map<GoodType, StoredGood>& storage() const { return mStorage; }
    /// These three are 0 for a good that was never reported.
    int getPrice(GoodType good) const;
    int getStorageValue(GoodType good) const;
    int getStorageDelta(GoodType good) const;

    virtual const Goods& input() const;
    virtual const Goods& output() const;
    virtual const Goods& primary() const { return input(); }
    bool isInputGood(GoodType good) const;
    bool isOutputGood(GoodType good) const;
    bool isPrimaryGood(GoodType good) const;

    /// Also joins the two locations in the route graph.
    void addTrack(Track& track);
    /// The neighbour and the edge of the route graph stay.
    void removeTrack(Track& track);
    const SafeList<Ref<Track>>& tracks() const { return mTracks; }
    /// The other ends of its tracks.
    const std::vector<int>& getConnectedLocations() const { return mConnectedLocations; }
    AStarNode& astarNode();
    /// It belongs to the player's network.
    bool connected() const;
    /// It is connected, or one track away from a location that is.
    bool isAccessible() const;

    /// Those that stand here before their next departure, or are parked here.
    const SafeList<Weak<Transporter>>& getWaitingTransporters() const { return mWaitingTransporters; }
    void addWaitingTransporter(Weak<Transporter> transporter);
    void removeWaitingTransporter(Transporter* transporter);

    /// The floating marker, which exists while the location is shown with the terrain.
    XDisplayObject* miniInfo() const { return mMiniInfo; }
    void showMiniInfo(bool show = true);
    /// Lights the mesh up, or lets it fade.
    void setSelection(bool selected) { mSelectionTarget = selected ? 1 : 0; }

    void onShow() override;
    void onHide() override;
    void refresh() override;
    void update() override;

protected:
    void onDispose() override;

    /// Unknown goods are logged and left out.
    static Goods readGoods(const Value& list);

    /// The good that `openSelector` is asked to preselect.
    static int preselection(const Value& params);
    virtual Ref<XDisplayObject> createMiniInfo() { return {}; }

    /// Writes the location's billboards on the zoomed-out map.
    virtual void updateZoomGoods() {}
    /// Takes a slot of the location pool and fills it, or with no billboard leaves it blank.
    void addBillboard(const Billboard* billboard);
    void releaseBillboards();

private:
    void applyStorage(const Value& entries);
    StoredGood stored(GoodType good) const;
    void animateSelection();

    double mRotation = 0;
    int mColonyId = 0;
    std::optional<int> mLevel;
    int mXp = 0;
    int mXpAdded = 0;
    int mBuilt = 0;
    int mCapacity = 0;
    int mGuildId = NO_GUILD;
    double mLeadingGuildShare = 0;
    double mMyGuildShare = 0;
    std::map<GoodType, StoredGood> mStorage;

    SafeList<Ref<Track>> mTracks;
    std::vector<int> mConnectedLocations;
    std::unique_ptr<AStarNode> mAStarNode;
    SafeList<Weak<Transporter>> mWaitingTransporters;

    /// The level has changed while the location was hidden.
    bool mMeshOutdated = false;
    double mSelectionFactor = 0;
    double mSelectionTarget = 0;
    std::vector<int> mBillboardSlots;
    Ref<XDisplayObject> mMiniInfo;
};

} // namespace quellan
