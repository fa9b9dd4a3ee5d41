#include "sim/war_map/ford_router.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Whether the straight way between two points crosses deep water. The points themselves may lie in
/// it.
bool KvLineWet(const WarMap& map, MpPoint from, MpPoint to) {
    constexpr float kSamplesAMetre = 0.5f;
    const int steps = CeilToInt(Distance(from, to) * kSamplesAMetre);
    for (int step = 1; step < steps; ++step) {
        const MpPoint at =
            from + (to - from) * (static_cast<float>(step) / static_cast<float>(steps));
        if (map.Deep(at.x, at.z)) {
            return true;
        }
    }
    return false;
}

}  // namespace

void KvRoute(const WarMap& map, MpPoint from, MpPoint to, std::vector<MpPoint>& way) {
    constexpr int kMostFords = 2;
    constexpr float kWetBeyond = 120.0f;  // metres that a ford loses when water follows it
    for (int crossed = 0; crossed < kMostFords && KvLineWet(map, from, to); ++crossed) {
        const MpPoint* best = nullptr;
        float shortest = 1e9f;
        for (const MpPoint& ford : map.Fords) {
            const float length = Distance(from, ford) + Distance(ford, to) +
                                 (KvLineWet(map, ford, to) ? kWetBeyond : 0.0f);
            if (ford != from && length < shortest && !KvLineWet(map, from, ford)) {
                shortest = length;
                best = &ford;
            }
        }
        if (best == nullptr) {
            break;
        }
        way.push_back(*best);
        from = *best;
    }
    way.push_back(to);
}

}  // namespace Orvessa::Keepwright
