#pragma once

#include "system/UI/XContainer.h"

namespace quellan {

class Transporter;

/// The shop's card of one transporter type: price, research and attributes, and the one button that leads to it.
class BuyTransporterContainer : public XContainer {
public:
    BuyTransporterContainer(XLibrary* screen, int colonyId, int type, Transporter* toReplace = nullptr);

    static bool isResearched(int type);

    int type() const { return mType; }
    /// As it was when the card was made.
    bool researched() const { return mResearched; }
    bool canAfford() const;

protected:
    void setUp() override;

private:
    void showOffer();
    void showRegularOffer();
    void showBonusOffer();
    void showResearch();
    void onBuyPressed(XButton& button);
    void replace();

    int mColonyId;
    int mType;
    bool mReplaces;
    Weak<Transporter> mToReplace;
    bool mResearched = false;
    /// Less what the transporter that is replaced fetches, so it may be negative.
    int mPrice = 0;
};

} // namespace quellan
