// What the premium shop's panel shows.
#pragma once

#include "ui/kit.hpp"

namespace Orvessa::Keepwright::PremiumPanel {

/// Where the box for gift codes belongs.
inline constexpr Edges kCodeField{260, 786, 900, 836};

/// Gives the root, 1920 by 1080 in the middle of the screen.
Handle<Node> Build(Handle<Node> canvas, bool topUp);

}  // namespace Orvessa::Keepwright::PremiumPanel
