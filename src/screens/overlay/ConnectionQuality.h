#pragma once

#include "system/UI/XImage.h"

namespace quellan {

/// The signal icon at the top right. It fades away after a change for the better, and stays, red and pulsing, while the
/// connection is lost or slow.
class ConnectionQuality : public XImage {
public:
    static constexpr int QUALITY_OFFLINE = 0;
    static constexpr int QUALITY_BAD = 1;
    static constexpr int QUALITY_OK = 3;
    static constexpr int QUALITY_PERFECT = 5;

    explicit ConnectionQuality(XLibrary* context);

    int quality() const { return mQuality; }
    void setQuality(int quality);

    void update() override;

protected:
    void setUp() override;

private:
    void onOffline() { setQuality(QUALITY_OFFLINE); }
    void onPing(XEvent& event);

    int mQuality = -1;
    double mFadeTarget = 0;
};

} // namespace quellan
