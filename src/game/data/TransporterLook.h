#pragma once

#include <string>
#include <vector>

namespace quellan {

/// A light on a transporter: its offsets along the vehicle's axes and its size, in world units.
struct TransporterFlare {
    double fw = 0;
    double up = 0;
    double ri = 0;
    double size = 0;

    bool isFront() const { return fw > 0; }
};

/// How a type of transporter appears in the world.
struct TransporterLook {
    /// The mesh file, within "mesh/".
    std::string file;
    std::vector<TransporterFlare> flares;

    /// A type that has no look of its own gets that of type 1.
    static const TransporterLook& of(int type);
    /// The factor that brings the type's mesh to its size among the others.
    static double sizeOf(int type);
};

} // namespace quellan
