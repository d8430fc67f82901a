/*
 * Tests the manager's life cycle and the state it keeps while drawing. The first tests start it by
 * hand, with and without an available context; the others use a fixture with a running GPU that
 * produces no pixels, and read events, counters and context state. Events are logged into a
 * string, which shows their order as well as their presence. Time passes only through the fake
 * clock, so starting up and recovering from a loss can be checked at chosen moments.
 */
#include <gtest/gtest.h>

#include <array>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "harness/FakeServer.h"
#include "harness/Warnings.h"
#include "platform/gpu/GpuLayer.h"
#include "system/app/SystemMessage.h"
#include "system/gfx/GfxTestTools.h"
#include "system/gfx/texture/RenderTexture.h"
#include "system/load/Task.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

using platform::GpuProfile;
using platform::GpuRefusal;

// The listener keeps a reference to the log and the bare pointer to the entry, so both must
// outlive the manager's events; the callers pass literals.
void record(EventType type, std::string& log, const char* entry) {
    RenderManager::instance().addXEventListener(type, Listener::unowned([&log, entry] { log += entry; }));
}

TEST(RenderManagerStart, CallsBackInALaterFrameAndThenFinishes) {
    FakeClock clock;
    std::string log;
    RenderManager& manager = RenderManager::instance();
    record(Task::FINISHED_EVENT, log, "finished");
    manager.setGpuLayer(platform::makeNullLayer());
    manager.init(Callback<>::unowned([&] {
        // The placeholder texture must be usable by the time the callback runs.
        log += BaseTexture::dummy()->ready() ? "callback " : "early ";
        manager.setClearColor(0);
    }));
    EXPECT_EQ(log, "");
    EXPECT_FALSE(manager.isContextValid());

    clock.run(50);
    EXPECT_EQ(log, "callback finished");
    // The colour set in the callback does not last: once the start has finished, the clear colour
    // is this grey.
    EXPECT_EQ(manager.clearColor(), 0x7F7F7Fu);
    EXPECT_EQ(manager.renderTarget()->width(), 1280);
}

TEST(RenderManagerStart, ARefusedContextEndsInAMessageAndAReport) {
    FakeClock clock;
    FakeServer server;
    for (const auto& [refusal, key] : {std::pair{GpuRefusal::USER_DISABLED, "SID_RENDERER_USER_DISABLED"},
                                       std::pair{GpuRefusal::OLD_DRIVER, "SID_RENDERER_OLD_DRIVER"},
                                       std::pair{GpuRefusal::UNAVAILABLE, "SID_RENDERER_UNAVAILABLE"}}) {
        RenderManager& manager = RenderManager::instance();
        manager.setGpuLayer(platform::makeNullLayer(GpuProfile::STANDARD, refusal));
        manager.init(Callback<>::unowned([] { ADD_FAILURE() << "start-up went on"; }));
        // Enabling the manager must not make it draw without a context, so the frame count stays
        // at 0.
        manager.setEnable(true);
        clock.run(50);
        manager.draw();

        EXPECT_EQ(SystemMessage::shownText(), Loca::translate(key));
        EXPECT_EQ(manager.frameCount(), 0u);
        // The manager is shared, so it has to be disposed before the next round can start it with
        // another refusal.
        manager.dispose();
    }
    EXPECT_EQ(server.count("clientlog/log"), 3);
    EXPECT_TRUE(server.lastParams("clientlog/log")["logType"] == 2);
    EXPECT_TRUE(server.lastParams("clientlog/log")["data"]["profile"] == "standard");
}

struct RenderManagerTest : testing::Test {
    FakeClock clock;
    TestGpu gpu{TestGpu::NO_PIXELS, 1024, 768};
    RenderManager& manager = RenderManager::instance();
    std::string log;
};

TEST_F(RenderManagerTest, DrawsOnlyWhenItCanAndResizesFirst) {
    record(RenderManager::RESIZE_EVENT, log, "resize ");
    record(RenderManager::CLEAR_EVENT, log, "clear ");
    record(RenderManager::PRESENT_EVENT, log, "present");
    drawEachFrame([this] { log += "draw "; });

    // Drawing is prevented in three ways, one at a time: disabled, deactivated, and a window
    // without width. Each is undone before the next, so no case hides behind another.
    manager.setEnable(false);
    manager.draw();
    manager.setEnable(true);
    manager.onDeactivate();
    manager.draw();
    manager.onActivate();
    gpu.window().resize(0, 600);
    manager.draw();
    EXPECT_EQ(log, "");

    gpu.window().resize(800, 600);
    manager.draw();
    // The size change is handled inside the draw, before clearing, so the frame already has the
    // new size.
    EXPECT_EQ(log, "resize clear draw present");
    EXPECT_EQ(gpu.context().backBuffer()->layout().width, 800);
    EXPECT_EQ(gpu.counters().presents, 1);
}

TEST_F(RenderManagerTest, ALostContextIsReplacedHalfASecondLater) {
    record(RenderManager::RECREATE_EVENT, log, "recreate");
    gpu.context().lose();
    manager.draw();
    // At 450 ms the wait is not over: drawing yields no frame and the message is still shown. The
    // 100 ms added below pass the half second.
    clock.run(450);
    manager.draw();
    EXPECT_EQ(log, "");
    EXPECT_EQ(manager.frameCount(), 0u);
    EXPECT_EQ(SystemMessage::shownTitle(), Loca::translate("SID_CONTEXT_RECREATION"));

    clock.run(100);
    manager.draw();
    EXPECT_EQ(log, "recreate");
    EXPECT_EQ(manager.frameCount(), 1u);
    EXPECT_FALSE(SystemMessage::isShown());
}

TEST_F(RenderManagerTest, AStartWhileTheContextIsLostGoesOnWithTheNextOne) {
    int calls = 0;
    // The start cannot finish on the lost context, so its callback has to wait for the replacement
    // and must then run exactly once.
    gpu.context().lose();
    RenderManager::instance().init(Callback<>::unowned([&] { ++calls; }));
    clock.run(700);
    EXPECT_EQ(calls, 1);
}

TEST_F(RenderManagerTest, AShortListOfTexturesUnbindsTheOtherSlots) {
    RenderManager& manager = RenderManager::instance();
    const Ref<BaseTexture> ready = plainTexture(RED);
    const Ref<BaseTexture> empty = make<Texture2D>();
    manager.setTextures(ready, ready, ready);
    // The empty texture is not ready, so the placeholder takes its slot. Slot 2, filled by the
    // call before, is beyond the new list and must be cleared.
    manager.setTextureArray(std::array{empty.get(), ready.get()});
    EXPECT_EQ(manager.currentTextures()[0].get(), BaseTexture::dummy());
    EXPECT_EQ(manager.currentTextures()[1].get(), ready.get());
    EXPECT_FALSE(manager.currentTextures()[2]);
}

TEST_F(RenderManagerTest, ScissorsNestAndNeverVanish) {
    manager.pushScissorRectangle({10, 10, 100, 100});
    manager.pushScissorRectangle({50, 50, 100, 100});
    // The inner rectangle is cut to the outer one: 50 to 150 meets 10 to 110, which leaves 50 to
    // 110.
    EXPECT_EQ(gpu.context().state().scissor, (platform::ScissorBox{50, 50, 60, 60}));
    manager.popScissorRectangle();
    EXPECT_EQ(manager.getScissorRectangle(), (Rectangle{10, 10, 100, 100}));
    manager.popScissorRectangle();
    EXPECT_FALSE(gpu.context().state().scissored);

    manager.pushScissorRectangle({2000, 2000, 10, 10});
    // The rectangle lies wholly outside the 1024 x 768 window. What remains is a box of one pixel,
    // not an empty one.
    EXPECT_EQ(gpu.context().state().scissor, (platform::ScissorBox{0, 0, 1, 1}));
}

TEST_F(RenderManagerTest, AnErrorCostsNeitherTheOtherNodesNorThePicture) {
    drawEachFrame([this] {
        manager.pushAlpha(0.5);
        EXPECT_EQ(manager.pushAlpha(0.5), 0.25);
        manager.applyColorMatrix(M3D::createScaleMatrix(2, 2, 2));
        manager.pushScissorRectangle({1, 1, 5, 5});
        // Throws with alpha, colour matrix and scissor still changed. The manager has to undo all
        // three before the next node, which checks them.
        throw std::runtime_error("in a pass");
    });
    drawEachFrame([this] {
        log += "next ";
        EXPECT_EQ(manager.getAlpha(), 1);
        EXPECT_EQ(manager.colorMatrix(), M3D{});
        EXPECT_FALSE(gpu.context().state().scissored);
    });
    record(RenderManager::PRESENT_EVENT, log, "present");
    const ExpectWarning warning("in a pass");
    manager.draw();
    EXPECT_EQ(log, "next present");
}

TEST_F(RenderManagerTest, ConstantsHoldColoursAndMatrixColumns) {
    setFragmentColorAlpha(0, 0xFF00FF33, 0.5);
    const auto fragment = gpu.context().constants(ShaderKind::FRAGMENT);
    // Green 0xFF becomes 1 and blue 0x33 becomes 0.2. The alpha argument replaces the one in the
    // colour.
    EXPECT_EQ(std::vector(fragment.begin(), fragment.begin() + 4), (std::vector<float>{0, 1, 0.2F, 0.5}));

    setVertexConstantM3D(2, M3D::createTranslationMatrix(7, 8, 9));
    const auto vertex = gpu.context().constants(ShaderKind::VERTEX);
    // Register 2 starts at float 8. The translation sits in the fourth component of registers 2, 3
    // and 4, hence floats 11, 15 and 19.
    EXPECT_EQ((std::vector{vertex[11], vertex[15], vertex[19]}), (std::vector<float>{7, 8, 9}));
    // A matrix takes four registers, and from this one only three are left.
    EXPECT_THROW(setVertexConstantM3D(platform::CONSTANT_REGISTERS - 3, M3D{}), platform::GpuError);
}

TEST_F(RenderManagerTest, BindsAgainOnlyWhenTheGpuTextureChanges) {
    const auto target = make<RenderTexture>(8, 8);
    EXPECT_TRUE(manager.setTexture(0, target));
    EXPECT_FALSE(manager.setTexture(0, target));
    // Resizing replaces the GPU texture behind the same object, so comparing the objects alone
    // would leave the old one bound. The same holds after a loss.
    target->resize(16, 16);
    EXPECT_TRUE(manager.setTexture(0, target));
    loseAndRecover(gpu, clock);
    EXPECT_TRUE(manager.setTexture(0, target));

    EXPECT_TRUE(manager.setTexture(0, make<Texture2D>()));
    // A texture without data is stood in for by the placeholder, which counts as a change of
    // binding.
    EXPECT_EQ(gpu.context().textureAt(0), BaseTexture::dummy()->gpuTexture());
}

} // namespace
} // namespace quellan::test
