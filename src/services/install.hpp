#pragma once

namespace Orvessa::Keepwright {

/// Offers the resource loader to the modules below.
void InstallServices();

}  // namespace Orvessa::Keepwright
