#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "support/Bytes.h"

namespace quellan::standin {

/// The place of a colony or a factory.
struct Site {
    static constexpr int COLONY = 0;

    int id = 0;
    /// `COLONY`, or the kind of factory.
    int kind = COLONY;
    /// A colony names itself.
    int colonyId = 0;
    double x = 0;
    double z = 0;
    /// The costs of the track to each neighbour.
    std::map<int, double> tracks;

    bool isColony() const { return kind == COLONY; }
};

/// What a server has to know of a map: its sites and the tracks between them.
class Map {
public:
    explicit Map(std::string name) : mName(std::move(name)) {}

    /// Reads the objects and tracks of a map file (docs/file-formats.md). Throws `FormatError`.
    static Map read(std::string name, ByteView file);
    /// Reads the first map, by name, of a folder of baked assets. Throws when there is none, or it is damaged.
    static Map load(const std::filesystem::path& assets);

    void addSite(Site site);
    void addTrack(int from, int to, double costs);

    const std::string& name() const { return mName; }
    const std::map<int, Site>& sites() const { return mSites; }
    const Site& site(int id) const { return mSites.at(id); }
    /// In the order of the file, which gives them their names.
    const std::vector<int>& colonies() const { return mColonies; }
    /// Differs between maps on which one round could not go on.
    std::string fingerprint() const;

    /// The sites after `from` on the cheapest way to `to`, over tracks that touch the network. Empty without a way.
    std::vector<int> findWay(int from, int to, const std::set<int>& network) const;

private:
    std::string mName;
    std::map<int, Site> mSites;
    std::vector<int> mColonies;
};

} // namespace quellan::standin
