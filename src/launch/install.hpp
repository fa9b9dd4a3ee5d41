#pragma once

namespace Orvessa::Keepwright {

/// Connects the profile and the application shell to the program's start.
void InstallLaunch();

}  // namespace Orvessa::Keepwright
