#pragma once

#include <vector>

#include "system/UI/XContainer.h"

namespace quellan {

class Item;

/// The tile of the lottery's preview in which the player leafs through the plugins that can be won.
class LAFPreviewPlugin : public XContainer {
public:
    explicit LAFPreviewPlugin(XLibrary* context) : XContainer(context, templateLayout("tPreviewPlugin")) {}

protected:
    void setUp() override;

private:
    void leaf(int step);

    std::vector<const Item*> mItems;
    int mIndex = 0;
};

} // namespace quellan
