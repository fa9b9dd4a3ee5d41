// Steps that close what is open.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Back to a clean home screen, whatever is open.
void CloseAllUi();
/// Presses the last button on show that is named as one that closes a screen.
Steps CloseAnyTemplate(Autopilot& run, std::string tag);
/// Takes away the notice that the closed test shows once, if it is there.
Steps DismissNotice();

}  // namespace Orvessa::Keepwright
