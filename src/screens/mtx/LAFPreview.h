/*
 * Binds each resource tile to its layout template and prize type; the four subclasses differ in
 * nothing else, and the base class's setUp() does the filling. Every tile is given the prize list
 * as a whole and picks out its own entries.
 */
#pragma once

#include <string_view>
#include <utility>

#include "enums/LotteryPrizeType.h"
#include "system/UI/XContainer.h"

namespace quellan {

/// A tile of the lottery's preview that lists the amounts in which one resource can be won.
class LAFPreview : public XContainer {
public:
    LAFPreview(XLibrary* context, std::string_view templateName, LotteryPrizeType type, Value prizes)
        : XContainer(context, templateLayout(templateName)), mType(type), mPrizes(std::move(prizes)) {}

protected:
    void setUp() override;

private:
    // Compared with each entry's prizeType, and also decides the format of the amount: MONEY is
    // written as currency, the other three as plain numbers.
    LotteryPrizeType mType;
    Value mPrizes;
};

class LAFPreviewMoney : public LAFPreview {
public:
    LAFPreviewMoney(XLibrary* context, Value prizes)
        : LAFPreview(context, "tPreviewMoney", LotteryPrizeType::MONEY, std::move(prizes)) {}
};

class LAFPreviewTritium : public LAFPreview {
public:
    LAFPreviewTritium(XLibrary* context, Value prizes)
        : LAFPreview(context, "tPreviewTritium", LotteryPrizeType::MTX, std::move(prizes)) {}
};

class LAFPreviewPoints : public LAFPreview {
public:
    LAFPreviewPoints(XLibrary* context, Value prizes)
        : LAFPreview(context, "tPreviewPoints", LotteryPrizeType::POINTS, std::move(prizes)) {}
};

class LAFPreviewResearch : public LAFPreview {
public:
    LAFPreviewResearch(XLibrary* context, Value prizes)
        : LAFPreview(context, "tPreviewResearch", LotteryPrizeType::RESEARCH, std::move(prizes)) {}
};

} // namespace quellan
