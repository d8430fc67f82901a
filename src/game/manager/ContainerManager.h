#pragma once

#include <map>
#include <string_view>
#include <utility>
#include <vector>

#include "enums/GoodType.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// A number of container licences to buy or to sell.
struct ContainerOrder {
    GoodType goodType{};
    int number = 0;

    bool operator==(const ContainerOrder&) const = default;
};

/// The player's container licences: for each good, how many are free and how many the transporters use.
class ContainerManager : public XEventDispatcher, public Singleton<ContainerManager> {
public:
    /// Sent for each count that changes; the data is the good.
    static constexpr EventType UPDATE_EVENT = "ContainerUpdateEvent";

    /// Takes a list of the server's licence records. Goods that it does not name keep their counts.
    void applyData(const Value& list);
    void setTo(GoodType good, int free = 0, int used = 0);
    void notifyUpdate(GoodType good) { dispatchSimpleXEvent(UPDATE_EVENT, good); }

    /// The callback runs on success and on failure; nothing else tells the player of a failure.
    void buyContainer(const std::vector<ContainerOrder>& list, const RequestCallback& callback = {},
                      IRequestHandler* handler = nullptr) {
        trade("player/buy/container", list, callback, handler);
    }
    void sellContainer(const std::vector<ContainerOrder>& list, const RequestCallback& callback = {},
                       IRequestHandler* handler = nullptr) {
        trade("player/sell/container", list, callback, handler);
    }
    /// Fetches the counts.
    void updateData();

    int getFreeContainer(GoodType good) const { return countIn(mFree, good); }
    int getUsedContainer(GoodType good) const { return countIn(mUsed, good); }
    int getOverallContainer(GoodType good) const;

    /// For one licence, not rounded.
    static double getContainerPrice(GoodType good);
    static double getContainerSellPrice(GoodType good);
    static double getContainerLevel(GoodType good);
    static int getContainerPhase(GoodType good);

protected:
    void setUp() override;

private:
    using Counts = std::map<GoodType, int>;

    static int countIn(const Counts& counts, GoodType good);
    void setCount(Counts& counts, GoodType good, int count);
    void trade(std::string_view path, const std::vector<ContainerOrder>& list, const RequestCallback& callback,
               IRequestHandler* handler);

    Counts mFree;
    Counts mUsed;
};

} // namespace quellan
