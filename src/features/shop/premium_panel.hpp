// What the premium shop's panel shows.
#pragma once

#include "engine/ui/scroll_view.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::PremiumPanel {

/// Where the box for gift codes belongs.
inline constexpr Edges kCodeField{260, 786, 900, 836};

/// Gives the root, 1920 by 1080 in the middle of the screen. `goods` is the list of the build
/// before, if they did not fit; the new one keeps its place, and takes over.
Handle<Node> Build(Handle<Node> canvas, bool topUp, Handle<ScrollView>& goods);

}  // namespace Orvessa::Keepwright::PremiumPanel
