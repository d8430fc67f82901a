#include <gtest/gtest.h>

#include <initializer_list>
#include <string>
#include <vector>

#include "harness/FakeClock.h"
#include "harness/SampleMeshes.h"
#include "harness/TestGpu.h"
#include "harness/Warnings.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/gfx/texture/TextureCube.h"
#include "system/gfx/texture/TextureFile.h"
#include "system/load/BatchLoader.h"
#include "system/load/CubeTextureLoader.h"
#include "system/load/LoadingManager.h"
#include "system/load/MeshLoader.h"
#include "system/load/SpriteSheetLoader.h"
#include "system/load/TextureLoader.h"

namespace quellan::test {
namespace {

using Files = std::vector<std::string>;

struct GraphicsLoading : testing::Test {
    void addTexture(const char* path, bool cube = false) {
        const Bytes pixels(cube ? 24 : 4);
        cache.fetcher().addMemoryFile(path, writeTextureFile({.cube = cube, .data = pixels}));
    }

    void addAtlas(const char* path) { cache.fetcher().addMemoryFile(path, writeAtlasFile({"page.png", 1, 1, {}})); }

    /// Runs the loaders to their end, and returns the files that failed.
    Files run(std::initializer_list<Ref<BaseLoader>> loaders) {
        const auto batch = make<BatchLoader>();
        for (const auto& loader : loaders) {
            batch->addLoader(loader);
        }
        batch->addXEventListener(Task::FINISHED_EVENT, {batch, &BatchLoader::dispose});
        batch->startTask();
        time.run(500);
        EXPECT_FALSE(batch->valid()) << "The batch is still waiting";
        Files failed;
        for (const auto& loader : loaders) {
            if (loader->failed()) {
                failed.push_back(loader->getFilePath());
            }
        }
        return failed;
    }

    FakeClock time;
    TestGpu gpu;
    LoadingManager& cache = LoadingManager::instance();
};

TEST_F(GraphicsLoading, AnAtlasFindsItsPageBesideItAndWaitsForItOnlyWhenForced) {
    addAtlas("lazy/a.atlas");
    addAtlas("forced/a.atlas");
    addTexture("forced/page.atf");
    EXPECT_EQ(run({make<SpriteSheetLoader>("lazy/a.atlas"), make<SpriteSheetLoader>("forced/a.atlas", true)}), Files{});

    EXPECT_TRUE(cache.getSpriteSheet("lazy/a.atlas")->getSheetTexture()->sleeping());
    EXPECT_EQ(cache.getSpriteSheet("forced/a.atlas")->getSheetTexture(), cache.getTexture("forced/page.atf"));
    EXPECT_TRUE(cache.getTexture("forced/page.atf")->ready());

    cache.fetcher().addMemoryFile("other/a.atlas", writeAtlasFile({"../forced/page.png", 1, 1, {}}));
    EXPECT_EQ(run({make<SpriteSheetLoader>("other/a.atlas", true)}), Files{});
    EXPECT_EQ(cache.getSpriteSheet("other/a.atlas")->getSheetTexture(), cache.getTexture("forced/page.atf"))
        << "a shared page is held once";
}

TEST_F(GraphicsLoading, TexturesAreCachedUntilDisposed) {
    addTexture("flat.atf");
    addTexture("sky.atf", true);
    EXPECT_EQ(run({make<TextureLoader>("flat.atf"), make<CubeTextureLoader>("sky.atf")}), Files{});
    EXPECT_TRUE(cache.getTextureCube("sky.atf")->ready());

    const Ref<Texture2D> first = cache.getTexture("flat.atf");
    EXPECT_TRUE(first->ready());
    cache.disposeTex("flat.atf");
    EXPECT_FALSE(first->valid());
    EXPECT_FALSE(cache.getTexture("flat.atf")->ready());
}

TEST_F(GraphicsLoading, AMeshComesFromItsFileOrWithoutAFetchFromGivenBytes) {
    const Bytes file = writeMeshFile(triangleMesh());
    cache.fetcher().addMemoryFile("fetched.3do", file);
    cache.fetcher().addMemoryFile("junk.3do", "junk");
    const ExpectWarning warning("junk.3do");
    EXPECT_EQ(run({make<MeshLoader>("fetched.3do"), make<MeshLoader>("given.3do", file), make<MeshLoader>("junk.3do")}),
              Files{"junk.3do"});
    EXPECT_TRUE(cache.getMeshData("fetched.3do")->ready());
    EXPECT_TRUE(cache.getMeshData("given.3do")->ready());
}

TEST_F(GraphicsLoading, AMeshCanBeMadeAgainFromItsCachedFile) {
    const Bytes file = writeMeshFile(triangleMesh());
    cache.fetcher().addMemoryFile("twice.3do", file);
    for (int use = 0; use < 2; ++use) {
        const Ref<MeshData> mesh = cache.getMeshData("twice.3do");
        time.run(100);
        EXPECT_TRUE(mesh->ready());
        EXPECT_EQ(*cache.getByteArray("twice.3do"), file);
        cache.disposeData(LoadingManager::meshKey("twice.3do"));
    }
}

TEST_F(GraphicsLoading, NoBadFileLeavesABatchWaiting) {
    cache.fetcher().addMemoryFile("junk.atf", "junk");
    cache.fetcher().addMemoryFile("junk.atlas", "junk");
    addAtlas("pageless.atlas");
    const ExpectWarning warning;
    EXPECT_EQ(run({make<TextureLoader>("missing.atf"), make<TextureLoader>("missing.atf"),
                   make<TextureLoader>("junk.atf"), make<CubeTextureLoader>("nosky.atf"),
                   make<SpriteSheetLoader>("junk.atlas"), make<SpriteSheetLoader>("pageless.atlas", true)}),
              (Files{"missing.atf", "missing.atf", "junk.atf", "nosky.atf", "junk.atlas", "pageless.atlas"}));
}

} // namespace
} // namespace quellan::test
