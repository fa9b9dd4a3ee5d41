// What `sprites` asks of the modules above it.
#pragma once

#include <optional>
#include <string>

#include "core/hook.hpp"
#include "engine/render/assets/texture.hpp"

namespace Orvessa::Keepwright::SpriteHooks {

/// The world distance along x between two neighbouring cells of the town's grid, if there is one.
inline Hook<std::optional<float>()> gridStepX{"sprites.gridStepX"};

/// Tells the audit of reference art that the sheet of a key was loaded.
inline Hook<void(const std::string&, const Ref<Texture>&)> sheetLoaded{"sprites.sheetLoaded"};

}  // namespace Orvessa::Keepwright::SpriteHooks
