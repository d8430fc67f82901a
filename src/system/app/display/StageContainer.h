#pragma once

#include "system/app/display/StageObject.h"

#include <cstddef>
#include <vector>

namespace quellan {

/// A group of stage objects, painted in order. Disposing it disposes them.
class StageContainer : public StageObject {
public:
    ~StageContainer() override;

    /// Puts the child on top, taking it from wherever it was.
    void addChild(Ref<StageObject> child);
    void addChildAt(Ref<StageObject> child, std::size_t index);
    void removeChild(StageObject& child);
    void removeChildren();
    const std::vector<Ref<StageObject>>& children() const { return mChildren; }
    /// Counts the children at every depth.
    std::size_t countChildren() const;

    Rectangle paintedArea() const override;
    void paint(const platform::Canvas& canvas) override;

protected:
    void onDispose() override;

private:
    std::vector<Ref<StageObject>> mChildren;
};

} // namespace quellan
