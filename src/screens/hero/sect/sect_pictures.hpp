// How the sect choice pictures a sect: each by the best source that exists.
#pragma once

#include <string_view>

#include "data/hero_sect.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::SectPictures {

/// The visual of the sect's hero, for previews.
const std::string& Preview(const ZarnSectDef& sect);

/// A painted portrait, a bust, or the sprite.
void AddCardPicture(Handle<Node> root, const ZarnSectDef& sect, int index, const Edges& card);

/// The route's portrait, the live hero, the full picture, or the sprite. Gives its caption.
std::string_view AddStagePicture(Handle<Node> root, const ZarnSectDef& sect,
                                 std::string_view routeId);

}  // namespace Orvessa::Keepwright::SectPictures
