#pragma once

#include <string>
#include <string_view>

#include "core/hook.hpp"

/// What `launch` asks of the modules above it.
namespace Orvessa::Keepwright::LaunchHooks {

/// The text of a resource, patched content first; empty when there is none.
inline Hook<std::string(std::string_view path)> loadText{"launch.loadText"};

}  // namespace Orvessa::Keepwright::LaunchHooks
