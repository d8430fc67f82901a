#include <gtest/gtest.h>

#include <string>
#include <string_view>
#include <vector>

#include "harness/FakeClock.h"
#include "harness/Warnings.h"
#include "platform/Picture.h"
#include "platform/Xml.h"
#include "system/browsergame/LocalRecord.h"
#include "system/load/AssetPath.h"
#include "system/load/BatchLoader.h"
#include "system/load/ByteArrayLoader.h"
#include "system/load/GFXLoader.h"
#include "system/load/LoadingManager.h"
#include "system/load/XMLLoader.h"
#include "system/utils/Globals.h"

namespace quellan::test {
namespace {

struct Loader : testing::Test {
    template <class Kind>
    Ref<Kind> start(std::string_view file) {
        auto loader = make<Kind>(file);
        loader->addXEventListener(Task::FINISHED_EVENT, Listener::unowned([this] { ++finished; }));
        loader->startTask();
        return loader;
    }

    FakeClock time;
    LoadingManager& cache = LoadingManager::instance();
    int finished = 0;
};

TEST_F(Loader, TwoLoadersShareOneFetchAndAThirdFinishesAtOnce) {
    Globals::instance().setValue("root", "https://cdn.example/");
    cache.fetcher().addMemoryFile("https://cdn.example/ui/a.xml", "<ui/>");
    start<XMLLoader>("ui/a.xml");
    start<XMLLoader>("ui/a.xml");
    EXPECT_EQ(finished, 0);

    time.frame();
    EXPECT_EQ(finished, 2);
    EXPECT_EQ(cache.getXML("ui/a.xml")->name, "ui");
    EXPECT_EQ(cache.getByteArray("ui/a.xml"), nullptr);

    EXPECT_FALSE(start<XMLLoader>("ui/a.xml")->valid());
    EXPECT_EQ(finished, 3);
    EXPECT_EQ(cache.totalBytes(), 5u);
}

TEST_F(Loader, AWaitingLoaderTakesOverFromOneThatIsDisposed) {
    cache.fetcher().addMemoryFile("a.dat", "abc");
    const auto first = start<ByteArrayLoader>("a.dat");
    start<ByteArrayLoader>("a.dat");
    first->dispose();

    time.frame();
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(asText(*cache.getByteArray("a.dat")), "abc");
}

TEST_F(Loader, EveryLoaderFindsTheDataEvenIfAnotherDropsIt) {
    cache.fetcher().addMemoryFile("a.dat", "abc");
    int found = 0;
    for (int i = 0; i < 2; ++i) {
        start<ByteArrayLoader>("a.dat")->addXEventListener(Task::FINISHED_EVENT, Listener::unowned([&] {
                                                               found += cache.hasData("a.dat");
                                                               cache.disposeData("a.dat");
                                                           }));
    }
    time.run(100);
    EXPECT_EQ(found, 2);
}

TEST_F(Loader, ABatchGoesOnPastBadFiles) {
    cache.fetcher().addMemoryFile("bad.png", "no picture");
    cache.fetcher().addMemoryFile("bad.xml", "<a>");
    cache.fetcher().addMemoryFile("good.png", platform::encodePng(platform::Picture::filled(2, 2)));
    cache.fetcher().addMemoryFile("raw.Atf", "raw");
    const auto batch = make<BatchLoader>();
    batch->addLoader(make<XMLLoader>("bad.xml"));
    for (const char* file : {"missing.png", "../good.png", "bad.png", "good.png", "raw.Atf"}) {
        batch->addLoader(make<GFXLoader>(file));
    }
    batch->addXEventListener(Task::FINISHED_EVENT, Listener::unowned([this] { ++finished; }));

    const ExpectWarning warning("Cannot load");
    batch->startTask();
    time.run(200);
    EXPECT_EQ(finished, 1);
    for (const char* file : {"bad.xml", "missing.png", "../good.png", "bad.png"}) {
        EXPECT_EQ(cache.getDataState(file), DataState::Unavailable) << file;
    }
    EXPECT_EQ(cache.getPicture("good.png")->width, 2);
    EXPECT_EQ(cache.getByteArray("raw.Atf")->size(), 3u);
}

TEST_F(Loader, BatchProgressStopsAtAHundredPercent) {
    const auto batch = make<BatchLoader>("some-load", 8);
    for (const char* file : {"ab", "cdef", "ghijkl"}) {
        cache.fetcher().addMemoryFile(file, file);
        batch->addLoader(make<ByteArrayLoader>(file));
    }
    std::vector<double> progress;
    batch->addXEventListener(BatchLoader::EVENT_PROGRESS,
                             Listener::unowned([&](XEvent& event) { progress.push_back(event.data.toNumber()); }));
    batch->startTask();
    time.run(100);
    EXPECT_EQ(progress, (std::vector<double>{25, 75, 100}));
    EXPECT_EQ(batch->getLoadedBytes(), 12);
}

TEST_F(Loader, ANamedBatchMeasuresItselfAgainstItsLastRun) {
    LocalRecord::instance().read("context");
    cache.fetcher().addMemoryFile("a.dat", "four");
    std::vector<double> progress;
    for (int run = 0; run < 2; ++run) {
        const auto batch = make<BatchLoader>("some-load", 400);
        batch->addLoader(make<ByteArrayLoader>("a.dat"));
        batch->addXEventListener(BatchLoader::EVENT_PROGRESS,
                                 Listener::unowned([&](XEvent& event) { progress.push_back(event.data.toNumber()); }));
        batch->startTask();
        time.frame();
        cache.disposeData("a.dat");
    }
    EXPECT_EQ(progress, (std::vector<double>{1, 100}));
}

TEST(AssetPath, NoPathLeavesTheRoot) {
    for (const char* path : {"/etc/passwd", "..", "map/../../x", "./../x", "a//../../x", "http://evil.example/x",
                             "file:///x", "..\\x", "%2e%2e/x", "a\nb"}) {
        EXPECT_FALSE(assetAddress(path)) << path;
    }
    EXPECT_FALSE(assetAddress(std::string_view("a\0b", 3)));
    EXPECT_EQ(assetAddress("mesh/../map/a..b.dat"), "mesh/../map/a..b.dat");
}

} // namespace
} // namespace quellan::test
