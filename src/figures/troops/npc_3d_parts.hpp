// The pieces of one troop figure; only for the files of `ZARN_Npc3D`.
#pragma once

#include "figures/troops/npc_3d.hpp"
#include "figures/troops/troop_card.hpp"
#include "figures/troops/troop_motion.hpp"

namespace Orvessa::Keepwright {

/// Each may refer to those before it.
struct ZARN_Npc3D::Parts {
    Parts(const ZARN_Npc3D& figure, float yaw)
        : body(figure.kind, room.GetNode(), figure.builtLod1_),
          motion(figure.kind, body, figure.GetNode()->Position(), figure.M(), yaw) {}

    TroopRoom room;
    TroopBody body;
    TroopMotion motion;
    std::optional<TroopCard> card;  ///< none in the 3D world
};

}  // namespace Orvessa::Keepwright
