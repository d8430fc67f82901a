#pragma once

#include "enums/GoodType.h"
#include "system/UI/XContainer.h"

namespace quellan {

/// A row of the good picker: the goods that one era brings, each over the panel of its group.
class GoodContainer : public XContainer {
public:
    /// The data is the good's id; absent for an empty slot.
    static constexpr EventType SELECT = "GoodContainer::select";

    GoodContainer(XLibrary* context, int era);

    void onButtonClick(XButton& button) override;

protected:
    void setUp() override;

private:
    void fillSlot(int slot, GoodType good);

    int mEra;
};

} // namespace quellan
