#pragma once

#include "system/UI/XContainer.h"

namespace quellan {

/// A column of the item factory: a transporter attribute to flip through, and three random ingredients.
class ItemRecipeContainer : public XContainer {
public:
    ItemRecipeContainer(XLibrary* context, int recipe);

    int recipe() const { return mRecipe; }

protected:
    void setUp() override;

private:
    void addIngredients();
    void flip(int by);

    int mRecipe;
    /// From 0, while the attributes are numbered from 1.
    int mAttributeIndex = 0;
};

} // namespace quellan
