#pragma once

#include <string_view>

#include "screens/transporter/items/ItemScreen.h"

namespace quellan {

class Transporter;

/// The plugin slot of a transporter, shown within its panel.
class TransporterItemScreen : public ItemScreen {
public:
    explicit TransporterItemScreen(Transporter* transporter);
    std::string_view className() const override { return "screens.transporter::TransporterItemScreen"; }

    void setReceiver(Transporter& transporter);

protected:
    void setUp() override;

private:
    Transporter* transporter() const;
};

} // namespace quellan
