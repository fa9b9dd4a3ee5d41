/*
 * Works out how bright a bolt, a spark, a wheel of trigrams or a funnel is at one point of its
 * square. The functions share no state, so points may be asked for in any order. The jagged shapes
 * bend a path with Zigzag, measure how far aside of it the point lies, and let Strand turn that
 * into light.
 */
#include "content/generator/effects/lightning.hpp"

#include "content/generator/kit/paint/noise.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// Straight lines between chance values of -1..1 at the whole numbers.
float Zigzag(float along, int seed) {
    const auto knot = [seed](float number) {
        return glm::clamp(1.8f * Noise({7.31f * number + 0.5f, 3.7f * seed}, {.octaves = 1}), -1.0f,
                          1.0f);
    };
    // Floor, not a cast, keeps the share in 0..1 to the left of zero too: -0.25 lies 0.75 of the
    // way from knot -1 to knot 0.
    const float before = std::floor(along);
    return glm::mix(knot(before), knot(before + 1), along - before);
}

/// A bright core in a soft glow.
float Strand(float aside, float thickness) {
    return 1.2f * Bell(aside, thickness) + 0.35f * Bell(aside, 4 * thickness);
}

}  // namespace

float Lights::Bolt::operator()(Point at) const {
    constexpr float kGround = -0.6f;
    constexpr float kThickness = 0.022f;
    // 0 at the ground and 1 at the top of the cell: y = 0.2 gives 0.8 / 1.6 = 0.5.
    const float height = (at.y - kGround) / (1 - kGround);
    const float lowest = 1 - reach;
    // Its foot stands still, and its top sways.
    const auto trunk = [this](float y) {
        return 0.26f * Zigzag(7 * y, seed) * glm::clamp(3 * y, 0.0f, 1.0f);
    };
    float sum = Strand(at.x - trunk(height), kThickness) * Edge(lowest - 0.04f, lowest, height);
    for (int branch = 0; branch < 3; ++branch) {
        const float fork = 0.9f - 0.22f * branch;
        const float below = fork - height;
        const float side = (branch + seed) % 2 == 0 ? 1 : -1;
        // Starts from the trunk's place at the fork, not at this height, so that the branch leaves
        // the trunk there and then runs straight outward.
        const float path = trunk(fork) + side * 1.1f * below + 0.08f * Zigzag(14 * height, branch);
        sum += 0.6f * Strand(at.x - path, 0.6f * kThickness) * Edge(-0.01f, 0.02f, below) *
               Edge(0.3f, 0.05f, below) * Edge(lowest, lowest + 0.1f, height);
    }
    const Point fromFoot = (at - Point(0, kGround)) * Point(1, 2);
    // The flash on the ground waits until the bolt has all but landed, from a reach of 0.9.
    sum += Bell(glm::length(fromFoot), 0.14f) * Edge(0.9f, 1, reach);
    return light * sum * Edge(1, 0.9f, at.y);
}

float Lights::Spark(Point at) {
    const float path = 0.3f * Zigzag(4 * at.x, 3) * (1 - at.x * at.x);
    const float fork = path + 0.5f * (at.x + 0.1f) + 0.1f * Zigzag(6 * at.x, 8);
    return (Strand(at.y - path, 0.03f) +
            0.6f * Strand(at.y - fork, 0.02f) * Edge(-0.1f, 0, at.x) * Edge(0.6f, 0.3f, at.x)) *
           Edge(1, 0.8f, std::abs(at.x));
}

float Lights::Trigrams(Point at) {
    constexpr float kEighth = glm::pi<float>() / 4;
    // A set bit is a whole line, the lowest bit the innermost: 0b110 breaks the line at radius
    // 0.58 and leaves those at 0.665 and 0.75 whole. Signs four places apart are each other's
    // opposites.
    constexpr int kLines[] = {0b111, 0b110, 0b101, 0b100, 0b000, 0b001, 0b010, 0b011};
    const float radius = glm::length(at);
    const float angle = AngleOf(at) + glm::pi<float>();
    // A full turn rounds to 8, which the remainder brings back to sign 0.
    const int sign = static_cast<int>(std::round(angle / kEighth)) % 8;
    const float aside = radius * std::sin(angle - kEighth * std::round(angle / kEighth));
    float bars = 0;
    for (int line = 0; line < 3; ++line) {
        const bool isWhole = (kLines[sign] >> line & 1) != 0;
        const float gap = isWhole ? 1 : Edge(0.02f, 0.045f, std::abs(aside));
        bars +=
            Bell(radius - 0.58f - 0.085f * line, 0.02f) * Edge(0.19f, 0.16f, std::abs(aside)) * gap;
    }
    const float rims = Bell(radius - 0.9f, 0.02f) + 0.6f * Bell(radius - 0.48f, 0.015f);
    // Its middle: two drops that chase each other.
    const float half = at.x > 0 ? 1.0f : 0.0f;
    const float upper = Edge(0.21f, 0.19f, glm::length(at - Point(0, 0.2f)));
    const float lower = Edge(0.21f, 0.19f, glm::length(at + Point(0, 0.2f)));
    const float drops = glm::mix(glm::mix(half, 1.0f, upper), 0.0f, lower);
    return bars + rims + 0.6f * drops * Edge(0.41f, 0.39f, radius);
}

float Lights::Funnel(Point at) {
    const float height = (at.y + 1) / 2;
    // From 0.12 at the foot to 0.87 at the top, so the division below never meets a zero.
    const float wall = 0.12f + 0.75f * height * height;
    const float across = at.x / wall;
    const float bands = 0.6f + 0.4f * std::sin(16 * height + 3 * across);
    return bands * Edge(1, 0.6f, std::abs(across)) * Edge(0.02f, 0.15f, height) *
           Edge(0.98f, 0.8f, height);
}

}  // namespace Orvessa::Keepwright::Content::Paint
