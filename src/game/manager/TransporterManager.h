#pragma once

#include <set>

#include "game/data/TransporterTypes.h"
#include "system/basic/SafeList.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class Transporter;
class TransporterView;

/// The fleets that the player sees, the own one first: it keeps them current from the event channel, and buys
/// transporters. Making it fetches the own fleet. Its static operations are those of `TransporterTypes`.
class TransporterManager : public XEventDispatcher, public TransporterTypes, public Singleton<TransporterManager> {
public:
    /// Some transporter has applied a record.
    static constexpr EventType UPDATE_EVENT = "TransporterManager::updateEvent";
    /// Both have the view as their subject.
    static constexpr EventType VIEW_ADDED = "TransporterManager::viewAdded";
    static constexpr EventType VIEW_REMOVED = "TransporterManager::viewRemoved";

    /// The player's fleet, made and fetched if it is not yet shown.
    TransporterView& createView(int playerId);
    /// The own fleet stays, whoever the server has since said that the player is.
    void removeView(int playerId);
    TransporterView* getView(int playerId) const;
    /// The fleet of the player who is logged in now, or null.
    TransporterView* ownView() const;
    /// The own fleet, as it was made with this manager.
    TransporterView* view() const { return mView; }
    const SafeList<Ref<TransporterView>>& views() const { return mViews; }
    int numViews() const { return mViews.size(); }
    void updateAll();

    /// From any fleet; null when there is none.
    Transporter* getTransporter(int id) const;
    /// How many of the type the player owns.
    int getTransporterAmount(int type) const;
    static int transporterLimit();
    /// Whether a sale would leave the hangar full all the same: on leaving a guild, say, it can have shrunk.
    bool isOvercrowded() const;
    static void refuseForWantOfRoom();

    /// The callback gets the new transporter, and runs only on success.
    Ref<NetRequest> buy(int type, int locationId, IRequestHandler* requestHandler = nullptr,
                        const Callback<Transporter&>& callback = {});

protected:
    void setUp() override;
    void onDispose() override;

private:
    /// The transporter that the request has bought, or null.
    Transporter* findBought(const NetRequest& request, const std::set<int>& knownIds);
    void onTransporterEvent(XEvent& event);

    Weak<TransporterView> mView;
    SafeList<Ref<TransporterView>> mViews;
    /// By this program run.
    std::set<int> mBoughtIds;
};

} // namespace quellan
