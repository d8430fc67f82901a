#pragma once

#include <unordered_map>
#include <vector>

#include "system/basic/SafeList.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class Transporter;

/// The client's copy of one player's fleet. It owns the transporters; one leaves only by being disposed.
class TransporterView : public XEventDispatcher {
public:
    /// Both have the transporter as their subject.
    static constexpr EventType NEW_TRANSPORTER = "TransporterHandleNewTransporter";
    static constexpr EventType REMOVED_TRANSPORTER = "TransporterHandleRemovedTransporter";

    using Fleet = SafeList<Ref<Transporter>>;

    /// Fetches the fleet at once.
    explicit TransporterView(int playerId) : mPlayerID(playerId) {}

    /// The player's id.
    int id() const { return mPlayerID; }
    /// The first answer has been applied.
    bool ready() const { return mReady; }
    void updateAll();

    /// Applies a server record to its transporter, which is made if it is new. Null for a record that had to be
    /// skipped.
    Transporter* createTransporter(const Value& data);
    void addTransporter(Transporter& transporter);

    /// In the order in which they joined.
    Fleet& transporters() { return mTransporters; }
    const Fleet& transporters() const { return mTransporters; }
    Transporter* getTransporter(int id) const;
    int numTransporter() const { return mTransporters.size(); }
    /// Without the bonus transporters.
    int numNormalTransporter() const;
    Transporter* firstParkingTransporter() const;

    int repairCosts() const;
    /// In percent; 0 for an empty fleet.
    double avgCondition() const;
    /// Money per hour.
    double overallRevenue() const;

    void repairAll(IRequestHandler* requestHandler = nullptr);
    /// Every transporter announces its data again.
    void tellAll();
    /// Moves the fleet on by a frame. In a running world the entity manager does that.
    void update();

protected:
    void setUp() override;
    void onDispose() override;

private:
    void onFleetData(NetRequest& request);
    void onTransporterRemoved(XEvent& event);

    int mPlayerID;
    bool mReady = false;
    std::vector<Weak<NetRequest>> mQuestionsAboutOthers;
    Fleet mTransporters;
    std::unordered_map<int, Weak<Transporter>> mTransporterLookup;
};

} // namespace quellan
