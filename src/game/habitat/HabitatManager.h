#pragma once

#include <map>
#include <string>

#include "game/habitat/HabitatView.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The configuration of the buildings, a view of each player's habitat, and which of them is shown. It reloads the
/// player's own view whenever the server reports a change.
class HabitatManager : public XEventDispatcher, public Singleton<HabitatManager> {
public:
    /// `loadView` has finished; the subject is the view.
    static constexpr EventType NEW_VIEW_EVENT = "newViewEvent";
    /// `loadView` has failed, and the view that was current stays so.
    static constexpr EventType LOAD_FAILED_EVENT = "HabitatManager::loadFailed";
    /// A building of any view has taken a record.
    static constexpr EventType UPDATE_EVENT = "updateEvent";

    /// Adds or replaces configuration records.
    static void initData(const Value& records);
    /// Absent for a type without a record.
    static const Value& getBuildingData(BuildingType type) { return instance().mConfig[type]; }
    /// Translated.
    static std::string getName(BuildingType type);
    /// The price of the first construction.
    static double getPrice(BuildingType type);

    /// Empty at first.
    HabitatView& getView(int playerId);
    HabitatView& currentView() { return getView(mCurrentUserId); }
    HabitatView& ownView();
    /// Whose habitat is shown; 0 until the first `loadView` has finished.
    int currentUserId() const { return mCurrentUserId; }
    bool showsOwnView() const;

    void applyData(int playerId, const Value& records) { getView(playerId).applyData(records); }
    /// Fetches a player's habitat and makes it the one shown. A call while another is waiting is dropped.
    void loadView(int playerId);

protected:
    void setUp() override;

private:
    void showView(int playerId);
    void onLoadFailed(NetRequest& request);

    Value mConfig;
    std::map<int, Ref<HabitatView>> mViews;
    int mCurrentUserId = 0;
    bool mLoading = false;
};

} // namespace quellan
