/*
 * Builds test maps straight in the shared managers. Locations and tracks are handed to their
 * manager and returned by reference, and a location takes its height from the map at that moment.
 * A test that shapes the ground should therefore do so before it places anything.
 */
#include "harness/game/TestMap.h"

#include <vector>

#include "game/world/terrain/MapData.h"

namespace quellan::test {
namespace {

template <class Kind>
Kind& addLocation(int id, LocationType type, double x, double z, int colonyId) {
    const Ref<Kind> location = make<Kind>();
    location->setId(id);
    location->setType(enumValue(type));
    location->setColonyId(colonyId);
    location->setPos(x, MapData::instance().getHeight(x, z), z);
    EntityManager::instance().addEntity(location);
    // The local Ref ends here, so the reference relies on the entity manager to keep the location
    // alive.
    return *location;
}

} // namespace

Colony& addColony(int id, double x, double z) {
    return addLocation<Colony>(id, LocationType::COLONY, x, z, 0);
}

Factory& addFactory(int id, LocationType type, double x, double z, int colonyId) {
    return addLocation<Factory>(id, type, x, z, colonyId);
}

Track& addTrack(int origin, int destination) {
    const Ref<Track> track = make<Track>(origin, destination);
    track->calc();
    TrackManager::instance().addTrack(track);
    return *track;
}

void shapeGround(const std::function<double(int x, int z)>& height) {
    constexpr int EDGE = HeightField::HALF_TILES;
    std::vector<TerrainVertex> vertices;
    vertices.reserve(HeightField::NUM_VERTICES * HeightField::NUM_VERTICES);
    // Vertices go in row by row, with x running fastest and both edges included, which makes 2 *
    // EDGE + 1 per row.
    for (int z = -EDGE; z <= EDGE; ++z) {
        for (int x = -EDGE; x <= EDGE; ++x) {
            vertices.push_back({Float3::from({double(x), height(x, z), double(z)})});
        }
    }
    MapData::instance().setVertices(vertices);
}

} // namespace quellan::test
