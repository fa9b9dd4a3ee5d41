#pragma once

#include "core/hook.hpp"

/// What `services` asks of code that it cannot name.
namespace Orvessa::Keepwright::ServicesHooks {

/// Activates the content version that is stored on the device, if there is one.
inline Hook<void()> activateLocalContent{"services.activateLocalContent"};

}  // namespace Orvessa::Keepwright::ServicesHooks
