#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/world/terrain/ChunkObject.h"

namespace quellan {

class Mesh3D;
class MeshSlot;
class XDisplayObject;

/// Something on the planet that the player can see and tap: a location or a transporter. The `EntityManager` owns it
/// and updates it while it is active. Each of its events carries the entity as its subject.
class WorldEntity : public ChunkObject {
public:
    static constexpr EventType DATA_UPDATE = "worldEntityDataUpdate";
    static constexpr EventType SELECTED = "worldEntitySelected";
    /// Sent by every kind of entity when it is disposed, while its data can still be read.
    static constexpr EventType REMOVED = "transporterRemoved";

    /// Takes the keys that a server record has and leaves the rest as it is. Overrides apply their own keys first.
    virtual void applyData(const Value& data);
    /// Makes the listeners redraw.
    void tell();
    /// Asks the server for a new record.
    virtual void updateData() {}
    /// Milliseconds since the last record; before the first, more than any caller accepts.
    int dataAge() const;
    bool dataValid() const { return mDataTime.has_value(); }

    int id() const { return mId; }
    /// Only before the entity is registered.
    void setId(int id) { mId = id; }
    /// A location type or a transporter type.
    int type() const { return mType; }
    virtual void setType(int type) { mType = type; }
    virtual std::string typeName() const;
    virtual std::string name() const { return {}; }
    virtual std::string icon() const { return {}; }

    /// The registry has taken the entity, but does not find it by its id yet.
    virtual void onRegistered() {}
    /// Loads the mesh.
    virtual void init();

    const V3D& pos() const { return base().pos; }
    /// The mesh follows at the next `update`.
    void setPos(double x, double y, double z) { base().pos.setTo(x, y, z); }
    /// Puts the entity onto the ground.
    void updateGeo() override;
    virtual void update();

    /// The squared distance from the line through `origin` along a direction of unit length.
    double hitDistance(const V3D& ray, const V3D& origin) const;
    bool testHit(const V3D& ray, const V3D& origin) const { return hitDistance(ray, origin) < 1; }
    /// What a tap does. Returns the detail panel, if one was opened.
    virtual XDisplayObject* openSelector(const Value& params = {});

    void onShow() override;
    void onHide() override;
    virtual bool active() const { return mActive; }
    void setActive(bool active) { mActive = active; }
    /// The node that holds the entity's mesh.
    Mesh3D* meshContainer() const;

protected:
    void setUp() override;
    void onDispose() override;

    static bool isEditingRoute();

    bool initialized() const { return mInitialized; }
    virtual void loadMesh() {}
    /// The one that shows.
    Mesh3D* mesh() const;
    /// The present mesh stands until all of this one is there. Null removes it at once.
    void replaceMesh(Ref<Mesh3D> mesh);
    /// The container enters and leaves the world's object layer.
    virtual void onShowMesh();
    virtual void onHideMesh();

private:
    int mId = 0;
    int mType = 0;
    Ref<MeshSlot> mMeshContainer;
    bool mInitialized = false;
    bool mActive = false;
    std::optional<std::int64_t> mDataTime;
};

} // namespace quellan
