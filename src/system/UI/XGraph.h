#pragma once

#include <vector>

#include "system/UI/XImage.h"

namespace quellan {

/// The element of the tag "graph": a series of values as a filled curve. The picture stands upside down under each
/// segment, with its bottom row along the curve.
class XGraph : public XImage {
public:
    using XImage::XImage;

    /// Widens the range to hold the value.
    void addValue(double value);
    const std::vector<double>& values() const { return mVecValues; }

    double min() const { return mMinValue; }
    double max() const { return mMaxValue; }
    void setMin(double value);
    void setMax(double value);
    double thickness() const { return mThickness; }
    void setThickness(double thickness);

    void applyValue(Attrib key, const Value& value) override;
    Value getAttribValue(Attrib key) const override;
    void updateVertices() override;

private:
    double mThickness = 3;
    double mMinValue = 0;
    double mMaxValue = 100;
    std::vector<double> mVecValues;
};

} // namespace quellan
