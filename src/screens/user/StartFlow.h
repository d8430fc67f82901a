#pragma once

#include "system/UI/XScreen.h"

namespace quellan {

/// What the screens between the login and the game share.
namespace StartFlow {

/// Puts a screen on the loading screen, which stands behind the whole flow.
void show(const Ref<XScreen>& screen);

/// Puts a screen on the root screen: above all of its layers, but below the toast.
void showOnRoot(const Ref<XScreen>& screen);
/// Adds a pop-up with a failed request's code and its error object.
void showError(XScreen& screen, const NetRequest& request);

} // namespace StartFlow

} // namespace quellan
