#pragma once

namespace Orvessa::Keepwright {

/// Makes the `ThreadDispatcher` once a scene has loaded. The client is made on first use.
void InstallNet();

}  // namespace Orvessa::Keepwright
