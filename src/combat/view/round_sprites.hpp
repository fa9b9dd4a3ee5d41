// The white round shapes of the HUD and its markers, each made on first use.
#pragma once

#include "engine/render/sprite.hpp"

namespace Orvessa::Keepwright::Combat {

const Ref<Sprite>& Disc();
const Ref<Sprite>& Ring();
/// Thin and blurred; one world unit across.
const Ref<Sprite>& SoftRing();

}  // namespace Orvessa::Keepwright::Combat
