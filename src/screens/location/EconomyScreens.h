/*
 * Connects two interfaces of the game's model to the screens that serve them. Both are private
 * bases, so callers reach the overrides through the interfaces and not through this class.
 */
#pragma once

#include "game/schedule/ScheduleEditor.h"
#include "game/world/entities/EntityScreens.h"
#include "support/Hook.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// Gives the world's entities their panels and markers, and the route model its editor, for as long as it exists.
class EconomyScreens : public BaseObject,
                       public Singleton<EconomyScreens>,
                       private EntityScreens,
                       private ScheduleEditor {
private:
    XDisplayObject* openFactoryPanel(int id, int preselection) override;
    XDisplayObject* openColonyPanel(int id, int preselection) override;
    XDisplayObject* openTransporterPanel(int id) override;
    Ref<BaseObject> createTransporterMarker(Transporter& transporter) override;
    Ref<XDisplayObject> createFactoryMarker() override;
    Ref<XDisplayObject> createColonyMarker() override;
    void showLocationMarker(XDisplayObject& marker, int id) override;
    void recycleLocationMarker(XDisplayObject& marker) override;

    void forceMapMode() override;
    BaseObject* showScreen(BaseObject* screen) override;

    // The hooks are members, and members are destroyed before base classes. Each hook is thus gone
    // while the interface that it refers to still exists.
    Hook<EntityScreens> mEntityHook{*this};
    Hook<ScheduleEditor> mEditorHook{*this};
};

} // namespace quellan
