// Cracks that a blow leaves: jagged arms that fork and run out thin.
#include "content/generator/effects/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// A straight piece of a crack.
struct Break {
    Point from, to;
    float thinness = 1;  ///< how many times thinner it is than the main cracks
};

/// -1..1, in no order, but always the same.
float Stray(std::uint32_t number) {
    std::uint32_t bits = 2654435761u * (number + 1);
    bits = 2246822519u * (bits ^ bits >> 15);
    return static_cast<float>((bits ^ bits >> 13) & 0xffff) / 0x7fff - 1;
}

/// A crack that is still to be broken up into `count` pieces.
struct Arm {
    Point at{0};
    float heading = 0;  ///< radians
    float step = 0.16f;
    int count = 6;
    float thinness = 1;
};

/// An arm may fork twice on its way.
void AddArm(std::vector<Break>& breaks, Arm arm, std::uint32_t seed) {
    for (int i = 0; i < arm.count; ++i) {
        const float turned = arm.heading + 0.6f * Stray(seed + i);
        const Point next = arm.at + arm.step * (0.9f + 0.5f * Stray(seed + 50 + i)) *
                                        Point(std::cos(turned), std::sin(turned));
        breaks.push_back({arm.at, next, arm.thinness});
        arm.at = next;
        if (arm.count > 3 && (i == 1 || i == 3)) {
            const float side = (seed + i / 2) % 2 == 0 ? 0.75f : -0.75f;
            AddArm(breaks, {arm.at, arm.heading + side, 0.6f * arm.step, 3, 1.9f * arm.thinness},
                   seed + 17 + i);
        }
    }
}

std::vector<Break> AllBreaks() {
    constexpr int kArms = 9;
    constexpr std::uint32_t kSeed = 2003;  // of several, it spreads them best
    std::vector<Break> breaks;
    for (int arm = 0; arm < kArms; ++arm) {
        const bool isLong = arm % 2 == 0;
        AddArm(breaks,
               {.heading = 2 * glm::pi<float>() * (arm + 0.3f * Stray(arm)) / kArms,
                .step = 0.15f + 0.03f * Stray(arm + 9),
                .count = isLong ? 6 : 4,
                .thinness = isLong ? 1 : 1.5f},
               kSeed + 101 * arm);
    }
    return breaks;
}

}  // namespace

float FromCrack(Point at) {
    static const std::vector<Break> kBreaks = AllBreaks();
    float nearest = 2;
    for (const Break& one : kBreaks) {
        const Point way = one.to - one.from;
        const float share =
            glm::clamp(glm::dot(at - one.from, way) / glm::dot(way, way), 0.0f, 1.0f);
        nearest = std::min(nearest, one.thinness * glm::length(at - one.from - share * way));
    }
    return nearest;
}

float Lights::Cracks(Point at) {
    const float left = 1 - glm::length(at);
    return 1.2f * Bell(FromCrack(at), 0.009f + 0.018f * std::max(left * left * left, 0.0f)) *
           Edge(0.02f, 0.35f, left);
}

}  // namespace Orvessa::Keepwright::Content::Paint
