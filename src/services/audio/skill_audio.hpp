#pragma once

#include <string>
#include <string_view>

#include "engine/scene/node.hpp"
#include "services/audio/voices.hpp"
#include "stage/hero_figure.hpp"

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

    struct Sound {
        Vec3 at{0};  ///< in the 2D view
        ZarnPrio priority = ZarnPrio::PlayerAction;
        float volume = 1;
        float delay = 0;
        bool screen = true;  ///< heard wherever on the screen it is
    };
    /// What a hero does. In a room, the heroes of others are fainter than the player's own. They
    /// fade with the distance, and are silent out of view; so is the own one in a war, where the
    /// view may lie elsewhere.
    static void OfHero(Handle<HeroFigure> hero, const std::string& event, const Sound& sound);

    static inline int Fired = 0;
    static inline int ElemFired = 0;
};

}  // namespace Orvessa::Keepwright
