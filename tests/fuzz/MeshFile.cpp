// The input is an inflated container, so that mutations reach the reader rather than the checksum.

#include "system/gfx/mesh/MeshFile.h"

#include <cstddef>
#include <cstdint>
#include <vector>

#include "fuzz/Fuzz.h"
#include "harness/SampleMeshes.h"
#include "support/Compression.h"
#include "system/basic/ObjectHeap.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/load/LoadingManager.h"

using namespace quellan;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        const MeshFile file = readMeshContainer({data, size});
        const Ref<MeshData> plain = make<MeshData>("mesh/a.3do");
        // Registered under its file name, the same one that the attachment in the second seed
        // names, before the merged mesh is loaded.
        LoadingManager::instance().addData(LoadingManager::meshKey(plain->fileName()), Ref<BaseObject>(plain));
        plain->load(file);
        // The same file is loaded a second time with the flag set, so one input goes through both
        // ways of loading.
        make<MeshData>("mesh/merged.3do", true)->load(file);
        make<Mesh3D>(plain)->testHit(V3D::Z_AXIS, {0.2, 0.2, -1}, true);
    } catch (const FormatError&) {
    }
    shutDownObjects();
    return 0;
}

std::vector<Bytes> test::fuzzSeeds() {
    // The attachment has one of its own, so the second seed also covers nesting. The first is the
    // bare triangle.
    const MeshAttachment part{"mesh/a.3do", 2, {1, 2, 3}, {0, 90, 0}, {{.file = "mesh/b.3do"}}};
    return {uncompress(writeMeshFile(triangleMesh())), uncompress(writeMeshFile(triangleMesh({part})))};
}
