/*
 * Builds the tree as a graph of nodes that draw one another, starting from the root that
 * ResearchRenderer asks for. Each node makes its circle and marker in setUp, then build follows
 * the tech's "next" ids, fetches those nodes from the renderer and connects them. A band belongs
 * to the later node of its pair, while its width depends on the earlier one's tech. Node and
 * marker share one position, so a move of the node reaches the marker without a call.
 */
#include "screens/research/ResearchNode.h"

#include <fmt/core.h>

#include <algorithm>
#include <utility>

#include "game/data/TransporterTypes.h"
#include "game/research/ResearchView.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Transporter.h"
#include "screens/research/ResearchCenter.h"
#include "screens/research/ResearchConnectionRenderer.h"
#include "screens/research/ResearchRenderer.h"
#include "screens/research/ResearchScreen.h"
#include "screens/research/ResearchTransporter.h"
#include "screens/research/ResearchUpgrade.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/load/LoadingManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr int IDS_PER_CENTER = 100;
constexpr double CENTER_CIRCLE_SCALE = 1.1;
constexpr double HEIGHT = 2;
constexpr double CIRCLE_DEGREES_PER_MILLISECOND = -0.01;
constexpr double OPEN_BAND_WIDTH = 2;
constexpr double CLOSED_BAND_WIDTH = 0.5;

// The tree lies flat, so the record's y becomes the scene's z and the height is the same for all
// nodes. A record without coordinates lands at the origin.
V3D placeOf(const Value& record) {
    const double x = record["x"].toNumber(0);
    const double z = record["y"].toNumber(0);
    return x != 0 && z != 0 ? V3D{x, HEIGHT, z} : V3D{0, HEIGHT, 0};
}

Ref<Mesh3D> makeModel(int type) {
    const auto data = LoadingManager::instance().getMeshData(fmt::format("mesh/t{:02}.3do", type), /*merge=*/true);
    data->setTextureFile("mesh/texture/mod.atf");
    data->setNormalFile("mesh/normal/mod.atf");
    data->setMaterialFile("mesh/texture/mod_material.atf");
    auto mesh = make<Mesh3D>(data, 2 * Transporter::getTransporterSize(type));
    TransporterTypes::applyTransporterColor(*mesh, type);
    return mesh;
}

} // namespace

ResearchNode::ResearchNode(int techId, std::uint32_t color, ResearchView* view)
    : mTechId(techId), mTech(view->getTech(techId)), mCenter(techId % IDS_PER_CENTER == 0), mColor(color) {}

// The circle has to come first, because setSize and setColor write to it. The marker has to exist
// before setMesh3D, which hands the model on to it.
void ResearchNode::setUp() {
    RenderObject::setUp();
    mCircle = registerObject(
        make<SpriteRenderer>(mCenter ? "compress/techtree_center_colorcode.atf" : "compress/dotted_circle.atf"));
    addRenderChild(mCircle);
    setSize(mSize);
    setColor(mColor);
    setTranslation(placeOf(mTech->techData()));
    addMarker();
    if (mTech->transporter() != 0 && mTech->techData()["mesh"].truthy()) {
        setMesh3D(makeModel(mTech->transporter()));
    }
}

// The root of the tree borrows the screen's lasting marker, and other nodes add their own to the
// node layer. The root is known by the marker's phase: at phase 2 it is tech 1000. The phase must
// therefore be set before the node is made.
void ResearchNode::addMarker() {
    ResearchScreen& screen = *ResearchRenderer::instance().screen();
    if (mTechId == screen.rootMarker().phase() * IDS_PER_ERA) {
        mResearchInfo = &screen.rootMarker();
    } else if (mCenter) {
        mResearchInfo = screen.nodeContainer().addChild(registerObject(make<ResearchCenter>(mTechId / IDS_PER_ERA)));
    } else if (mTech->transporter() != 0) {
        mResearchInfo = screen.nodeContainer().addChild(registerObject(make<ResearchTransporter>(mTech.get())));
    } else {
        mResearchInfo = screen.nodeContainer().addChild(registerObject(make<ResearchUpgrade>(mTech.get())));
    }
    mResearchInfo->setTarget(mPos);
}

void ResearchNode::build() {
    // The flag is set before the links are followed, so a loop in the data or a second path to
    // this node ends here.
    if (std::exchange(mBuilt, true)) {
        return;
    }
    const Value& record = mTech->techData();
    // The colour is settled before the loop, since getNode passes it to new nodes. A tech without
    // a transporter thus keeps the colour of the node that first led to it.
    if (mTechId == 0) {
        setColor(WHITE);
    } else if (record.has("transporter")) {
        setColor(GoodUtils::getGroupColor(TransporterTypes::getGroupType(record["transporter"].toInt())));
    }
    for (const int id : record["next"].toInts()) {
        if (ResearchNode* node = ResearchRenderer::instance().getNode(id, mColor)) {
            addNode(*node);
            node->build();
        }
    }
}

// Two links are refused: one to a node that already draws this one, which would make the drawing
// circular, and one that already has a band from here.
void ResearchNode::addNode(ResearchNode& node) {
    const auto startsHere = [this](const auto& band) { return band->node2() == this; };
    if (!isDrawnBy(node) && std::ranges::none_of(node.mConnections, startsHere)) {
        node.onNodeConnected(*this);
        addRenderChild(&node);
    }
}

// The walk up the drawing parents starts at this node itself, so a tech that names itself as its
// successor is refused too.
bool ResearchNode::isDrawnBy(const ResearchNode& node) const {
    const RenderObject* above = this;
    while (above && above != &node) {
        above = above->rendererParent();
    }
    return above != nullptr;
}

// A node with several predecessors gets one band for each of them. The bands take this node's
// colour, and a later setColor repaints them.
void ResearchNode::onNodeConnected(ResearchNode& parent) {
    const auto band = registerObject(make<ResearchConnectionRenderer>(this, &parent));
    band->setColor(mColor);
    addRenderChild(band);
    mConnections.push_back(band);
}

void ResearchNode::setColor(std::uint32_t color) {
    mColor = color;
    mCircle->setColor(color);
    for (const auto& band : mConnections) {
        band->setColor(color);
    }
}

// A centre's circle is drawn a tenth larger than its radius: size 6 gives scale 6.6. The bands
// still measure from 6, so they reach slightly under the circle's edge.
void ResearchNode::setSize(double size) {
    mSize = size;
    mCircle->setScale(mCenter ? size * CENTER_CIRCLE_SCALE : size);
}

void ResearchNode::setRotation(double degrees) {
    mRotation = degrees;
    updateTransform();
}

void ResearchNode::setTranslation(const V3D& place) {
    mTranslation = place;
    updateTransform();
}

// The position is written into the shared point, not replaced by a new one, because the marker
// holds the same pointer.
void ResearchNode::updateTransform() {
    mTransform = M3D::createRotationMatrix(V3D::Y_AXIS, mRotation).translate(mTranslation);
    *mPos = mTransform.getPos();
}

void ResearchNode::setMesh3D(Ref<Mesh3D> mesh) {
    mResearchInfo->setMesh3D(std::move(mesh));
}

void ResearchNode::draw() {
    // The widths are set at each draw, so a band opens as soon as the tech before it is
    // researched, with no event needed.
    for (const auto& band : mConnections) {
        const Tech* before = band->node2()->tech();
        band->setWidth(before && before->researched() ? OPEN_BAND_WIDTH : CLOSED_BAND_WIDTH);
    }
    const double turn = mCenter ? 0 : Utils::timer() * CIRCLE_DEGREES_PER_MILLISECOND;
    mCircle->setTransform(M3D::createRotationMatrix(V3D::Y_AXIS, turn) * mTransform);
    RenderObject::draw();
}

} // namespace quellan
