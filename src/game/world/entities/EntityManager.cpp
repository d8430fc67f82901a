/*
 * Registers the entities of the world and finds them by id. `mEntities` holds them, while four
 * lookups point weakly to the same objects by kind, and `addEntity` and `removeEntity` keep all
 * five in step. The map file stores colonies and then factories, each block led by its count, and
 * both `read` and `write` rely on that order.
 */
#include "game/world/entities/EntityManager.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "game/world/terrain/ChunkManager.h"

namespace quellan {
namespace {

constexpr double CHUNK_RADIUS = 2;

// An entry whose entity is gone gives null, just like an unknown id.
template <class Lookup>
auto* findIn(const Lookup& lookup, int id) {
    const auto found = lookup.find(id);
    return found != lookup.end() ? found->second.get() : nullptr;
}

/// Enters the entity if it is of the lookup's kind.
template <class Lookup>
void enter(Lookup& lookup, WorldEntity& entity) {
    // The lookup's value type decides the cast, so a colony enters the lookups for entities,
    // locations and colonies but not the one for factories. A second entity with the same id takes
    // over the entry.
    if (auto* ofThisKind = as<typename Lookup::mapped_type::WeakTarget>(&entity)) {
        lookup[entity.id()] = ofThisKind;
    }
}

/// The id is no way to the entry: a record may have changed it since.
template <class Lookup>
void strike(Lookup& lookup, const WorldEntity& entity) {
    // Comparing addresses also spares an entry that another entity with the same id has taken
    // over. The price is a walk through the whole lookup.
    std::erase_if(lookup, [&](const auto& entry) { return entry.second.get() == &entity; });
}

template <class Kind>
void readRecords(ByteReader& in, EntityManager& registry) {
    for (std::size_t left = in.checkCount(in.read<std::int32_t>(), Location::RECORD_SIZE); left > 0; --left) {
        const Ref<Kind> location = make<Kind>();
        // Must come before the registration, which uses the id and the position that the record
        // brings.
        location->read(in);
        registry.addEntity(location);
    }
}

template <class Kind>
std::vector<Kind*> allOfKind(const SafeList<Ref<WorldEntity>>& entities) {
    std::vector<Kind*> found;
    for (WorldEntity* entity : entities) {
        if (Kind* ofThisKind = as<Kind>(entity)) {
            found.push_back(ofThisKind);
        }
    }
    return found;
}

template <class Kind>
void writeRecords(ByteWriter& out, const std::vector<Kind*>& locations) {
    out.write<std::int32_t>(static_cast<std::int32_t>(locations.size()));
    for (const Kind* location : locations) {
        location->write(out);
    }
}

} // namespace

void EntityManager::addEntity(const Ref<WorldEntity>& entity, bool chunkRegistration) {
    // A repeated call has no effect, so `onRegistered` does not run again for an entity that is
    // already listed.
    if (!entity->valid() || mEntities.contains(entity)) {
        return;
    }
    mEntities.add(entity);
    // Runs before the lookups are filled, so the entity cannot yet be found here by its own id.
    entity->onRegistered();
    enter(mEntitiesById, *entity);
    enter(mLocations, *entity);
    enter(mFactories, *entity);
    enter(mColonies, *entity);
    if (chunkRegistration) {
        ChunkManager::instance().addChunkObject(*entity, entity->pos().x, entity->pos().z, CHUNK_RADIUS);
    }
}

void EntityManager::removeEntity(WorldEntity& entity) {
    // The lookups are searched only if the entity was really in the list.
    if (mEntities.remove(&entity)) {
        strike(mEntitiesById, entity);
        strike(mLocations, entity);
        strike(mFactories, entity);
        strike(mColonies, entity);
    }
}

WorldEntity* EntityManager::getEntity(int id) const {
    return findIn(mEntitiesById, id);
}

Location* EntityManager::getLocation(int id) const {
    return findIn(mLocations, id);
}

Factory* EntityManager::getFactory(int id) const {
    return findIn(mFactories, id);
}

Colony* EntityManager::getColony(int id) const {
    return findIn(mColonies, id);
}

std::string EntityManager::getName(int id) const {
    const WorldEntity* entity = getEntity(id);
    return entity ? entity->name() : std::string();
}

void EntityManager::read(ByteReader& in) {
    // Colonies first: a factory joins its colony as it is registered.
    readRecords<Colony>(in, *this);
    readRecords<Factory>(in, *this);
}

void EntityManager::write(ByteWriter& out) const {
    const std::vector<Factory*> factories = allOfKind<Factory>(mEntities);
    // The colony ids are worked out again before the first record goes out, so that the factories'
    // records carry current ones.
    for (Factory* factory : factories) {
        factory->recalcColonyId();
    }
    // Colonies go first because `read` expects them there.
    writeRecords(out, allOfKind<Colony>(mEntities));
    writeRecords(out, factories);
}

void EntityManager::update() {
    mEntities.forEach([](WorldEntity& entity) {
        if (entity.active()) {
            entity.update();
        }
    });
}

void EntityManager::onDispose() {
    // Emptied first, so that the entities need not be searched for one by one as they go.
    std::vector<Ref<WorldEntity>> entities(mEntities.begin(), mEntities.end());
    // The local vector holds its own references, so clearing the members destroys no entity before
    // `killArray` gets to it.
    mEntities.clear();
    mEntitiesById.clear();
    mLocations.clear();
    mFactories.clear();
    mColonies.clear();
    killArray(entities);
    BaseObject::onDispose();
}

} // namespace quellan
