// A clan's banner: a pattern in one colour on a cloth of another.
#pragma once

#include "data/clan.hpp"
#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

struct ClanBadge {
    /// The pictures "Clan/pattern_0" and onward.
    static constexpr int kPatterns = 12;

    /// "Badge". It is square.
    static ClanBadge Add(Handle<Node> parent, const Placement& placement);

    /// An unknown pattern shows as the first, and an unreadable colour as a new clan's.
    void Show(const Data::Clan& clan) const;

    Handle<Image> _background;
    Handle<Image> _icon;
};

}  // namespace Orvessa::Keepwright
