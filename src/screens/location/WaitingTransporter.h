#pragma once

#include <string>
#include <string_view>

#include "system/UI/PooledRow.h"

namespace quellan {

class Transporter;

/// A transporter that stands at a location, with a bar that fills until it departs. It leaves its list with it.
class WaitingTransporter : public PooledRow<WaitingTransporter> {
public:
    explicit WaitingTransporter(XLibrary* context) : PooledRow(context, "tMiniInfoTransporterContainer") {}

    void setContainerData(Transporter& transporter);
    Transporter* transporter() const { return mTransporter; }

    /// The one that departs last comes first.
    std::string getSortValue(std::string_view tag) const override;
    void update() override;
    void recycle() override;

protected:
    void setUp() override;

private:
    void openPanel();

    Weak<Transporter> mTransporter;
    Weak<XDisplayObject> mBar;
    double mOverallWait = 0; ///< seconds
    unsigned mFrameCount = 0;
};

} // namespace quellan
