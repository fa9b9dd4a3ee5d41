#pragma once

#include "core/hook.hpp"
#include "data/kinds.hpp"

/// What `services` asks of code that it cannot name.
namespace Orvessa::Keepwright::ServicesHooks {

/// Activates the content version that is stored on the device, if there is one.
inline Hook<void()> activateLocalContent{"services.activateLocalContent"};

/// The name that an added kind of building has in every language; empty for the others.
inline Hook<std::string(Data::BuildingID)> addedBuildingName{"services.addedBuildingName"};

}  // namespace Orvessa::Keepwright::ServicesHooks
