#pragma once

#include "support/Hook.h"
#include "system/basic/Ref.h"

namespace quellan {

class Transporter;
class XDisplayObject;

/// The panels and floating markers of the world's entities, which belong to the screens.
class EntityScreens {
public:
    /// In place of a preselected good.
    static constexpr int NO_PRESELECTION = -1;

    static EntityScreens& get() { return Hook<EntityScreens>::get(); }
    virtual ~EntityScreens() = default;

    /// These put the detail panel on the root screen and return it.
    virtual XDisplayObject* openFactoryPanel(int /*id*/, int /*preselection*/) { return nullptr; }
    virtual XDisplayObject* openColonyPanel(int /*id*/, int /*preselection*/) { return nullptr; }
    virtual XDisplayObject* openTransporterPanel(int /*id*/) { return nullptr; }

    /// Makes the marker that floats over a watched player's transporter, which disposes it.
    virtual Ref<BaseObject> createTransporterMarker(Transporter&) { return {}; }

    /// A marker from the object pool, or a new one.
    virtual Ref<XDisplayObject> createFactoryMarker() { return {}; }
    virtual Ref<XDisplayObject> createColonyMarker() { return {}; }
    /// Binds the marker to the location, forces its next display update and adds it to the map's container.
    virtual void showLocationMarker(XDisplayObject& /*marker*/, int /*id*/) {}
    /// Takes the marker off its parent and returns it to the pool.
    virtual void recycleLocationMarker(XDisplayObject& /*marker*/) {}
};

} // namespace quellan
