#pragma once

namespace Orvessa::Keepwright {

/// Back to a clean home screen, whatever is open.
void CloseAllUi();

}  // namespace Orvessa::Keepwright
