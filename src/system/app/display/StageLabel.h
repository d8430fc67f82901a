#pragma once

#include <string>
#include <utility>

#include "system/app/display/StageObject.h"
#include "system/app/display/TextFormat.h"

namespace quellan {

/// A fixed text on the 2D layer, wrapped at the object's width and cut at its height.
class StageLabel final : public StageObject {
public:
    explicit StageLabel(TextFormat format) : mFormat(format) {}

    const std::string& text() const { return mText; }
    void setText(std::string text) { change(mText, std::move(text)); }
    platform::TextLayout layout() const;

    void paint(const platform::Canvas& canvas) override;

private:
    TextFormat mFormat;
    std::string mText;
};

} // namespace quellan
