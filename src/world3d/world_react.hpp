// How the scenery of the 3D world answers the blows of a fight.
#pragma once

#include <vector>

#include "engine/math/vectors.hpp"
#include "launch/option.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright {

/// Remembers how wet and how frosted each small square of the 3D ground is, so that elements can
/// answer each other. It draws nothing. Points and radii are in metres.
class ZARN_RndSurface {
public:
    static constexpr float CELL = 0.6f;
    static constexpr int kMaxCells = 400;

    /// Wets the ground, which melts frost. Ground beyond `kMaxCells` stays dry.
    static void Water(Vec3 at, float radius, float amount);
    /// Only wet ground freezes. Gives up to six of the places that did.
    static std::vector<Vec3> Freeze(Vec3 at, float radius);
    /// Dries and thaws. Gives up to four places from which steam rises.
    static std::vector<Vec3> Heat(Vec3 at, float radius);

    static float WetAt(Vec3 at);
    /// The number of squares that are wet or frosted.
    static int Live();
    static void Tick(float seconds);
    static void Reset();

    // For test reports.
    static inline int WetWrites = 0;
    static inline int FrostOnWet = 0;
    static inline int FrostNoWet = 0;
    static inline int SteamOnWet = 0;
    static inline int PeakCells = 0;
};

/// The one door through which the blows of a fight reach the scenery.
class ZARN_WorldReact {
public:
    using El = WorldImpact::El;
    using Force = WorldImpact::Force;

    /// Blows leave their marks on the world.
    static constexpr OnWhenOne Flag{"-zarnworldreact"};
    /// Blows leave marks, and the 3D world is shown. In a war of 10 against 10 there would be too
    /// many.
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
