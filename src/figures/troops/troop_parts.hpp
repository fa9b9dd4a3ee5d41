#pragma once

#include <optional>

#include "figures/troops/npc_3d.hpp"
#include "figures/troops/troop_card.hpp"
#include "figures/troops/troop_motion.hpp"
#include "figures/troops/troop_room.hpp"

namespace Orvessa::Keepwright {

/// The pieces of one figure, only for the files of `ZARN_Npc3D`. Each may refer to those before it.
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
