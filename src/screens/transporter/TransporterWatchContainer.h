#pragma once

#include <cstdint>
#include <deque>

#include "system/UI/XContainer.h"

namespace quellan {

class Transporter;
class TransporterView;

/// One watched player with their transporters below, which come in one at a time so that a large fleet costs no frame.
class TransporterWatchContainer : public XContainer {
public:
    /// Without any rows.
    static constexpr double MIN_HEIGHT = 200;

    TransporterWatchContainer(XLibrary* context, TransporterView& view);
    TransporterView* view() const { return mView; }

protected:
    void setUp() override;

private:
    void onFrame();
    void addRow(Transporter& transporter);
    void stackRows();
    void toggleFold();

    Weak<TransporterView> mView;
    Weak<XDisplayObject> mHook;
    std::deque<Weak<Transporter>> mQueue;
    int mStackedRows = 0;
    std::int64_t mNextRowTime = 0;
};

} // namespace quellan
