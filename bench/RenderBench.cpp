/*
 * Measures how long the render manager takes to draw 1000 mesh nodes that share one loaded mesh,
 * and reports the draws per frame.
 */
#include <memory>

#include "Allocations.h"
#include "harness/SampleMeshes.h"
#include "harness/TestGpu.h"
#include "system/basic/ObjectHeap.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan::bench {
namespace {

/// The target: no allocation, and under a millisecond.
void draw1000MeshNodes(benchmark::State& state) {
    {
        const test::TestGpu gpu;
        RenderManager& manager = RenderManager::instance();
        manager.setRendererCamera(std::make_shared<PerspectiveCamera>());
        const auto data = make<MeshData>("triangle.3do");
        data->load(test::triangleMesh());
        for (int i = 0; i < 1000; ++i) {
            const auto mesh = make<Mesh3D>(data);
            // Gives the nodes x positions from 0 to 999, so that no two coincide.
            mesh->base().pos.x = i;
            manager.addRenderChild(mesh);
        }
        measure(state, [&] { manager.draw(); });
        // The quotient is an average over the frames that the manager has counted.
        state.counters["draws"] = static_cast<double>(gpu.counters().draws) / manager.frameCount();
    }
    // Stands outside the block, so that the local handles and the test GPU are gone by now.
    shutDownObjects();
}
BENCHMARK(draw1000MeshNodes)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace quellan::bench
