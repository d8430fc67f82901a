#pragma once

#include "support/Geometry.h"
#include "system/events/XEventDispatcher.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace quellan {

class StageEvent;

/// The handle by which a UI element opens a text field of the platform over its own area, styles it and follows it.
/// Whoever opened it closes it with `dispose`. This base has no field and does nothing.
class InputWrapper : public XEventDispatcher {
public:
    static constexpr EventType CHANGE_EVENT = "changeEvent";
    static constexpr EventType ENTER_EVENT = "enterEvent";
    /// The data tells whether Shift was held.
    static constexpr EventType TAB_EVENT = "tabEvent";

    virtual void focus() {}
    /// In stage pixels.
    virtual void setViewPort(const Rectangle&) {}
    virtual void setVisible(bool) {}
    virtual void setDisplayAsPassword(bool) {}
    /// "left", "center" or "right".
    virtual void setTextAlign(std::string_view) {}
    /// For a platform's own field: the stage has only one font.
    virtual void setFontFamily(std::string_view) {}
    virtual void setFontSize(int) {}
    virtual void setColor(std::uint32_t /*rgb*/) {}
    virtual void setShadow(bool) {}
    virtual std::string text() const { return {}; }
    virtual void setText(std::string_view) {}
    virtual int textHeight() const { return 0; }
    virtual void setSelection(int /*begin*/, int /*end*/) {}

protected:
    void setUp() override;
    /// Reports Enter and Tab.
    void onKey(StageEvent& event);
};

} // namespace quellan
