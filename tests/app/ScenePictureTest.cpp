// Each thing of the three scenes shows where it should. The clock stands still while the things are taken out of the
// picture one by one, from the top down: the pixels that change are the thing's own, whatever their colours.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <initializer_list>
#include <numbers>
#include <string_view>
#include <utility>
#include <vector>

#include "app/modes/GameModeExit.h"
#include "game/effects/particles/CloudParticleRenderer.h"
#include "game/effects/particles/DustParticleRenderer.h"
#include "game/effects/particles/Fireworks.h"
#include "game/effects/particles/FlareRenderer.h"
#include "game/effects/particles/RainParticleRenderer.h"
#include "game/effects/zoom/ConnectionRenderer.h"
#include "game/effects/zoom/ZoomGroundRenderer.h"
#include "game/effects/zoom/ZoomLocationRenderer.h"
#include "game/effects/zoom/ZoomTransporterRenderer.h"
#include "game/profile/ProfileManager.h"
#include "game/research/GridReliefRenderer.h"
#include "game/world/World.h"
#include "game/world/WorldSettings.h"
#include "game/world/data/TrackManager.h"
#include "game/world/decals/ColonyMarkerRenderer.h"
#include "game/world/decals/DynamicLightRenderer.h"
#include "game/world/decals/DynamicShadowRenderer.h"
#include "game/world/decals/GroundSpriteRenderer.h"
#include "game/world/decals/StaticShadowRenderer.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/ground/CloudShadowRenderer.h"
#include "game/world/ground/DigitalTrackRenderer.h"
#include "game/world/ground/StormRenderer.h"
#include "game/world/ground/TrackHighlight.h"
#include "game/world/ground/TrackHighlightRenderer.h"
#include "game/world/ground/TrackRenderer.h"
#include "game/world/ground/WaterRenderer.h"
#include "game/world/ground/WoodRenderer.h"
#include "game/world/renderer/RendererContainer.h"
#include "game/world/renderer/SmokeParticleSystemContainer.h"
#include "game/world/renderer/TransparentObjectContainer.h"
#include "game/world/renderer/ViewRenderer.h"
#include "game/world/renderer/WorldRenderer.h"
#include "harness/LayoutCheck.h"
#include "harness/TestGpu.h"
#include "harness/app/Home.h"
#include "harness/app/Sites.h"
#include "screens/GameModes.h"
#include "screens/Root.h"
#include "screens/factory/FactoryInvest.h"
#include "screens/habitat/ChooseBuilding.h"
#include "screens/research/ResearchConnectionRenderer.h"
#include "screens/user/Options.h"
#include "system/UI/XImage.h"
#include "system/UI/XRendererHook.h"
#include "system/UI/XUIManager.h"
#include "system/browsergame/LocalSettings.h"
#include "system/gamemode/GameModeManager.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/LoadingManager.h"

namespace quellan::test {
namespace {

// Width and height go into the window of the fixture as well as into the projection and the pixel
// loops below. They have to agree, or the circles would miss the things they are meant for.
constexpr int WIDTH = 320;
constexpr int HEIGHT = 180;
constexpr V3D COAST{75, 0, 0};
/// A channel that changes by no more than this goes unnoticed.
constexpr int FAINT = 6;
/// How much a thing has to cover at least: of the circle around a place, and of the whole picture.
constexpr double MIN_SHARE_OF_PLACE = 0.01;
// Of 320 x 180 = 57600 pixels this is 28.8, so a thing without places has to change at least 29.
constexpr double MIN_SHARE_OF_PICTURE = 0.0005;

using Places = std::vector<V3D>;

// The tests fill this in by position, so the order of the fields matters. The node may be null, as
// when a layer is not found: expectToShow then reports it under its name and goes on with the next
// thing.
struct Thing {
    const char* name;
    RenderObject* node;
    /// It shows at each of them. Without any, it may lie all over the picture.
    Places places{};
    /// How far from a place it may reach, in world units.
    double radius = 0;
    /// The only other places at which it may show.
    Places others{};
    /// How much of the circle around each place it has to cover.
    double share = MIN_SHARE_OF_PLACE;
};

/// In pixels.
struct Circle {
    Point centre;
    double radius;

    // Expects the middle of a pixel, as changedPixels gives it, and counts the rim as inside.
    bool contains(Point pixel) const { return std::hypot(pixel.x - centre.x, pixel.y - centre.y) <= radius; }
};

RenderObject& scene() {
    return *ViewRenderer::instance().getChildAt(0);
}

// Looks at direct children only and returns the first that matches, in the order of the children,
// or null if there is none.
template <class Node>
Node* childOf(const RenderObject& parent) {
    for (int i = 0; i < parent.numChildren(); ++i) {
        if (Node* child = as<Node>(parent.getChildAt(i))) {
            return child;
        }
    }
    return nullptr;
}

template <class Layer>
Layer* layer() {
    return childOf<Layer>(scene());
}

// Projects a place by hand into the pixels of the picture. The place has to lie in front of the
// camera, as its depth is a divisor.
Circle circleAround(const V3D& place, double radius) {
    const Camera3D& camera = *scene().rendererCamera();
    const V3D seen = camera.viewMatrix().transformPoint(place);
    // Pixels per world unit at the depth of the place. With m22 = 2 and a depth of 36 that is 2 /
    // 36 * 90 = 5, so a radius of 4 units becomes 20 pixels.
    const double scale = camera.projectionMatrix().m22 / seen.z * HEIGHT / 2;
    // The y is subtracted because it grows upwards in the view but downwards in the picture.
    return {{WIDTH / 2.0 + seen.x * scale, HEIGHT / 2.0 - seen.y * scale}, radius * scale};
}

/// The screen without the interface.
platform::Picture photograph() {
    RenderObject* interface = XUIManager::instance().renderObject();
    interface->removeFromRenderParent();
    platform::Picture picture = Game::picture();
    // Added as the last child, so the interface lies above the scene again and later taps find it
    // where it was.
    ViewRenderer::instance().addRenderChild(interface);
    return picture;
}

// The pixels come row by row and from left to right within a row. The measuring of raindrops
// relies on that order.
std::vector<Point> changedPixels(const platform::Picture& one, const platform::Picture& other) {
    std::vector<Point> changed;
    for (int y = 0; y < HEIGHT; ++y) {
        for (int x = 0; x < WIDTH; ++x) {
            if (!pixelIs(one, x, y, other.argbAt(x, y), FAINT)) {
                changed.push_back({x + 0.5, y + 0.5});
            }
        }
    }
    return changed;
}

// Takes the pixels by value, because it strikes out those that are accounted for until only the
// misplaced ones remain.
void expectInItsPlaces(const Thing& thing, std::vector<Point> pixels) {
    if (thing.places.empty()) {
        // Without places only the amount counts, wherever the pixels are. The radius, the other
        // places and the share play no part then.
        EXPECT_GT(pixels.size(), MIN_SHARE_OF_PICTURE * WIDTH * HEIGHT);
        return;
    }
    // Strikes out the pixels within the circle and returns which part of its area they made up. A
    // circle of 20 pixels has an area of about 1257, so a share of 0.01 asks for 13 pixels. Where
    // circles overlap, a pixel counts for the first one only.
    const auto takeAround = [&](const V3D& place) {
        const Circle circle = circleAround(place, thing.radius);
        const auto taken = std::erase_if(pixels, [&circle](Point pixel) { return circle.contains(pixel); });
        return static_cast<double>(taken) / (std::numbers::pi * circle.radius * circle.radius);
    };
    for (const V3D& place : thing.places) {
        EXPECT_GT(takeAround(place), thing.share) << "at " << place.x << ", " << place.z;
    }
    // Here the share is of no interest. The call only strikes out what may show at these places,
    // and it is no failure if nothing does.
    std::ranges::for_each(thing.others, takeAround);
    EXPECT_EQ(pixels.size(), 0U) << "pixels elsewhere";
}

/// Afterwards the things are back in the scene.
void expectToShow(std::initializer_list<Thing> things) {
    std::vector<std::function<void()>> undo;
    // Each picture serves twice: the one without a thing is the one with the next thing. A thing
    // hidden behind another has to be listed after it, or its removal would change no pixels.
    platform::Picture with = photograph();
    for (const Thing& thing : things) {
        SCOPED_TRACE(thing.name);
        RenderObject* parent = thing.node ? thing.node->rendererParent() : nullptr;
        if (!parent) {
            ADD_FAILURE() << "not in the scene";
            continue;
        }
        // The index is read before the removal, while the node still has one. The reference keeps
        // the node alive while it is out of the tree.
        undo.push_back([parent, node = Ref<RenderObject>(thing.node), index = parent->getChildIndex(thing.node)] {
            parent->addRenderChildAt(node, index);
        });
        thing.node->removeFromRenderParent();
        platform::Picture without = photograph();
        expectInItsPlaces(thing, changedPixels(with, without));
        with = std::move(without);
    }
    // The last one out goes back first, because an index holds only for the tree as it was at that
    // removal. Take siblings at 3 and 5: once the first is out, the second is at 4. Put back at 4
    // and then 3, they end at 5 and 3 again.
    std::for_each(undo.rbegin(), undo.rend(), [](const auto& putBack) { putBack(); });
}

/// The first model within an element of the interface has to show in the box of what holds it.
void expectModelIn(XDisplayObject& element) {
    SCOPED_TRACE(pathOf(element));
    XRendererHook* hook = element.find<XRendererHook>("uiHook");
    ASSERT_TRUE(hook);
    const platform::Picture with = Game::picture();
    // The model is not put back afterwards, so an element can be checked only once.
    hook->setExtraRenderer(nullptr);
    const std::vector<Point> pixels = changedPixels(with, Game::picture());
    // The box is in the units of the interface, the changed pixels are in those of the screen, so
    // it has to be scaled before the two can be compared.
    const Rectangle frame = XUIManager::instance().scaleRectangleToScreen(drawnBox(*hook->parent()));
    const auto framed = std::ranges::count_if(pixels, [&frame](Point pixel) { return frame.contains(pixel); });
    // Only a minimum within the frame is asked for. Unlike in expectInItsPlaces, pixels outside it
    // are no failure.
    EXPECT_GT(framed, MIN_SHARE_OF_PICTURE * WIDTH * HEIGHT);
}

// Gives a chain of points whose circles together cover the tracks. The radius used with them has
// to be large enough to close the gaps between neighbouring points.
Places alongShownTracks(const std::function<bool(const Track&)>& matches) {
    constexpr int STEPS = 16;
    Places places;
    for (const auto& [key, track] : TrackManager::instance().tracks()) {
        // Both ends are included, which makes 17 points for a track. One that is hidden or does
        // not match adds none, as the condition fails at the first step.
        for (int step = 0; step <= STEPS && track->shown() && matches(*track); ++step) {
            places.push_back(track->getPoint(1.0 * step / STEPS));
        }
    }
    return places;
}

bool isOwn(const Track& track) {
    return track.type() == Track::TYPE_OWNED;
}

// Serves as the other places for layers that draw something at every entity, while a test asks for
// only one or two of them.
Places shownEntities() {
    Places places;
    for (const WorldEntity* entity : EntityManager::instance().entities()) {
        if (entity->shown()) {
            places.push_back(entity->pos());
        }
    }
    return places;
}

const Track& nearestForeignTrack(const V3D& to) {
    // A pair is compared by its first part, and false comes before true. So any foreign track
    // beats every own one, and the distance from its middle decides only among equals.
    const auto remoteness = [&to](const auto& entry) {
        const Track& track = *entry.second;
        return std::pair(isOwn(track), distance(track.getPoint(0.5), to));
    };
    // The result is used unchecked, so there has to be at least one track. If all were own ones,
    // the nearest of those would be returned.
    return *std::ranges::min_element(TrackManager::instance().tracks(), {}, remoteness)->second;
}

class ScenePicture : public GameTest {
protected:
    ScenePicture() : GameTest({.width = WIDTH, .height = HEIGHT, .pixels = true}) {}

    // Taps the option instead of setting a value, so a second call with the same key switches it
    // back. The key doubles as the name of the element on the screen.
    void switchOption(std::string_view key) {
        Options& options = *Root::addScreen(make<Options>());
        comeToRest(*this);
        tap(options.find(key));
        options.close();
    }
    void showEra(int era) {
        WorldSettings::instance().overridePhase(era);
        frame();
        settle();
    }
};

// Goes from far to near and back out, and at each distance checks the things that can be seen
// there. The transporter waits halfway along the road, so most close views look at the middle of
// the road.
TEST_F(ScenePicture, TheMapShowsEachThingInItsPlace) {
    Colony& colony = *Colony::find(HOME);
    const Factory& factory = homeFactory(GoodType::SALTS);
    const Track& road = *TrackManager::instance().getTrack(HOME, factory.id());
    const V3D home = colony.pos();
    const V3D midway = road.getPoint(0.5);
    // Unit vector along the road from home towards the factory. A track may begin at either end,
    // so the sign is turned if it does not start at home. The beam is looked for two units along
    // it.
    const V3D ahead = (road.getPoint(0.55) - midway).normalized() * (road.origin() == HOME ? 1 : -1);
    Transporter& transporter = driveHalfwayTo(factory);

    lookAt(home, World::TERRAIN_FADE_OUT);
    expectToShow({
        {"transporter's icon", &ZoomTransporterRenderer::instance(), {lerp(home, factory.pos(), 0.5)}, 1.5},
        {"emblems", &ZoomLocationRenderer::instance(), {home, factory.pos()}, 4, shownEntities()},
        {"bands", &ConnectionRenderer::instance(), {midway}, 5, alongShownTracks([](auto&) { return true; })},
        {"colony's ring", &ZoomGroundRenderer::instance(), {home}, 4.5},
    });
    // The icons of its goods alone would cover about 0.09.
    expectToShow({{"colony's emblem", &ZoomLocationRenderer::instance(), {home}, 4, shownEntities(), 0.13}});

    // Closer than a player gets, to make up for the small window, and from the front.
    CameraController& rig = World::instance().cameraController();
    // Without the lower limit the view at a distance of 4 below might not come that close.
    rig.setMinDistance(1);
    rig.targetBase().fw = V3D{ahead.x, 0, ahead.z}.normalized();
    // Only the forward axis was overwritten, so the other axes have to be brought in line with it
    // before the base is used.
    rig.targetBase().repair();
    lookAt(midway, 4);
    expectToShow({
        {"dust", childOf<DustParticleRenderer>(RendererContainer::instance()), {midway}, 1},
        {"headlights", layer<FlareRenderer>(), {midway}, 0.5},
        {"beam", layer<DynamicLightRenderer>(), {midway + ahead * 2}, 2},
        {"transporter's shadow", layer<DynamicShadowRenderer>(), {midway}, 0.3},
        {"transporter", transporter.meshContainer(), {midway}, 0.3},
    });

    // Held in a variable because the pictures are taken further down. A temporary would give up
    // its reference at the end of this line.
    const auto route = make<TrackHighlight>(HOME, factory.id(), TrackManager::OWN_TRACKS);
    // Chosen near the factory so that its middle has a chance to be within the view around the
    // road.
    const Track& foreign = nearestForeignTrack(factory.pos());
    colony.startFireWorks(60'000);
    lookAt(midway, 17);
    expectToShow({
        {"fireworks", childOf<Fireworks>(RendererContainer::instance()), {home}, 11},
        {"route", layer<TrackHighlightRenderer>(), {midway}, 2, alongShownTracks([&](auto& track) {
             return &track == &road;
         })},
        {"glass", layer<TransparentObjectContainer>(), {home}, 3},
        {"colony", colony.meshContainer(), {home}, 5},
        {"factory", factory.meshContainer()->getChildAt(0), {factory.pos()}, 2},
        {"blob shadows", layer<DynamicShadowRenderer>(), {factory.pos()}, 2, shownEntities()},
        {"colony's shadow", layer<StaticShadowRenderer>(), {home}, 5},
        {"own tracks", layer<DigitalTrackRenderer>(), {midway}, 2, alongShownTracks(isOwn)},
        {"other tracks", layer<TrackRenderer>(), {foreign.getPoint(0.5)}, 2, alongShownTracks(std::not_fn(isOwn))},
        {"colony's ground", layer<ColonyMarkerRenderer>(), {home}, 7},
    });

    // The haze is looked for with this option switched over. The same call after the check puts it
    // back for the views that follow.
    switchOption(LocalSettings::DOF);
    colony.applyData({{"xpAdded", 1}});
    lookAt(home, 6);
    expectToShow({{"chimney's haze", layer<SmokeParticleSystemContainer>()}});
    switchOption(LocalSettings::DOF);

    // These two stay switched for the rest of the test, since the weather and the ground's details
    // are looked for up to its end.
    switchOption(LocalSettings::WEATHER);
    switchOption(LocalSettings::GROUNDDETAIL);
    lookAt(COAST, 30);
    expectToShow({{"storm", layer<StormRenderer>()}, {"ground sprites", layer<GroundSpriteRenderer>()}});
    showEra(2);
    expectToShow({
        {"clouds", layer<CloudParticleRenderer>()},
        {"cloud shadows", layer<CloudShadowRenderer>()},
        {"rain", layer<RainParticleRenderer>()},
    });
    // The reference keeps the old texture alive. Otherwise it could be freed and a new one be
    // created at the same address, and the comparison below would see no difference.
    const Ref<BaseTexture> barrenSky = RenderManager::instance().texDefaultEnvMap();
    showEra(7);
    EXPECT_NE(RenderManager::instance().texDefaultEnvMap(), barrenSky.get());
    expectToShow({{"vegetation", layer<WoodRenderer>()}, {"sea", layer<WaterRenderer>()}});
    // The vignette belongs to the interface, which the photographs leave out, so its texture is
    // compared instead of its pixels.
    EXPECT_EQ(element<XImage>("uiImgVignette").texture(),
              LoadingManager::instance().getTexture("bitmap/vignette_hell.png").get());
}

// Takes a picture with and one without the rain at every step and measures the longest row of
// neighbouring changed pixels. At 2500 ms in steps of 50 ms that makes 50 pairs.
TEST_F(ScenePicture, NoRaindropIsWiderThanALine) {
    constexpr int ROUND_OF_RAIN_MS = 2500;
    constexpr int STEP_MS = 50;
    constexpr int WIDEST = 4;
    switchOption(LocalSettings::WEATHER);
    showEra(2);
    lookAt(Colony::find(HOME)->pos());
    // The reference keeps the layer alive during each moment in which it is out of the scene.
    Ref<RenderObject> rain = layer<RainParticleRenderer>();
    const int place = scene().getChildIndex(rain);
    std::size_t drops = 0;
    int widest = 0;
    for (int time = 0; time < ROUND_OF_RAIN_MS; time += STEP_MS) {
        frame(STEP_MS);
        const platform::Picture wet = photograph();
        rain->removeFromRenderParent();
        const std::vector<Point> pixels = changedPixels(wet, photograph());
        // It has to return to the same index, or the next picture would show the rain in a
        // different order among the layers.
        scene().addRenderChildAt(rain, place);
        drops += pixels.size();
        int width = 0;
        for (std::size_t i = 0; i < pixels.size(); ++i) {
            // Pixels at x = 10, 11, 12 and 20 of one row give the widths 1, 2, 3 and 1. The end of
            // a row never joins the start of the next, because y has to be equal too. Two drops
            // that touch count as one.
            width = i > 0 && pixels[i] == pixels[i - 1] + Point{1, 0} ? width + 1 : 1;
            widest = std::max(widest, width);
        }
    }
    // Without any drops the widest would be 0 and the test would pass while showing nothing.
    EXPECT_GT(drops, 0U);
    EXPECT_LE(widest, WIDEST);
}

TEST_F(ScenePicture, TheHabitatAndTheTechTreeShowEachThingInItsPlace) {
    gameModes().showHabitat(ProfileManager::instance().id());
    comeToRest(*this);
    HabitatHotspot& site = *HabitatRenderer::instance().getHotspot(1);
    // The dome is taken as the last child of the scene, so a layer added behind it would be
    // checked in its place.
    expectToShow({
        {"dome", scene().getChildAt(scene().numChildren() - 1)},
        {"building", &site, {site.base().pos}, 15},
    });

    gameModes().showResearch();
    comeToRest(*this);
    const ResearchNode& root = *layer<ResearchNode>();
    // The nodes are nested: the scene holds the root, and the root holds the nodes that follow
    // from it. Neither result is checked before its use.
    const ResearchNode& next = *childOf<ResearchNode>(root);
    ResearchRenderer::instance().cameraController().setTarget(root.pos(), true);
    frame();
    // The band's circle has its centre halfway and reaches just to both nodes: for nodes 10 units
    // apart its radius is 5. The circles of the nodes are taken out after it, the grid and the
    // relief last.
    expectToShow({
        {"band",
         childOf<ResearchConnectionRenderer>(next),
         {lerp(root.pos(), next.pos(), 0.5)},
         distance(root.pos(), next.pos()) / 2},
        {"tech's circle", childOf<SpriteRenderer>(next), {next.pos()}, 1.2 * next.size()},
        {"era's circle", childOf<SpriteRenderer>(root), {root.pos()}, 1.3 * root.size()},
        {"grid", layer<SpriteRenderer>()},
        {"relief", layer<GridReliefRenderer>()},
    });
}

TEST_F(ScenePicture, TheInterfaceShowsItsModelsInTheirFrames) {
    constexpr int FIRST_TRANSPORTERS_TECH = 10;
    constexpr int EMPTY_SITE = 8;
    // Each screen is disposed of after its check, so that it does not lie over the next one.
    const auto expectModelAndClose = [this](const Ref<XDisplayObject>& screen) {
        comeToRest(*this);
        expectModelIn(*screen);
        screen->dispose();
    };
    expectModelAndClose(firstTransporter().openSelector());
    Factory& factory = homeFactory(GoodType::SALTS);
    // The view moves to the factory before its screen opens.
    lookAt(factory.pos());
    expectModelAndClose(Root::addScreen(make<FactoryInvest>(&factory)));

    gameModes().showHabitat(ProfileManager::instance().id());
    comeToRest(*this);
    expectModelAndClose(Root::addScreen(make<ChooseBuilding>(EMPTY_SITE)));

    gameModes().showResearch();
    comeToRest(*this);
    expectModelIn(moveToTech(*this, FIRST_TRANSPORTERS_TECH));

    // After the exit there is no scene left to photograph. The check still works, as it compares
    // whole pictures and needs only the interface.
    GameModeManager::instance().setGameMode(make<GameModeExit>());
    expectModelIn(waitForElement("uiPlanet"));
}

} // namespace
} // namespace quellan::test
