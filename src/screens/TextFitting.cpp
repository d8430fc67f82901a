#include "screens/TextFitting.h"

#include "system/UI/XText.h"
#include "system/UI/XUIManager.h"

namespace quellan {

void growToFit(XDisplayObject& box, XText* text) {
    if (!text) {
        return;
    }
    box.invalidateChildren();
    text->updateVertices();
    if (const double lacking = text->getTextHeight() - text->bounds().height; lacking > 0) {
        box.setHeight(std::min<double>(box.height() + std::ceil(lacking), XUIManager::TARGET_HEIGHT));
    }
}

} // namespace quellan
