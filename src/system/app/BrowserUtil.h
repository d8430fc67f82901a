#pragma once

#include <string_view>

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// What the game asks of a hosting web page. Where there is none, nothing happens.
class BrowserUtil final : public BaseObject, public Singleton<BrowserUtil> {
public:
    static bool supported();
    /// Has the page give the game's element the keyboard focus.
    static void takeKeyboardFocus();

    void setBrowserTitle(std::string_view title);
    /// Reloads the page.
    void refresh();

private:
    void setUp() override;
};

} // namespace quellan
