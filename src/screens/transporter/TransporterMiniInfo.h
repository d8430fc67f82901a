#pragma once

#include <string_view>

#include "screens/map/WorldMarker.h"

namespace quellan {

class Transporter;

/// The pin that follows a watched player's transporter, which owns it.
class TransporterMiniInfo : public WorldMarker {
public:
    explicit TransporterMiniInfo(Transporter& transporter);
    std::string_view className() const override { return "screens.transporter::TransporterMiniInfo"; }

protected:
    void setUp() override;
    std::string_view layoutTemplate() const override { return "tTransporterMiniInfo"; }

private:
    Weak<Transporter> mTransporter;
};

} // namespace quellan
