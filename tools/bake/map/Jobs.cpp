// Bakes the map from its plan: the map file, its description for the game server, and the mini map.

#include <fmt/core.h>

#include <stdexcept>
#include <vector>

#include "bake/frame/Job.h"
#include "bake/map/Landscape.h"
#include "bake/map/MiniMap.h"
#include "bake/map/Painter.h"
#include "bake/map/Props.h"
#include "bake/map/Surveyor.h"
#include "bake/toolbox/Encoding.h"
#include "game/world/data/Track.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Factory.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/MapData.h"
#include "game/world/terrain/Save.h"
#include "support/Compression.h"

namespace quellan::bake::map {

namespace {

constexpr const char* PLAN = "map/quellan.map";
constexpr int COMPRESSION = 4;

/// Holds the client's world model for as long as it lives. No other job may use the client's objects, which know
/// nothing of threads.
class WorldModel {
public:
    // Order matters: onGround reads its heights from MapData, so the vertices go in before the
    // first site is placed. Tracks refer to sites by id and come last.
    WorldModel(const std::vector<TerrainVertex>& vertices, const Settlement& settlement) {
        ChunkManager::instance().init();
        MapData::instance().setVertices(vertices);
        for (const Site& site : settlement.sites) {
            addLocation(site);
        }
        for (const Link& link : settlement.links) {
            // A link holds positions in settlement.sites, while a track wants the ids of those
            // sites.
            const Ref<Track> track = make<Track>(settlement.sites[link.from].id, settlement.sites[link.to].id,
                                                 onGround(link.course.p1), onGround(link.course.p2));
            track->calc();
            TrackManager::instance().addTrack(track);
        }
    }
    // A copy would shut the shared objects down a second time when it is destroyed.
    WorldModel(const WorldModel&) = delete;
    WorldModel& operator=(const WorldModel&) = delete;
    ~WorldModel() { shutDownObjects(); }

private:
    static V3D onGround(Spot spot) { return MapData::instance().getHeightV3D({spot.x, 0, spot.z}); }

    static void addLocation(const Site& site) {
        // Naming the base type on one branch gives both branches a common type.
        const Ref<Location> location = site.isColony() ? Ref<Location>(make<Colony>()) : make<Factory>();
        location->setId(site.id);
        location->setType(site.type);
        location->setPos(site.spot.x, onGround(site.spot).y, site.spot.z);
        location->setRotation(static_cast<float>(site.rotation));
        EntityManager::instance().addEntity(location);
    }
};

// Reports a failed survey at the plan's seed line, so that the message points at something the
// user can change. Exceptions other than runtime_error pass through. No return follows fail, which
// must therefore not return.
Settlement settle(const Source& source, const Plan& plan, const Field& heights) {
    try {
        return Surveyor::settle(plan, heights);
    } catch (const std::runtime_error& error) {
        source.fail(plan.seedLine, fmt::format("{}: move it, or try another seed", error.what()));
    }
}

void bakeMap(const Workbench& bench) {
    const Source source = bench.read(PLAN);
    const Plan plan = Plan::read(source);
    Field heights = shapeLandscape(plan);
    const Settlement settlement = settle(source, plan, heights);
    // Has to come before the mini map, the vertices and the props, which all read heights and must
    // agree on the graded ground.
    settlement.grade(heights);
    bench.write("compress/minimap.atf", encodeTexture(drawMiniMap(heights), {TextureFormat::DXT1}));

    // Not mentioned again, yet it must stay a named variable: both Save calls below work without
    // getting it as an argument, and an unnamed temporary would shut the world down at the end of
    // this statement. The destructor also clears the world when a later step throws.
    const WorldModel model(paintVertices(heights, settlement, plan.seed), settlement);
    const Bytes container = Save::createContainer(scatterProps(heights, settlement, plan.seed));
    // The plan's stem names both results, so map/quellan.map becomes map/quellan.dat and
    // map/quellan.json.
    bench.write("map/" + source.stem() + ".dat", compress(container, COMPRESSION));
    bench.write("map/" + source.stem() + ".json", Save::createMapJSON().toJson());
}

} // namespace

void addJobs(JobList& jobs) {
    // The last list names sources outside this folder that also shape the result.
    jobs.add({"map",
              {PLAN},
              bakeMap,
              {"tools/bake/ground/PropKinds.h", "src/game/world/terrain/Save.cpp", "src/game/world/data/TrackCurve.cpp",
               "src/game/world/data/TrackRibbon.cpp"}});
}

} // namespace quellan::bake::map
