// A factory on the zoomed-out map: its icon, with the goods that it makes above and those that it takes below.

#include <cstddef>
#include <cstdint>

#include "game/utils/GoodUtils.h"
#include "game/world/ZoomMap.h"
#include "game/world/entities/Factory.h"

namespace quellan {
namespace {

constexpr std::uint32_t BUILT_COLOR = 0xFFFFFF00;
constexpr std::uint32_t SITE_COLOR = 0xFF31B29F;
constexpr double GOOD_SIZE = 3;
constexpr std::size_t MOST_GOODS = 4;

/// One side of the icon: an arrow, and where the goods stand for each number of them.
struct GoodsLayout {
    Billboard arrow;
    std::size_t maxGoods;
    Point places[MOST_GOODS][MOST_GOODS];
};

constexpr GoodsLayout OUTPUT_LAYOUT{
    {"icon_delivery_out", {0, -2.5}}, 3, {{{0, -6}}, {{-2, -3.5}, {2, -3.5}}, {{0, -6}, {-3, -2}, {3, -2}}}};
constexpr GoodsLayout INPUT_LAYOUT{
    {"icon_delivery_in", {0, 2.5}},
    4,
    {{{0, 6}}, {{-2, 3.5}, {2, 3.5}}, {{0, 6}, {-3, 3}, {3, 3}}, {{-1.5, 6}, {1.5, 6}, {4, 3}, {-4, 3}}}};

} // namespace

void Factory::updateZoomGoods() {
    const auto add = [this](const Billboard& billboard) { addBillboard(&billboard); };
    // Blank slots fill each side up, so that a redraw takes back the same slots whatever it shows.
    const auto addSide = [&](Goods goods, const GoodsLayout& layout) {
        std::erase_if(goods, [this](GoodType good) { return !phaseOk() || !GoodUtils::isGoodPhaseOk(good); });
        if (goods.size() > layout.maxGoods) {
            return;
        }
        addBillboard(goods.empty() ? nullptr : &layout.arrow);
        for (std::size_t i = 0; i < layout.maxGoods; ++i) {
            if (i < goods.size()) {
                add({GoodUtils::getIcon(goods[i]), layout.places[goods.size() - 1][i], GOOD_SIZE});
            } else {
                addBillboard(nullptr);
            }
        }
    };

    releaseBillboards();
    add({"radial_gradient", {0, 0}, 4, 4, 0xAFFFFFFF});
    add({"icon_white_factory", {0, 0}, 2, 2, level() > 0 ? BUILT_COLOR : SITE_COLOR});
    add({"ui_ring_halfcircle", {0, -3}, 8, 4, 0x7FFFFFFF});
    addSide(output(), OUTPUT_LAYOUT);
    addSide(input(), INPUT_LAYOUT);
}

} // namespace quellan
