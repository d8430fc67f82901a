#pragma once

#include "enums/Ingredient.h"
#include "system/UI/XContainer.h"

namespace quellan {

/// An ingredient of a recipe, which can be ticked off once.
class ItemIngredientContainer : public XContainer {
public:
    ItemIngredientContainer(XLibrary* context, Ingredient kind);

protected:
    void setUp() override;

private:
    void tickOff(XButton& button);

    Ingredient mKind;
};

} // namespace quellan
