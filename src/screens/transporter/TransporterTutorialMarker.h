#pragma once

#include <cstdint>
#include <string_view>

#include "screens/map/WorldMarker.h"

namespace quellan {

class Transporter;

/// Follows the first transporter that the player sends, and tells in six steps what it is doing. The delivery solves
/// the tutorial and ends the marker. It places itself on the map's layer.
class TransporterTutorialMarker : public WorldMarker {
public:
    explicit TransporterTutorialMarker(Transporter& transporter);
    std::string_view className() const override { return "screens.transporter::TransporterTutorialMarker"; }
    void update() override;

protected:
    void setUp() override;
    std::string_view layoutTemplate() const override { return "tTransporterTutorialMarker"; }

private:
    enum Step { SENT, UNDER_WAY, AWAITING_LOAD, LOADED, HAULING, AWAITING_DELIVERY, DONE };

    void advance();
    void enter(Step step);
    bool elapsed() const;

    Weak<Transporter> mTransporter;
    Step mStep = SENT;
    std::int64_t mStepStart = 0;
};

} // namespace quellan
