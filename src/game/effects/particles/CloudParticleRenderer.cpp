/*
 * Scatters pictures from an atlas as flat quads and leaves their drift to the vertex shader.
 * `adoptLook` takes the era's cloud settings and requests the atlas page; `drawActive` compares
 * the wanted number with `mNumParticles` and rewrites the vertices only when they differ. The
 * ready event of the page sets that number to 0, which forces a rewrite at the next draw.
 */
#include "game/effects/particles/CloudParticleRenderer.h"

#include <algorithm>
#include <vector>

#include "game/effects/Cycle.h"
#include "game/effects/QuadBatch.h"
#include "game/world/WorldScene.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/load/LoadingManager.h"

namespace quellan {
namespace {

// One round takes 100 seconds.
constexpr double BOXES_PER_SECOND = 0.01;
// The ranges from here on apply only where the era gives none of its own.
constexpr double MIN_ALPHA = 0.3;
constexpr double MAX_ALPHA = 0.6;
/// Half sizes, in boxes.
constexpr double MIN_SIZE = 0.01;
constexpr double MAX_SIZE = 0.06;

struct Vertex {
    Float3 seed;
    Float2 offset;
    Float2 uv;
    float opacity;
};

double randomIn(const CloudData::Range& range) {
    return Utils::fLerp(range.min, range.max, Utils::random());
}

} // namespace

void CloudParticleRenderer::create() {
    mVertexBuffer = makeQuadVertices<Vertex>(MAX_PARTICLES);
    mIndexBuffer = quadIndices(MAX_PARTICLES);
    mProgram = Programs::get("game/effects/particles/cloud.vert", TINTED_SHADER);
}

bool CloudParticleRenderer::adoptLook(const WorldSettings& look) {
    mClouds = look.cloudData();
    mSpriteSheet = LoadingManager::instance().getSpriteSheet(WorldSettings::CLOUD_ATLAS);
    // The test for an empty sheet also protects `writeCloud`, which picks from the list without
    // checking it.
    if (mClouds.amount <= 0 || !WorldScene::get().terrainMode() || !mSpriteSheet || mSpriteSheet->textures().empty()) {
        return false;
    }
    Texture2D* page = mSpriteSheet->getSheetTexture();
    // Listening starts before the request, so that an event raised during the request is not
    // missed.
    registerXEventListener(page, BaseTexture::READY_EVENT, &CloudParticleRenderer::onTexReady);
    drawWith(page);
    page->request();
    return true;
}

void CloudParticleRenderer::createVertexBuffer(int count) {
    std::vector<const SubTexture2D*> pictures;
    for (const auto& [name, picture] : mSpriteSheet->textures()) {
        pictures.push_back(picture.get());
    }
    // Must be set before the loop, since `writeCloud` divides by it.
    mNumParticles = count;
    for (int i = 0; i < count; ++i) {
        writeCloud(i, pictures);
    }
}

void CloudParticleRenderer::writeCloud(int index, const std::vector<const SubTexture2D*>& pictures) {
    // The height follows the index: four clouds get -0.5, -0.25, 0 and 0.25. As no depth is
    // written, the order in the buffer decides which cloud blends over which.
    const Float3 seed = Float3::from({randomCentred(), double(index) / mNumParticles - 0.5, randomCentred()});
    const double size = randomIn(mClouds.size.value_or(CloudData::Range{MIN_SIZE, MAX_SIZE}));
    const auto opacity = static_cast<float>(randomIn(mClouds.alpha.value_or(CloudData::Range{MIN_ALPHA, MAX_ALPHA})));
    // With three pictures the product runs from 0 to 2, so the rounded index stays inside the
    // list.
    const SubTexture2D& picture = *pictures[roundToInt(Utils::random() * double(pictures.size() - 1))];

    // The quad leaves out what the atlas has trimmed.
    const auto reach = [size](double margin, double side) { return size * (1 - 2 * margin / side); };
    const double east = reach(picture.marginLeft(), picture.originalWidth());
    const double west = -reach(picture.marginRight(), picture.originalWidth());
    // With a size of 0.05, a margin of 10 in a height of 100 brings this edge in to 0.05 * (1 -
    // 0.2) = 0.04.
    const double north = reach(picture.marginTop(), picture.originalHeight());
    const double south = -reach(picture.marginBottom(), picture.originalHeight());
    const Rectangle frame = picture.texCords();
    writeCorners(*mVertexBuffer, index, [&](Float2 corner) {
        const bool right = corner.x > 0;
        // A corner y of -1 is the top of the picture, as in `cornerUv`, where it gives a v of 0.
        const bool top = corner.y < 0;
        return Vertex{seed, Float2::from(right ? east : west, top ? north : south),
                      Float2::from(right ? frame.right() : frame.x, top ? frame.y : frame.bottom()), opacity};
    });
}

void CloudParticleRenderer::drawActive() {
    // An era that asks for 400 settles at 256, so the comparison does not rewrite the buffer in
    // every draw.
    if (const int wanted = std::min(mClouds.amount, MAX_PARTICLES); wanted != mNumParticles) {
        createVertexBuffer(wanted);
    }
    const WorldScene& scene = WorldScene::get();
    mVertexBuffer->bindStreams({3, 2, 2, 1});
    setVertexConstantV3D(4, scene.viewCentre());
    setVertexConstants(5, cyclePhase(BOXES_PER_SECOND));
    setVertexConstantV3D(6, colorChannels(mClouds.color), scene.terrainFactor());
    mProgram->apply(mSpriteSheet->getSheetTexture());
    drawQuads(*mIndexBuffer, mNumParticles, Compare::LESS);
}

} // namespace quellan
