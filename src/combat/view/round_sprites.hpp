// The white round shapes of the HUD and its markers, each made on first use.
#pragma once

#include "engine/render/sprite.hpp"

namespace Orvessa::Keepwright::Combat {

inline constexpr int kDiscPixels = 256;

const Ref<Sprite>& Disc();
/// The disc with a border, for a sliced image with round ends.
const Ref<Sprite>& Pill();
const Ref<Sprite>& Ring();
/// Thin and blurred; one world unit across.
const Ref<Sprite>& SoftRing();

}  // namespace Orvessa::Keepwright::Combat
