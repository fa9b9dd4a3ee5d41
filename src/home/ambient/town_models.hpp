// What the town's life asks of the buildings that it adorns.
#pragma once

#include <initializer_list>
#include <optional>

#include "engine/math/bounds.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

/// Around what shows of a building or a prop, in the world. What life has added to it, below a node
/// whose name begins with "~", does not count.
std::optional<Bounds> RendBounds(Handle<Node> model);

/// The site's type contains one of these.
bool IsOfType(const Site& site, std::initializer_list<std::string_view> parts);

}  // namespace Orvessa::Keepwright
