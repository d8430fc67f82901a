/*
 * Fits boxes and texts to each other by trial: a text is changed, its vertices are updated, and
 * only then is it measured.
 */
#include "screens/TextFitting.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <string>

#include "support/Text.h"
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
        // A lack of 12.3 adds 13, so that no fraction of a line stays cut off.
        box.setHeight(std::min<double>(box.height() + std::ceil(lacking), XUIManager::TARGET_HEIGHT));
    }
}

void shortenToFit(XText* text) {
    if (!text) {
        return;
    }
    const std::string whole = text->text();
    const auto fits = [text](const std::string& candidate) {
        text->setPlainText(candidate);
        text->updateVertices();
        return text->fitsBox();
    };
    if (fits(whole)) {
        return;
    }
    const auto cutTo = [&](std::size_t length) { return std::string(trim(substring(whole, 0, length))) + "…"; };
    // Halves the range between a length taken to fit and one known not to. With ten characters of
    // which six fit, it tries 5, 7 and 6.
    std::size_t fitting = 0;
    for (std::size_t tooLong = characterCount(whole); fitting + 1 < tooLong;) {
        const std::size_t middle = (fitting + tooLong) / 2;
        (fits(cutTo(middle)) ? fitting : tooLong) = middle;
    }
    // The last trial may have been too long, so the result is set anew. If no character fits, the
    // ellipsis stands alone.
    text->setPlainText(cutTo(fitting));
}

void showShortened(XDisplayObject& holder, std::string_view name, std::string_view text) {
    holder.setPlainText(name, text);
    shortenToFit(holder.findText(name));
}

} // namespace quellan
