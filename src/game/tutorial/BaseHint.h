#pragma once

#include <string>
#include <utility>

#include "game/tutorial/ITutorial.h"

namespace quellan {

class HabitatView;

/// A condition on the player's game that, while it holds, suggests one thing to do next.
class BaseHint : public BaseObject {
public:
    enum Type {
        /// Not shown to a player who has hidden the guide figure.
        HINT_NORMAL = 0,
        /// Always shown, and may open its dialog by itself.
        HINT_ESSENTIAL = 1,
        /// The same, and its dialog cannot be closed.
        HINT_ULTRA = 2,
        /// Only ever a note on the welcome screen.
        HINT_LOW = 3,
    };

    /// Makes a fresh tutorial of one kind.
    using TutorialClass = Ref<ITutorial> (*)();

    BaseHint(Tutorial id, int prio, Type type = HINT_NORMAL, TutorialClass tutorial = nullptr, std::string icon = {})
        : mIcon(std::move(icon)), mHintId(id), mPrio(prio), mType(type), mTutorialClass(tutorial) {}

    Tutorial id() const { return mHintId; }
    /// Smaller comes first.
    int prio() const { return mPrio; }
    Type type() const { return mType; }
    std::string name() const { return std::string(enumName(mHintId)); }

    // Text keys.
    std::string title() const { return "SID_TUT_" + name(); }
    virtual std::string text() const { return "SID_HINT_" + name(); }
    virtual std::string icon() const { return mIcon; }

    /// Whether it holds now. It may note down what its tutorial needs.
    virtual bool check() { return false; }
    /// Null when it leads to no tutorial.
    virtual TutorialClass tutorialClass() const { return mTutorialClass; }
    /// Whose reward it promises.
    virtual Tutorial rewardId() const { return mHintId; }

protected:
    /// The player's own.
    static HabitatView& habitatView();

    std::string mIcon;

private:
    Tutorial mHintId;
    int mPrio;
    Type mType;
    TutorialClass mTutorialClass;
};

} // namespace quellan
