// The quads of images and graphs, and what the draw pass and the renderers make of them on the real back end.

#include <gtest/gtest.h>

#include <cstdint>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "harness/SampleMeshes.h"
#include "harness/UITest.h"
#include "harness/Warnings.h"
#include "system/UI/XGraph.h"
#include "system/UI/XRendererHook.h"
#include "system/UI/XSlider.h"
#include "system/UI/rendering/FastMem.h"
#include "system/UI/rendering/XUIRendererRT.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/pass/QuadRenderer.h"
#include "system/gfx/texture/RenderTexture.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan::test {
namespace {

// Builds small element trees from layout tags, runs frames and checks the result at three depths:
// the corner points a renderer computed, the GPU's counters, and pixels read back from a rendered
// picture. A typical quad test shows an element, changes it, runs a frame and then reads the
// quads, because a change takes effect with the frame. The pixel tests draw on a small target
// cleared to black and use plain textures, so the colours found come from tints, alpha, clips and
// order. Two tests stand apart: one drives a byte buffer directly, the other lays out a sheet of
// widgets at two window sizes.
constexpr std::uint32_t BLACK = 0xFF000000;
constexpr std::uint32_t WHITE = 0xFFFFFFFF;

/// 64 x 64 pixels: the left half in one colour, the right half in another.
Ref<Texture2D> makeTexture(std::uint32_t left, std::uint32_t right) {
    constexpr int SIDE = 64;
    auto picture = std::make_shared<platform::Picture>(platform::Picture{SIDE, SIDE, {}});
    for (int i = 0; i < SIDE * SIDE; ++i) {
        // The colours are packed as 0xAARRGGBB while the picture takes bytes as red, green, blue,
        // alpha, so the shift of 24 for alpha comes last.
        for (const int shift : {16, 8, 0, 24}) {
            picture->pixels.push_back(static_cast<std::uint8_t>((i % SIDE < SIDE / 2 ? left : right) >> shift));
        }
    }
    return make<Texture2D>(std::shared_ptr<const platform::Picture>(picture));
}

// Relies on corners 0 and 2 lying diagonally opposite, so it describes upright quads but not
// turned ones.
Rectangle areaOf(const UIQuad& quad) {
    return {quad[0].x, quad[0].y, quad[2].x - quad[0].x, quad[2].y - quad[0].y};
}

class QuadsTest : public UITest {
protected:
    // With both pivots at 0 the quads are measured from the box's top left corner. The result is a
    // view and not a copy, so the image must stay alive and unchanged while it is read.
    std::span<const UIQuad> quadsOf(const std::string& attribs, Ref<BaseTexture> texture) {
        XImage& image = show<XImage>("<image pivotX='0' pivotY='0' " + attribs + "/>");
        image.setTexture(std::move(texture));
        frame();
        return image.renderer()->quads();
    }

    Ref<Texture2D> page = makeTexture(WHITE, WHITE);
};

TEST_F(QuadsTest, ATrimmedSpriteKeepsItsPlaceInTheBox) {
    // The sprite keeps 60 x 20 pixels of an untrimmed 100 x 40 picture, starting at (10, 5). The
    // box stretches that picture by 2 across and 1 down, so the quad starts at (20, 5) and
    // measures 120 x 20, leaving the trimmed margin empty.
    const auto quads =
        quadsOf("width='200' height='40'", page->createSubTexture({0, 0, 60, 20}, Rectangle{10, 5, 100, 40}));
    EXPECT_EQ(areaOf(quads[0]), (Rectangle{20, 5, 120, 20}));
}

TEST_F(QuadsTest, NineSlicesKeepTheirCornersAndCropThemWhenSqueezed) {
    // The middle slice covers 16 to 48 of the 64 texels, which leaves borders of 16. They keep
    // their size on screen, so the centre, quad 4, gets 320 - 32 = 288 by 100 - 32 = 68, and the
    // last corner, quad 8, starts at (304, 84).
    const auto wide = quadsOf("nss='16,16,32,32' width='320' height='100'", page);
    ASSERT_EQ(wide.size(), 9);
    EXPECT_EQ(areaOf(wide[4]), (Rectangle{16, 16, 288, 68}));
    EXPECT_EQ(areaOf(wide[8]), (Rectangle{304, 84, 16, 16}));

    // Two borders of 16 do not fit into a width of 16, so the columns share it as they share the
    // texture: 4, 8 and 4. The height has room enough, and the top row stays 16 high.
    const auto narrow = quadsOf("nss='16,16,32,32' width='16' height='100'", page);
    EXPECT_EQ(areaOf(narrow[1]), (Rectangle{4, 0, 8, 16}));
    // The right corner is cropped and not squeezed: being 4 wide, it shows just its outer texels,
    // from 60 to 64.
    EXPECT_EQ(narrow[2][0].u * 64, 60);
}

TEST_F(QuadsTest, AnImageTakesItsSpritesSizeAndKeepsItsPictureForAnUnknownName) {
    XImage& image = show<XImage>("<image image='icon_star'/>");
    EXPECT_EQ(image.width(), 96);
    const BaseTexture* star = image.texture();
    {
        // The scope ends the expectation right after the failing call, so the warning has to come
        // from setImage itself and not from a later frame.
        ExpectWarning warning("no_such_sprite");
        image.setImage("no_such_sprite");
    }
    frame();
    EXPECT_EQ(image.renderer()->texture(), star);

    image.setImage("compress/blue_grid.atf");
    // The picture file is not usable at once, so the test waits for the new texture before it
    // looks at the quads.
    waitFor([&] { return image.texture()->ready(); });
    frame();
    EXPECT_EQ(image.image(), "");
    // The box still has the star's 96 x 96, and its pivot lies in the middle, hence the start at
    // -48.
    EXPECT_EQ(areaOf(image.renderer()->quads()[0]), (Rectangle{-48, -48, 96, 96}));
}

TEST_F(QuadsTest, AGraphRunsThroughItsValuesWhateverItsRange) {
    XGraph& graph = show<XGraph>("<graph width='200' height='100' pivotX='0' pivotY='0'/>");
    graph.setTexture(page);
    for (const double value : {0, 50, 100}) {
        graph.addValue(value);
    }
    // Runs a frame before reading, so each call sees the values and limits set just before it. It
    // picks the start of the first segment, then the start and end of the second.
    const auto curve = [&] {
        frame();
        const auto quads = graph.renderer()->quads();
        return std::vector<float>{quads[0][0].y, quads[1][0].x, quads[1][0].y, quads[1][3].y};
    };
    // The values 0, 50 and 100 lie at x = 0, 100 and 200 and at y = 100, 50 and 0. The upper edge
    // of the line runs 7.5 above these points, which gives 92.5, 42.5 and -7.5.
    EXPECT_EQ(curve(), (std::vector<float>{92.5, 100, 42.5, -7.5}));
    // Minimum and maximum are now both 0. An empty range must not divide by zero, so the whole
    // curve lies on the bottom edge.
    graph.setMax(0);
    EXPECT_EQ(curve(), (std::vector<float>{92.5, 100, 92.5, 92.5}));
    // Values outside the limits widen them in both directions, even after a limit was set by hand.
    graph.addValue(-10);
    graph.addValue(150);
    EXPECT_EQ((Point{graph.min(), graph.max()}), (Point{-10, 150}));
}

TEST_F(QuadsTest, OnlyWhatChangedIsUploadedAndOnlyWhatShowsIsDrawn) {
    show(R"(<element width="200" height="200" clip="true"><image template="tBox"/><image template="tBox" y="300"/>
            <element template="tGroup" visible="false"><image template="tBox"/></element></element>)");
    // The counters are taken after show, so the difference covers a single frame in which nothing
    // changed. The image at y = 300 lies below the clip's 200 and the group is hidden, which
    // leaves one draw and no upload.
    const platform::GpuCounters before = gpu().counters();
    frame();
    EXPECT_EQ(gpu().counters().draws - before.draws, 1);
    EXPECT_EQ(gpu().counters().bufferUploads, before.bufferUploads);
}

TEST_F(QuadsTest, AnErrorInOneFrameDoesNotMoveTheNext) {
    XDisplayObject& panel = show(R"(<element x="100" y="50" width="400" height="300"><hook name="uiHook"/></element>)");
    auto& hook = element<XRendererHook>(panel.find("uiHook"));
    hook.setCamera(std::make_shared<PerspectiveCamera>());
    const auto mesh = make<Mesh3D>();
    hook.setExtraRenderer(mesh);
    frame();
    const Point place = panel.boxToCanvas({0, 0});
    const ExpectWarning warning("broken");
    // The exception leaves the draw pass in the middle of the tree. A transform that stayed
    // applied at that moment would shift the panel in the following frame.
    panel.registerXEventListener(hook, XRendererHook::PREDRAW, [] { throw std::runtime_error("broken"); });
    frame();
    // Removes the source of the error, so the last frame runs through and can be compared with the
    // first.
    hook.dispose();
    frame();
    EXPECT_EQ(panel.boxToCanvas({0, 0}), place);
}

TEST_F(QuadsTest, AHookPlacesItsMeshAtItsParentsPivot) {
    show(R"(<element name="uiPanel" width="400" height="400" halign="center" valign="center" scale="2">
            <hook name="uiHook" y="384" scale="0.42"/></element>)");
    XRendererHook& hook = *root().find<XRendererHook>("uiHook");
    const Ref<Mesh3D> mesh = make<Mesh3D>();
    const auto camera = std::make_shared<PerspectiveCamera>();
    camera->lookAt({}, {2, 2, 2});
    int draws = 0;
    hook.registerXEventListener(hook, XRendererHook::PREDRAW, [&] { ++draws; });
    hook.setExtraRenderer(mesh);
    // This frame has a mesh but no camera, and the last one has a hook faded to 0.1. Neither draws
    // the mesh, so of the three frames just the middle one counts.
    frame();
    hook.setCamera(camera);
    frame();
    hook.setAlpha(0.1);
    frame();

    EXPECT_EQ(draws, 1);
    // The scales multiply down the tree: 2 * 0.42 = 0.84.
    EXPECT_DOUBLE_EQ(mesh->localScale(), 0.84);
    // The hook's y counts from the parent's pivot in the middle of the screen. 384 doubled by the
    // parent's scale is 768, half of a canvas 1536 high, hence 0.5 in the ray. The mesh lies 15
    // along that ray.
    EXPECT_LT(distance(mesh->base().pos, camera->pos + camera->getRay(0, 0.5) * 15), 1e-9);
}

class PixelsTest : public UITest {
protected:
    /// Four canvas units to a pixel.
    PixelsTest() : UITest(512, 384, true) { RenderManager::instance().setClearColor(BLACK); }

    /// Every image named "uiFill" is plain white.
    void showFilled(std::string_view tag) { fill(show(tag)); }

    // Tests the element itself before it descends, so the root of a shown tree may carry the name
    // too.
    void fill(XDisplayObject& element) {
        if (element.name() == "uiFill") {
            element.setTexture(white);
        }
        for (const auto& child : element.children()) {
            fill(*child);
        }
    }

    platform::Picture look() {
        frame();
        return gpu().render();
    }

    Ref<Texture2D> white = makeTexture(WHITE, WHITE);
};

TEST_F(PixelsTest, AlphaAndColourMapsMultiplyDownTheTreeAndOutliveTheContext) {
    showFilled(R"(<element template="tGroup">
        <element width="400" height="400" alpha="0.5"><image name="uiFill" template="tElement" alpha="0.5"/></element>
        <element x="400" width="400" height="400" red="0x0000FF">
            <image name="uiFill" template="tElement" color="0x00FF00" green="0xFF0000" colorOffset="0x004000"/>
        </element></element>)");
    // Runs the same checks twice. The context is lost at the end of the first round, so the second
    // shows whether textures and buffers were restored.
    for (const bool afterLoss : {false, true}) {
        const platform::Picture picture = look();
        // 0.5 * 0.5 leaves a quarter of white over black, about 0x40 in each channel.
        EXPECT_TRUE(pixelIs(picture, 50, 50, 0xFF404040)) << afterLoss;
        // White times the green tint is pure green, which the image's map turns into red before
        // the offset adds 0x40 of green. The parent's map then turns red into blue and keeps the
        // green: 0x0040FF.
        EXPECT_TRUE(pixelIs(picture, 150, 50, 0xFF0040FF)) << afterLoss;
        EXPECT_TRUE(pixelIs(picture, 50, 150, BLACK)) << afterLoss;
        gpu().context().lose();
        run(1000);
    }
}

TEST_F(PixelsTest, ClipsAreTheBoxesOnScreenAndNest) {
    showFilled(R"(<element x="400" y="200" width="400" height="400" clip="true">
        <element x="200" y="200" width="400" height="100" clip="true">
            <image name="uiFill" template="tCentered" width="4000" height="4000"/>
        </element></element>)");
    // The inner clip covers x 600 to 1000 and y 400 to 500 in canvas units, but the outer one ends
    // at x = 800. Divided by 4, the pixels 150 to 199 across and 100 to 124 down remain. The image
    // is far larger than both clips, so its own edges play no part.
    const platform::Picture picture = look();
    for (const auto& [x, y] : {std::pair{150, 100}, {199, 124}}) {
        EXPECT_TRUE(pixelIs(picture, x, y, WHITE));
    }
    for (const auto& [x, y] : {std::pair{149, 100}, {150, 99}, {200, 124}, {199, 125}, {0, 0}}) {
        EXPECT_TRUE(pixelIs(picture, x, y, BLACK));
    }
}

TEST_F(PixelsTest, ChildrenTurnWithTheirParent) {
    showFilled(
        R"(<element width="800" height="800" rotation="90"><image name="uiFill" width="200" height="200"/></element>)");
    const platform::Picture picture = look();
    // The child's middle (100, 100) turns clockwise around the parent's middle (400, 400) and
    // comes to (700, 100), which is pixel (175, 25). Its old place is empty.
    EXPECT_TRUE(pixelIs(picture, 175, 25, WHITE));
    EXPECT_TRUE(pixelIs(picture, 25, 25, BLACK));
}

TEST_F(PixelsTest, RefractionShowsTheSceneShiftedByItsPicture) {
    RenderManager& manager = RenderManager::instance();
    const Ref<QuadRenderer> scene = make<QuadRenderer>();
    scene->setTex(makeTexture(0xFFFF0000, 0xFF0000FF));
    // The scene goes into the render target, from which the glass takes what lies behind it. The
    // target is released again before any element is drawn.
    manager.setRenderTexture(manager.renderTarget());
    scene->draw();
    manager.setRenderTexture(nullptr);

    XImage& glass = show<XImage>("<image template='tElement' rendererClass='system.UI.rendering::XUIRendererRT'/>");
    const XUIRenderer* renderer = glass.renderer();
    glass.setTexture(makeTexture(0xFF808080, 0xFF808080));
    // Mid grey shifts nothing, so this is the scene's own colour just right of the border at 256
    // between red and blue.
    const std::uint32_t fivePixelsOn = look().argbAt(257, 100);
    EXPECT_TRUE(pixelIs(look(), 100, 100, 0xFFFF0000));
    glass.setTexture(makeTexture(0xFFFF8080, 0xFFFF8080));
    // Full red in the picture moves the lookup five pixels to the right, so column 252 now shows
    // what column 257 showed.
    EXPECT_TRUE(pixelIs(look(), 252, 100, fivePixelsOn, 8));
    EXPECT_EQ(glass.renderer(), renderer);
}

TEST_F(PixelsTest, AHooksMeshLiesBetweenTheElementsBeforeAndAfterIt) {
    showFilled(R"(<image name="uiFill" template="tCentered" width="1600" height="1200" color="0x0000FF">
        <hook name="uiHook" scale="4"/><image name="uiFill" x="800" y="500" width="100" height="100" alpha="0.5"/>
        </image>)");
    const Ref<MeshData> triangle = make<MeshData>("triangle.3do");
    triangle->load(triangleMesh());
    triangle->setTexColor(makeTexture(0xFFFF0000, 0xFFFF0000));
    const auto camera = std::make_shared<PerspectiveCamera>();
    camera->lookAt({}, {0, 0, -2});
    XRendererHook& hook = *root().find<XRendererHook>("uiHook");
    hook.setCamera(camera);
    hook.setExtraRenderer(make<Mesh3D>(triangle));
    frames(3);

    const platform::Picture picture = look();
    savePicture(picture, "widgets-hook");
    const auto green = [&](int x, int y) { return static_cast<int>(picture.argbAt(x, y) >> 8 & 0xFF); };
    EXPECT_TRUE(pixelIs(picture, 250, 150, 0xFF0000FF));
    // The white square begins at row 167, so at row 150 the mesh is seen alone, in front of the
    // blue image that comes before it.
    EXPECT_FALSE(pixelIs(picture, 265, 150, 0xFF0000FF));
    // At row 180 the half transparent square covers the mesh. Its green must be the mean of the
    // mesh's green and 255, which holds only if the square is blended after the mesh.
    EXPECT_NEAR(green(265, 180), (green(265, 150) + 255) / 2.0, 16);
}

TEST(FastMemTest, ChangesNumbersInPlaceAndStaysInsideItsBuffer) {
    FastMem memory;
    const Bytes& bytes = memory.beginWithNewByteArray(16);
    // Just the low 16 bits are kept, and the low byte is stored first: 02, then FF.
    memory.writeShort(0x1FF02);
    ByteView source = asBytes("abc");
    // Copying moves the source view forward, which leaves "c" in it. With the three floats that
    // follow, 2 + 2 + 12 bytes fill the buffer exactly.
    memory.copyByteArray(source, 2);
    memory.fillFloat(1, 3);
    // The literal is split because "a" and "b" are hex digits and would be read as part of the
    // escape \xFF.
    EXPECT_EQ(asText(bytes).substr(0, 4),
              "\x02\xFF"
              "ab");
    EXPECT_EQ(memory.readShortAt(0), 0xFF02);
    EXPECT_EQ(asText(source), "c");

    // The floats at 4, 8 and 12 go from (1, 1, 1) to (0, 3, 2). Doubling the last gives (0, 3, 4)
    // with length 5, and so 3 / 5 = 0.6 after normalising.
    memory.addV3DAt(4, {-1, 2, 1});
    EXPECT_EQ(memory.mulFloatAt(12, 2), 4);
    EXPECT_EQ(memory.normalizeV3DAt(4), 5);
    EXPECT_NEAR(memory.readFloatAt(8), 0.6, 1e-6);
    // The write position stands at 16, the end of the buffer. The read below would need bytes 12
    // to 19, so it fails although it starts inside.
    EXPECT_THROW(memory.writeByte(0), std::out_of_range);
    EXPECT_THROW(memory.readDoubleAt(12), std::out_of_range);
}

class WidgetSheetTest : public UITest {};

TEST_F(WidgetSheetTest, EveryWidgetFitsIntoAWindow) {
    show(R"(<element template="tWindow" width="1600" height="1200">
        <text name="uiTxtMenu" text="Widgets: Größe, Weight &amp; 1,234"/>
        <element name="uiContent">
            <text template="tTextSmall" text="Illinois mill: 28 units of 1,911,870 t of Silica at 14.5 % – für größere Lieferungen"/>
            <text template="tCaption" y="48" text="Secondary text still reads well: minimum illumination, Willkommen zurück"/>
            <text template="tText" y="96" shadow="true" text="Body text with a shadow: ~ 123,456,789"/>
            <text template="tSection" y="160" text="Justified"/>
            <text template="tParagraph" y="216" width="720" height="160" haligntext="block"
                  text="Transporters carry goods between the colonies and factories of the planet, and earn money with every delivery that they make."/>
            <graph name="uiGraph" image="ui_flat" color="0x58B7E0" x="800" y="216" width="720" height="240"/>
            <button template="tButtonAccent" y="500" text="SID_BUY"/>
            <button template="tButtonPlain" x="336" y="500" text="SID_CANCEL"/>
            <button template="tButtonBlue" x="672" y="500" text="Disabled" enable="false"/>
            <check name="uiChk" template="tCheck" y="620" text="Remember me"/>
            <slider name="uiSlider" template="tSlider" x="672" y="620" width="640"/>
            <element template="tField" y="740" width="640"><input template="tInput" initialText="Your name"/></element>
            <element template="tField" x="672" y="740" width="640"><input template="tInput" password="true" text="secret"/></element>
        </element></element>)");
    for (const double value : {10, 35, 30, 70, 55, 90, 100, 80}) {
        element<XGraph>("uiGraph").addValue(value);
    }
    tap("uiChk");
    tap("uiSlider");
    // Soundness is checked at the starting size, after the taps have changed the check box and the
    // slider.
    EXPECT_TRUE(layoutIsSound(*this));
    savePng("widgets-720");
    resize(1920, 1080);
    savePng("widgets-1080");
}

} // namespace
} // namespace quellan::test
