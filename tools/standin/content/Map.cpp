/*
 * Builds a graph of sites and tracks from a compressed map file and finds the cheapest ways
 * through it. load() picks the file and read() unpacks it, locates the blocks and feeds their
 * records to addSite() and addTrack(), which refuse inconsistent data. Sites have to be added
 * before the tracks that join them. findWay() relies on the positive costs that addTrack()
 * enforces.
 */
#include "standin/content/Map.h"

#include <fmt/core.h>

#include <bit>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <system_error>
#include <tuple>
#include <utility>

#include "standin/wire/Secrets.h"
#include "support/Compression.h"

namespace quellan::standin {
namespace {

constexpr int OBJECTS_BLOCK = 2;
constexpr int TRACKS_BLOCK = 3;
constexpr std::size_t EXPECTED_FILE_SIZE = 72 << 20;
constexpr std::size_t SITE_RESERVED_BYTES = 124;
constexpr std::size_t TRACK_CURVE_BYTES = 25;
constexpr std::size_t TRIANGLE_BYTES = 6;
constexpr std::size_t VERTEX_BYTES = 32;

ByteReader findBlock(ByteView content, int type) {
    ByteReader in(content, std::endian::little);
    in.read<std::int32_t>(); // The version.
    // The second field of the header says where the directory lies: a count, then a type and an
    // offset for each block.
    in.seek(in.read<std::uint32_t>());
    for (auto count = in.read<std::uint32_t>(); count > 0; --count) {
        const auto blockType = in.read<std::int32_t>();
        const auto offset = in.read<std::uint32_t>();
        if (blockType == type) {
            in.seek(offset);
            return in;
        }
    }
    throw FormatError("a block is missing");
}

// Reads one counted list and leaves the reader just behind it, which is how a second call gets the
// next list. Fields have to be read in file order, even unused ones, as each read moves the
// position.
void readSites(ByteReader& in, Map& map) {
    for (auto count = in.read<std::uint32_t>(); count > 0; --count) {
        Site site;
        site.kind = in.read<std::int32_t>();
        site.id = in.read<std::int32_t>();
        site.x = in.read<float>();
        in.read<float>(); // The height.
        site.z = in.read<float>();
        in.read<float>(); // The rotation.
        site.colonyId = in.read<std::int32_t>();
        in.readBytes(SITE_RESERVED_BYTES);
        map.addSite(site);
    }
}

void readTracks(ByteReader& in, Map& map) {
    for (auto count = in.read<std::uint32_t>(); count > 0; --count) {
        const auto from = in.read<std::int32_t>();
        const auto to = in.read<std::int32_t>();
        in.readBytes(TRACK_CURVE_BYTES);
        map.addTrack(from, to, in.read<float>());
        const auto triangles = in.read<std::uint16_t>();
        const auto vertices = in.read<std::uint16_t>();
        // The mesh varies in length and has to be skipped exactly to reach the next track: 2
        // triangles and 4 vertices take 2 * 6 + 4 * 32 = 140 bytes.
        in.readBytes(triangles * TRIANGLE_BYTES + vertices * VERTEX_BYTES);
    }
}

std::filesystem::path findMapFile(const std::filesystem::path& folder) {
    // Directory iteration has no fixed order; the sorted set makes the choice repeatable.
    std::set<std::filesystem::path> files;
    std::error_code missing;
    // With the error code, a folder that cannot be opened yields no entries instead of throwing,
    // and so ends in the message below.
    for (const auto& entry : std::filesystem::directory_iterator(folder, missing)) {
        if (entry.path().extension() == ".dat") {
            files.insert(entry.path());
        }
    }
    if (files.empty()) {
        throw std::runtime_error(fmt::format("there is no map in {}; bake the assets first", folder.string()));
    }
    return *files.begin();
}

} // namespace

Map Map::read(std::string name, ByteView file) {
    const Bytes content = uncompress(file, EXPECTED_FILE_SIZE);
    Map map(std::move(name));
    ByteReader objects = findBlock(content, OBJECTS_BLOCK);
    readSites(objects, map); // The colonies,
    readSites(objects, map); // and the factories.
    ByteReader tracks = findBlock(content, TRACKS_BLOCK);
    readTracks(tracks, map);
    return map;
}

Map Map::load(const std::filesystem::path& assets) {
    const std::filesystem::path path = findMapFile(assets / "map");
    std::ostringstream file;
    file << std::ifstream(path, std::ios::binary).rdbuf();
    try {
        return read(path.stem().string(), asBytes(file.view()));
    } catch (const FormatError& error) {
        throw FormatError(fmt::format("{}: {}", path.string(), error.what()));
    }
}

void Map::addSite(Site site) {
    if (site.id <= 0 || mSites.contains(site.id)) {
        throw FormatError("a location has no id of its own");
    }
    // A colony's own id replaces whatever colony id the record held. `mColonies` keeps the order
    // of adding, which `mSites`, sorted by id, loses.
    if (site.isColony()) {
        site.colonyId = site.id;
        mColonies.push_back(site.id);
    }
    mSites[site.id] = site;
}

void Map::addTrack(int from, int to, double costs) {
    if (!mSites.contains(from) || !mSites.contains(to) || !std::isfinite(costs) || costs <= 0) {
        throw FormatError("a track leads nowhere");
    }
    // Stored at both ends, so a track can be used in either direction. A second track between the
    // same two sites replaces the costs of the first.
    mSites[from].tracks[to] = costs;
    mSites[to].tracks[from] = costs;
}

std::string Map::fingerprint() const {
    std::string outline = mName;
    for (const auto& [id, site] : mSites) {
        // A colony 5 with one track to site 7 adds `;5 0 5,7`. Costs and coordinates are left out,
        // so changing them alone keeps the fingerprint. The maps are sorted, so the order of
        // adding does not matter here.
        outline += fmt::format(";{} {} {}", id, site.kind, site.colonyId);
        for (const auto& [neighbour, costs] : site.tracks) {
            outline += fmt::format(",{}", neighbour);
        }
    }
    return secrets::fingerprint(outline);
}

std::vector<int> Map::findWay(int from, int to, const std::set<int>& network) const {
    std::map<int, int> cameFrom;
    // Dijkstra's algorithm: entries are costs so far, site and the site before it, and the set
    // yields the cheapest first. Equal costs go to the lower site id, so the result is repeatable.
    std::set<std::tuple<double, int, int>> frontier{{0, from, from}};
    while (!frontier.empty() && !cameFrom.contains(to)) {
        const auto [costs, here, previous] = frontier.extract(frontier.begin()).value();
        // The first entry taken for a site is its cheapest; later ones are passed over. If 1 to 2
        // costs 5, but 1 to 3 costs 1 and 3 to 2 costs 2, site 2 is settled from 3 at 3, and the
        // way is 3, 2.
        if (!cameFrom.emplace(here, previous).second) {
            continue;
        }
        for (const auto& [next, trackCosts] : site(here).tracks) {
            // One end in the network is enough, so a way may start or end just outside it, but
            // cannot use a track between two outside sites.
            if (network.contains(here) || network.contains(next)) {
                frontier.emplace(costs + trackCosts, next, here);
            }
        }
    }

    std::vector<int> way;
    // Walks back from the goal. If it was not reached, or is `from` itself, the loop ends at once
    // and the way stays empty.
    for (int step = to; step != from && cameFrom.contains(step); step = cameFrom[step]) {
        way.insert(way.begin(), step);
    }
    return way;
}

} // namespace quellan::standin
