#pragma once

#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

/// Back to a clean home screen, whatever is open.
void CloseAllUi();
/// Takes away the notice that the closed test shows once, if it is there.
Steps DismissNotice();

}  // namespace Orvessa::Keepwright
