#pragma once

#include <optional>
#include <span>

#include "data/army.hpp"
#include "data/building.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// The sounds of a raid: attacks, shots and hits. It knows no view; the battle describes each.
class ZARN_BattleSfx {
public:
    struct BuildingSpot {
        Vec3 at;
        Data::BuildingID kind;
    };

    struct Field {
        float cellSize = 1;
        std::span<const BuildingSpot> buildings{};  ///< to tell what a blow lands on
        bool metalTuning = false;                   ///< the simulation has its `zarnKim`
    };

    enum class HeroFigure { None, Idle, Casting };

    struct Troop {
        Vec3 at;
        const Data::Unit* data = nullptr;
        bool isHero = false;                   ///< the player's own
        HeroFigure figure = HeroFigure::None;  ///< the hero's 3D figure
    };

    static void UnitAttack(const Field& field, const Troop& troop, Vec3 target);
    static void BuildingAttack(const Field& field, Vec3 at, const Data::Building* building,
                               const std::optional<Troop>& target);
    /// Without the mixer only: with it, the hit effects make their own sounds.
    static void UnitHit(Vec3 at);

    /// One clip of ZARN_SFX/: through the mixer, or without it through a throttle of its own.
    static void Play(const std::string& name, float volume, Vec3 at, float delay = 0);

    /// What the throttle has let through and held back.
    static inline int Played = 0;
    static inline int Throttled = 0;
};

}  // namespace Orvessa::Keepwright
