/*
 * Builds three nested help levels from one box: `Help` does the work, and its subclasses change
 * only where the help button leads or whether it shows.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "screens/VeskScreen.h"

namespace quellan {

/// The help box that opens over a screen. Its own help button leads two levels deeper.
class Help : public VeskScreen {
public:
    Help(std::string_view title, std::string_view messageKey, const std::vector<Value>& params = {});

    std::string_view className() const override { return "screens::Help"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

    // Called at the click and not during construction, so the override of the actual class
    // decides. The title is handed on unchanged from level to level.
    virtual Ref<Help> makeNextLevel(std::string_view title) const;

private:
    std::string mTitle;
    std::string mMessage;
};

class Help2 : public Help {
public:
    using Help::Help;

    std::string_view className() const override { return "screens::Help2"; }

protected:
    Ref<Help> makeNextLevel(std::string_view title) const override;
};

class Help3 : public Help {
public:
    using Help::Help;

    std::string_view className() const override { return "screens::Help3"; }

protected:
    void onLoadComplete() override;
};

} // namespace quellan
