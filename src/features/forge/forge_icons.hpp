// The pictures of the forge and of what goes into it. Null where there is none.
#pragma once

#include "data/hero_item.hpp"
#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright::ForgeIcons {

/// The charm.
Ref<Sprite> HoPhuIcon();
/// The furnace.
Ref<Sprite> LoIcon();
/// A forge stone of level 1 to 10.
Ref<Sprite> StoneIcon(int level);
/// A wash stone of tier 1 to 5.
Ref<Sprite> TayIcon(int tier);

/// Of anything that the forge's bag holds.
Ref<Sprite> IconOf(const ZarnItem& item);

}  // namespace Orvessa::Keepwright::ForgeIcons
