#pragma once

namespace Orvessa::Keepwright {

/// Attaches the screens of this module to the town and the session.
void InstallScreens();

}  // namespace Orvessa::Keepwright
