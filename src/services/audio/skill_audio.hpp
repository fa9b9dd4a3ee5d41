#pragma once

#include <string_view>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// The sound layers of skill effects, by effect profile and moment.
class ZARN_SkillAudio {
public:
    enum class Ev {
        Prepare,
        Release,
        Travel,
        WeaponSwing,
        TargetContact,
        WorldContact,
        ElementalContact,
        Aftermath,
        BuffLoop,
        BuffEnd,
    };

    static bool On();
    static bool Has(std::string_view profile);
    /// `caster` is the node of the player's hero unit.
    static bool IsHero(Handle<Node> caster);

    /// False when the profile has no sounds here, so that the caller makes its own.
    static bool Fire(std::string_view profile, Ev moment, Vec3 at, Handle<Node> caster);
    /// The sound of an element (1 to 5) that overcomes the defender's (`relation` above 0).
    static void Elemental(int element, int relation, Vec3 at, bool heroAttack);

    static inline int Fired = 0;
    static inline int ElemFired = 0;
};

}  // namespace Orvessa::Keepwright
