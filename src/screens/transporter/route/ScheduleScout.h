#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "enums/GoodType.h"
#include "screens/VeskScreen.h"

namespace quellan {

class Transporter;

/// Lists the shuttle runs that would pay best for a transporter, for one good or for all. It opens within the route
/// editor, and stays open when a run is chosen.
class ScheduleScout : public VeskScreen {
public:
    /// The subject is the `ScoutRouteContainer` that was chosen.
    static constexpr EventType SELECT = "ScheduleScout::selectRoute";

    explicit ScheduleScout(Transporter* transporter);
    std::string_view className() const override { return "screens.transporter::ScheduleScout"; }

    void setTransporter(Transporter* transporter);
    void onCheckChange(XCheckButton& check) override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void setGood(std::optional<GoodType> good);
    void pickGood();
    std::vector<GoodType> goodsToSearch() const;
    void search();

    Weak<Transporter> mTransporter;
    /// Without one, all goods are searched.
    std::optional<GoodType> mGood;
    Weak<XList> mList;
};

} // namespace quellan
