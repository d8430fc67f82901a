#pragma once

#include "system/UI/XContainer.h"

namespace quellan {

/// The tile of the lottery's preview that shows the current era's bonus transporter.
class LAFPreviewBonusTransporter : public XContainer {
public:
    LAFPreviewBonusTransporter(XLibrary* context, bool alreadyWon)
        : XContainer(context, templateLayout("tPreviewBonusTransporter")), mAlreadyWon(alreadyWon) {}

protected:
    void setUp() override;

private:
    bool mAlreadyWon;
};

} // namespace quellan
