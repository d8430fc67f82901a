#pragma once

#include <initializer_list>
#include <utility>

#include "system/basic/BaseObject.h"

namespace quellan {

class SocialExtension;

/// One exchange with the social extension. It starts when made, owns itself, and calls back exactly once: also when
/// the extension refuses, which may be at once.
class SocialAttempt : public BaseObject {
public:
    explicit SocialAttempt(Callback<> onEnd) : mOnEnd(std::move(onEnd)) {}

protected:
    void setUp() override;

    virtual void begin(SocialExtension& extension) = 0;
    void endOn(std::initializer_list<EventType> events);
    void end();

private:
    Callback<> mOnEnd;
};

} // namespace quellan
