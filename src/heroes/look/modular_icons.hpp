// Item icons that show the modular hero's own gear.
#pragma once

#include <string>

#include "engine/render/sprite.hpp"
#include "heroes/look/modular_def.hpp"

namespace Orvessa::Keepwright {

/// The icon's name in the appearance file; empty without an entry.
std::string ModIconName(const ModDef& definition, const std::string& itemKey);

/// Null without one. A hero of a sect gets only that of the first boots.
Ref<Sprite> ModItemIcon(const std::string& itemKey, const ModDef& definition);
/// The same, by the appearance file.
Ref<Sprite> ModItemIcon(const std::string& itemKey);

}  // namespace Orvessa::Keepwright
