#pragma once

#include "launch/option.hpp"
#include "world3d/react/impact.hpp"

namespace Orvessa::Keepwright {

/// The one door through which the blows of a fight reach the scenery.
class ZARN_WorldReact {
public:
    using El = WorldImpact::El;
    using Force = WorldImpact::Force;

    /// Blows leave their marks on the world.
    static constexpr OnWhenOne Flag{"-zarnworldreact"};
    /// And the 3D world is shown. In a war of 10 against 10 there would be too many.
    static bool On();

    /// Dropped without a trace unless `On`.
    static void Impact(const WorldImpact& impact);
    /// A hit of the player's hero, between two points of the 2D view. `splash` is in cells.
    static void HeroHit(Vec3 target, Vec3 hero, bool skill, float splash);
    /// By the hero's sect, or else by the element in the player's state.
    static El HeroElement();
    static El ElementOf(std::string_view sectCode, std::string_view elementName);
    /// Takes every mark off the scenery, and dries the ground.
    static void ResetAll();

    static inline int Impacts = 0;
    // Counted by the skill layer.
    static inline int Decals = 0;
    static inline int StateWrites = 0;
};

}  // namespace Orvessa::Keepwright
