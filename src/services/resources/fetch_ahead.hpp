#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.hpp"

/// Fetching bundles from the web before a load needs them.
namespace Orvessa::Keepwright::FetchAhead {

/// The names and all that they depend on: each once, after its dependencies, and only those that
/// the active version has a location for.
std::vector<std::string> WithDependencies(const std::vector<std::string>& names);

/// Runs `fetch` for each name in order, `atOnce` side by side, as sequences of `owner`.
Steps ForEach(Handle<Component> owner, std::vector<std::string> names, int atOnce,
              std::function<Steps(std::string name)> fetch);

}  // namespace Orvessa::Keepwright::FetchAhead
