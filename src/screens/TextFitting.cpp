#include "screens/TextFitting.h"

#include "system/UI/XText.h"

namespace quellan {

void growToFit(XDisplayObject& box, XText* text) {
    if (!text) {
        return;
    }
    box.invalidateChildren();
    text->updateVertices();
    if (const double lacking = text->getTextHeight() - text->bounds().height; lacking > 0) {
        box.setHeight(box.height() + std::ceil(lacking));
    }
}

} // namespace quellan
