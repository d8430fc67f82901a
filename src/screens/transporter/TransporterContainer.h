#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "game/profile/ProfileSettings.h"
#include "screens/transporter/SortCycle.h"
#include "system/UI/XContainer.h"

namespace quellan {

class Transporter;

/// The row of one transporter in any list. It keeps itself current, leaves its list when the transporter goes, and
/// fills only the elements that its template has.
class TransporterContainer : public XContainer {
public:
    static constexpr std::uint32_t TURBO_COLOR = 0xB50B0B;
    static constexpr std::uint32_t NORMAL_COLOR = 0x31B29F;
    static constexpr std::string_view DEFAULT_TEMPLATE = "tTransporterContainer";

    static constexpr std::string_view SORT_TAG_AGE = "age";
    static constexpr std::string_view SORT_TAG_REVENUE = "revenue";
    static constexpr std::string_view SORT_TAG_NAME = "name";
    static constexpr std::string_view SORT_TAG_TASK = "task";
    static constexpr std::string_view SORT_TAG_CONDITION = "condition";
    static constexpr std::string_view SORT_TAG_TYPE = "type";
    static constexpr std::array SORT_TAGS{SORT_TAG_AGE,  SORT_TAG_REVENUE,   SORT_TAG_NAME,
                                          SORT_TAG_TASK, SORT_TAG_CONDITION, SORT_TAG_TYPE};
    /// The player's choice among them.
    static constexpr SortCycle SORTING{ProfileSettings::TRANSPORTER_LIST_SORT_IDX, SORT_TAGS,
                                       "SID_TRANSPORTER_SORT_BY_"};

    /// A row of the default template, from the pool if it has one.
    static Ref<TransporterContainer> create(XLibrary* context, Transporter& transporter);
    /// A row of another template is never pooled.
    explicit TransporterContainer(XLibrary* context, std::string_view rowTemplate = DEFAULT_TEMPLATE);

    void setContainerData(Transporter& transporter);
    Transporter* transporter() const { return mTransporter; }
    Transporter* getTransporter() const { return mTransporter; }
    void updateData();

    void setRank(int rank) override;
    std::string getSortValue(std::string_view tag) const override;
    void recycle() override;
    void update() override;

protected:
    void setUp() override;

private:
    void showTendency(double tendency);
    void showStats();
    void showGoods();
    void showWarnings();
    void openPanel();
    void editRoute();

    Weak<Transporter> mTransporter;
    bool mPooled;
    int mRank = -1;
};

} // namespace quellan
