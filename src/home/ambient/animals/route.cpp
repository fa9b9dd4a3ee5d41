/*
 * Draws random ways past the town and keeps the one with the fewest plants near it. ChooseRoute
 * compares the candidates that AnyRoute builds and counts.
 */
#include "home/ambient/animals/route.hpp"

#include <algorithm>

#include "core/random.hpp"
#include "data/constants.hpp"
#include "engine/math/segment.hpp"

namespace Orvessa::Keepwright {
namespace {

AnimalRoute AnyRoute(std::span<const Vec2> plants) {
    constexpr float kNearPlant = 1.6f;
    Random& random = Random::Shared();
    AnimalRoute route{.side = random.Range(0, 2)};
    const float inset = random.Range(1.0f, 3.6f);
    float start = random.Range(-4.0f, 6.0f);
    // The ends lie near opposite corners and may fall short of them or go beyond. The swap below
    // makes either direction equally likely.
    float end = Data::gridSize + random.Range(-6.0f, 4.0f);
    if (random.Chance(0.5f)) {
        std::swap(start, end);
    }
    route.a = {start, -inset};
    route.b = {end, -inset - random.Range(-1.0f, 1.0f)};
    if (route.side == 1) {
        std::swap(route.a.x, route.a.y);
        std::swap(route.b.x, route.b.y);
    }
    route.plants = static_cast<int>(std::ranges::count_if(
        plants, [&](Vec2 plant) { return SegDist(plant, route.a, route.b) < kNearPlant; }));
    return route;
}

}  // namespace

AnimalRoute ChooseRoute(std::span<const Vec2> plants) {
    constexpr int kTries = 8;
    AnimalRoute best = AnyRoute(plants);
    for (int tries = 1; tries < kTries; ++tries) {
        const AnimalRoute route = AnyRoute(plants);
        // Only a strictly lower count replaces the best, so a tie keeps the earlier route.
        best = route.plants < best.plants ? route : best;
    }
    return best;
}

}  // namespace Orvessa::Keepwright
