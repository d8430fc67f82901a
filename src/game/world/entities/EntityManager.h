#pragma once

#include <map>
#include <string>
#include <unordered_map>

#include "game/world/entities/WorldEntity.h"
#include "system/basic/SafeList.h"
#include "system/basic/Singleton.h"
#include "system/utils/IReadWrite.h"

namespace quellan {

class Colony;
class Factory;
class Location;

/// Owns the world's entities, finds them by id and updates the active ones. An entity leaves by being disposed.
/// Where two share an id, the one that was registered last is found.
class EntityManager : public BaseObject, public IReadWrite, public Singleton<EntityManager> {
public:
    /// With chunk registration, the chunk grid shows and hides the entity from then on. Transporters go without.
    void addEntity(const Ref<WorldEntity>& entity, bool chunkRegistration = true);
    void removeEntity(WorldEntity& entity);

    /// In the order of registration.
    const SafeList<Ref<WorldEntity>>& entities() const { return mEntities; }
    const std::map<int, Weak<Location>>& locations() const { return mLocations; }
    const std::map<int, Weak<Factory>>& getFactories() const { return mFactories; }
    const std::map<int, Weak<Colony>>& colonies() const { return mColonies; }

    /// Null for an unknown id.
    WorldEntity* getEntity(int id) const;
    Location* getLocation(int id) const;
    Factory* getFactory(int id) const;
    Colony* getColony(int id) const;
    /// Empty for an unknown id.
    std::string getName(int id) const;

    /// The objects block of the map file. Writing first gives each factory its nearest colony.
    void read(ByteReader& in) override;
    void write(ByteWriter& out) const override;

    /// The world calls it once a frame, after the chunk grid's update.
    void update();

protected:
    void onDispose() override;

private:
    SafeList<Ref<WorldEntity>> mEntities;
    std::unordered_map<int, Weak<WorldEntity>> mEntitiesById;
    std::map<int, Weak<Location>> mLocations;
    std::map<int, Weak<Factory>> mFactories;
    std::map<int, Weak<Colony>> mColonies;
};

} // namespace quellan
