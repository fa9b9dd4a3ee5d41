// The parts of a hero's body that the gait's layers move.
#pragma once

#include "engine/animation/bone_mask.hpp"

namespace Orvessa::Keepwright::BodyMasks {

struct ArmParts {
    bool leftToo = false;
    bool weapons = false;  ///< wherever they hang
};

BoneMask Legs(Handle<Node> model);
BoneMask UpperBodyAndWeapons(Handle<Node> model);
/// The right one, from its shoulder on.
BoneMask Arms(Handle<Node> model, ArmParts parts);

}  // namespace Orvessa::Keepwright::BodyMasks
