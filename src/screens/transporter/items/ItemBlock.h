#pragma once

#include <vector>

#include "enums/ItemType.h"
#include "system/UI/XContainer.h"

namespace quellan {

class Item;

/// The paged grid of the plugins of one type that the player owns, each once with its amount. All grids share the
/// page, which outlasts them.
class ItemBlock : public XContainer {
public:
    /// The data has the `item` id and its inventory `slot`; it is absent when nothing is selected any more.
    static constexpr EventType SELECTED = "transporterPluginBlockSelected";
    static constexpr int NUM_SLOTS = 12;
    static constexpr int PER_ROW = 3;
    static constexpr double WIDTH = 112;
    static constexpr double MARGIN = 12;

    explicit ItemBlock(XLibrary* context, ItemType type = ItemType::TRANSPORTER);

    /// Shows an item on anything built from "tItem".
    static void showItem(XDisplayObject& display, const Item& item);

    void refresh();
    /// Wraps at both ends.
    void changePage(int step);
    static int page();
    /// The number of pages; at least 1.
    int maxPage() const;
    bool empty() const { return ownedItems().empty(); }
    void unselected();
    /// An unknown item leaves the place empty.
    void addPluginEntry(int displaySlot, int itemId);

protected:
    void setUp() override;

private:
    const std::vector<int>& ownedItems() const;
    XDisplayObject& frameOf(int displaySlot);
    void onItemPressed(XButton& button);

    ItemType mType;
    int mSelectedItem = 0;
};

} // namespace quellan
