#pragma once

#include <utility>

#include "screens/map/Marker.h"

namespace quellan {

class WorldEntity;

/// The base of the detail panels of world entities, of which one is open at a time. It stands on its entity, follows
/// its data and closes when the entity goes. A subclass loads its layout in its set-up.
class BaseSelector : public Marker {
public:
    explicit BaseSelector(int entityId) : mEntityId(entityId) {}

    /// Switches to the map and makes the panel. The caller adds it to a layer.
    template <class Selector, class... More>
    static Ref<Selector> openSelector(int entityId, More&&... more) {
        gameModes().forceMap();
        return make<Selector>(entityId, std::forward<More>(more)...);
    }
    /// The panel that is open now, or null.
    static XScreen* currentSelector();
    /// Closes the current panel, and lets the screen take its place.
    static void setSingletonScreen(XScreen* screen);

    int entityId() const { return mEntityId; }
    /// Null until the layout has loaded, and once the entity is gone.
    WorldEntity* entity() const { return mEntity; }
    /// Binds the panel to another entity. An id that names none closes it.
    virtual void setID(int entityId);

protected:
    void setUp() override;
    /// Binds the entity, and so runs `onDataUpdate`: an override finds its elements before it calls this.
    void onLoadComplete() override;

    /// Runs right after binding, and on every update of the entity.
    virtual void onDataUpdate() {}
    virtual void onEntityRemoved() { close(); }

private:
    int mEntityId;
    Weak<WorldEntity> mEntity;
};

} // namespace quellan
