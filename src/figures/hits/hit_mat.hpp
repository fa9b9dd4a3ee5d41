// Shows what a struck thing is made of: splinters, chunks, sparks or blood, in the 2D view.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/scene/node.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class Building;
namespace Data {
struct Building;
}

class ZARN_HitMat {
public:
    enum class Mat { WOOD, STONE, FLESH, METAL };

    /// Gates `BuildingHit` and `UnitHit`, but not `Play`.
    static constexpr OnUnlessZero On{"-zarnhitmat"};
    /// The side of a cell, which all sizes are measured in.
    static float C();

    /// Wood for no building.
    static Mat Of(const Data::Building* record);
    static std::string SfxOf(Mat material);
    static std::string_view NameOf(Mat material);

    /// Admits 30 effects a second, and one for each key in 0.2 s.
    static bool Budget(std::int64_t key);
    // With their sounds, within the budget.
    static void BuildingHit(Handle<Building> building);
    static void UnitHit(std::int64_t id, Vec3 feet);
    /// Without sound or budget.
    static void Play(Mat material, Vec3 at, int order);

    static inline int Spawned = 0;

    /// For tests: the budget and the count start anew.
    static void Forget();
};

}  // namespace Orvessa::Keepwright
