#pragma once

#include "data/premium_state.hpp"
#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright {

/// The picture of a good of the premium shop: its own, or a frame that serves all.
Ref<Sprite> GoodIcon(const ZarnPremiumItem& good);

/// The healing potion.
Ref<Sprite> ThuocIcon();

}  // namespace Orvessa::Keepwright
