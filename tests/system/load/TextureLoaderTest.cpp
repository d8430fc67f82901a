#include "system/load/TextureLoader.h"

#include <gtest/gtest.h>

#include "harness/FakeClock.h"
#include "harness/TestGpu.h"
#include "harness/Warnings.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/gfx/texture/TextureCube.h"
#include "system/gfx/texture/TextureFile.h"
#include "system/load/BatchLoader.h"
#include "system/load/CubeTextureLoader.h"
#include "system/load/LoadingManager.h"
#include "system/load/SpriteSheetLoader.h"

namespace quellan::test {
namespace {

using Files = std::vector<std::string>;

struct TextureLoading : testing::Test {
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
        return batch->failedFiles();
    }

    FakeClock time;
    TestGpu gpu;
    LoadingManager& cache = LoadingManager::instance();
};

TEST_F(TextureLoading, AnAtlasFindsItsPageBesideItAndWaitsForItOnlyWhenForced) {
    addAtlas("lazy/a.atlas");
    addAtlas("forced/a.atlas");
    addTexture("forced/page.atf");
    EXPECT_EQ(run({make<SpriteSheetLoader>("lazy/a.atlas"), make<SpriteSheetLoader>("forced/a.atlas", true)}), Files{});

    EXPECT_TRUE(cache.getSpriteSheet("lazy/a.atlas")->getSheetTexture()->sleeping());
    EXPECT_EQ(cache.getSpriteSheet("forced/a.atlas")->getSheetTexture(), cache.getTexture("forced/page.atf"));
    EXPECT_TRUE(cache.getTexture("forced/page.atf")->ready());
}

TEST_F(TextureLoading, TexturesAreCachedUntilDisposed) {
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

TEST_F(TextureLoading, NoBadFileLeavesABatchWaiting) {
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
