#pragma once

#include <vector>

#include "game/tutorial/BaseHint.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The one instance of every hint.
class HintList : public BaseObject, public Singleton<HintList> {
public:
    /// By rising priority.
    const std::vector<Ref<BaseHint>>& list() const { return mList; }

protected:
    void setUp() override;

private:
    std::vector<Ref<BaseHint>> mList;
};

} // namespace quellan
