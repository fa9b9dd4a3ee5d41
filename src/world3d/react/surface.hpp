#pragma once

#include <vector>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Remembers how wet and how frosted each small square of the 3D ground is, so that elements can
/// answer each other. It draws nothing. Points and radii are in metres.
class ZARN_RndSurface {
public:
    static constexpr float CELL = 0.6f;
    static constexpr int kMaxCells = 400;

    /// Also melts frost. Ground beyond `kMaxCells` stays dry.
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

}  // namespace Orvessa::Keepwright
