#pragma once

namespace Orvessa::Keepwright {

/// Has the launch profile applied as the program starts.
void InstallLaunch();

}  // namespace Orvessa::Keepwright
