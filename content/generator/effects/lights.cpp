/*
 * Gives the brightness of a motif at a single point, so a picture comes from asking for one point
 * after another. Most formulas turn the point into a radius and an angle, or into a way along and
 * a distance aside, then shape these with Bell and Edge and roughen them with noise. Cracks works
 * from a list of line pieces instead, which is built once and then only read. Sums of several
 * lights are not clamped here.
 */
#include "content/generator/effects/lights.hpp"

#include "content/generator/kit/paint/brush.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// Part of a ring around (-0.35, 0) that narrows to both ends.
float Sickle(Point at, float radius, float thickness) {
    const Point from = at + Point(0.35f, 0);
    const float around = AngleOf(from);
    // 1 straight to the right of the centre, about 0.71 at 0.625 radians, and 0 from 1.25 radians
    // on either side. The max keeps the root from a negative number beyond that.
    const float reach = std::sqrt(std::max(1 - std::abs(around) / 1.25f, 0.0f));
    const float away = glm::length(from) - radius;
    const float threads =
        0.6f + 1.1f * Noise({9 * away + 0.8f * around, 1.1f * around}, {.seed = 37});
    // Sharp outside, and torn into threads within.
    const float edge = Bell(away, away > 0 ? 0.02f : 0.45f * thickness * reach + 0.01f);
    const float trail = away > 0 ? 0.0f : Bell(away, 1.9f * thickness * reach + 0.01f);
    // Strong negative noise would take light away, so `threads` is cut off at zero.
    return reach * (edge + 0.9f * trail * std::max(threads, 0.0f));
}

/// A straight piece of a crack.
struct Break {
    Point from, to;
    float thinness = 1;  ///< how many times thinner it is than the main cracks
};

/// -1..1, in no order, but always the same.
float Stray(std::uint32_t number) {
    // Unsigned numbers wrap around on overflow, which the mixing relies on. The 1 is added because
    // a zero would stay zero through all the steps.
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
    // Each piece starts where the last one ended. An arm of six forks after its second and fourth
    // piece into arms of three, 12 pieces in all; arms of three do not fork, which ends the
    // recursion.
    for (int i = 0; i < arm.count; ++i) {
        // Strays from the arm's own heading, not from the last piece's, so the turns do not add up
        // and curl the arm.
        const float turned = arm.heading + 0.6f * Stray(seed + i);
        // A piece is about 0.4 to 1.4 steps long. The 50 keeps its chance numbers apart from those
        // for the turns.
        const Point next = arm.at + arm.step * (0.9f + 0.5f * Stray(seed + 50 + i)) *
                                        Point(std::cos(turned), std::sin(turned));
        breaks.push_back({arm.at, next, arm.thinness});
        arm.at = next;
        if (arm.count > 3 && (i == 1 || i == 3)) {
            // i / 2 is 0 at the first fork and 1 at the second, so they leave on opposite sides.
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
        // Arms lie 40 degrees apart, give or take 12. An arm and its forks use numbers up to 72
        // above its seed, so seeds 101 apart never share any.
        AddArm(breaks,
               {.heading = 2 * glm::pi<float>() * (arm + 0.3f * Stray(arm)) / kArms,
                .step = 0.15f + 0.03f * Stray(arm + 9),
                .count = isLong ? 6 : 4,
                .thinness = isLong ? 1 : 1.5f},
               kSeed + 101 * arm);
    }
    return breaks;
}

/// Straight lines between chance values of -1..1 at the whole numbers.
float Zigzag(float along, int seed) {
    const auto knot = [seed](float number) {
        return glm::clamp(1.8f * Noise({7.31f * number + 0.5f, 3.7f * seed}, {.octaves = 1}), -1.0f,
                          1.0f);
    };
    // Neighbouring pieces share the knot between them, so the line has no jumps.
    const float before = std::floor(along);
    return glm::mix(knot(before), knot(before + 1), along - before);
}

/// A bright core in a soft glow.
float Strand(float aside, float thickness) {
    return 1.2f * Bell(aside, thickness) + 0.35f * Bell(aside, 4 * thickness);
}

}  // namespace

float Lights::Glow(Point at) {
    return Bell(glm::length(at), 0.32f);
}

float Lights::Star(Point at) {
    const float rays = Bell(at.y, 0.05f) * Bell(at.x, 0.4f) + Bell(at.x, 0.05f) * Bell(at.y, 0.4f);
    return rays + Bell(glm::length(at), 0.16f);
}

float Lights::Ring(Point at) {
    const float radius = glm::length(at);
    // The factor of the angle must be whole, or the beads would not meet after a full turn.
    const float beads = 0.5f + 0.5f * std::cos(12 * AngleOf(at));
    return Bell(radius - 0.8f, 0.04f) + 0.7f * Bell(radius - 0.62f, 0.025f) +
           0.6f * beads * Bell(radius - 0.71f, 0.03f) + 0.15f * Edge(0.8f, 0.2f, radius);
}

float Lights::Arc(Point at) {
    return Sickle(at, 1.05f, 0.2f);
}

float Lights::ThreeArcs(Point at) {
    return Sickle(at, 1.1f, 0.1f) + 0.8f * Sickle(at, 0.8f, 0.09f) + 0.6f * Sickle(at, 0.5f, 0.08f);
}

float Lights::Stroke(Point at) {
    return 1.2f * Arc({-at.x, at.y});
}

float Lights::Thrust(Point at) {
    const float along = (at.x + 1) / 2;
    // Thickest halfway along, at 0.04 + 0.14 * 0.25 = 0.075, and 0.04 at both ends.
    return along * Edge(0.97f, 0.85f, along) * Bell(at.y, 0.04f + 0.14f * along * (1 - along));
}

float Lights::Burst(Point at) {
    const float radius = glm::length(at);
    // Squaring darkens the spaces between the rays more than the rays themselves.
    const float ray = std::pow(0.5f + 0.5f * Ragged(at, 5, 12), 2.0f);
    return Bell(radius, 0.22f) + 1.4f * ray * Edge(0.95f, 0.1f, radius);
}

float Lights::Swirl(Point at) {
    const float radius = glm::length(at);
    // Three arms; the radius in the phase winds them into spirals.
    const float arms = 0.5f + 0.5f * std::sin(3 * AngleOf(at) + 7 * radius);
    return arms * arms * Edge(0.95f, 0.6f, radius) * Edge(0.05f, 0.3f, radius);
}

float Lights::Blot(Point at) {
    // Stretching the radius by direction, before the edge is taken, is what makes the outline
    // ragged.
    const float radius = glm::length(at) * (1 + 0.25f * Ragged(at, 2, 6));
    return Edge(0.9f, 0.45f, radius) * (0.85f + 0.3f * Noise(5.0f * at, {.seed = 9}));
}

float Lights::Needle(Point at) {
    const float along = (at.x + 1) / 2;
    // 0.05 wide in the middle and 0.01 at the ends, so the width never reaches zero.
    return 1.3f * Bell(at.y, 0.16f * along * (1 - along) + 0.01f) * Edge(0.02f, 0.4f, along) *
           Edge(1, 0.9f, along);
}

float Lights::Threads(Point at) {
    float light = 0;
    for (int thread = 0; thread < 4; ++thread) {
        const float wave = 0.35f * Noise({2.2f * at.x, 9.7f * thread}, {.octaves = 2, .seed = 21});
        // The threads lie around -0.18, -0.06, 0.06 and 0.18, evenly about the middle.
        light += Bell(at.y - wave - 0.12f * (thread - 1.5f), 0.03f);
    }
    return light * Edge(-1, -0.4f, at.x) * Edge(1, 0.5f, at.x);
}

float FromCrack(Point at) {
    // Built by the first call and kept for the rest of the run; C++ lets only one thread build it
    // while others wait.
    static const std::vector<Break> kBreaks = AllBreaks();
    float nearest = 2;
    for (const Break& one : kBreaks) {
        // A distance counts for more at a thin crack: 0.02 away from one of thinness 1.9 is taken
        // as 0.038, so its line comes out narrower. ToLine is given the way to the end, not the
        // end itself.
        nearest = std::min(nearest, one.thinness * ToLine(at, one.from, one.to - one.from));
    }
    return nearest;
}

float Lights::Cracks(Point at) {
    const float left = 1 - glm::length(at);
    // The width shrinks from 0.04 in the middle to about 0.014 at half the radius. In the corners
    // `left` is negative, and the max holds the width at 0.01.
    return 1.2f * Bell(FromCrack(at), 0.01f + 0.03f * std::max(left * left * left, 0.0f)) *
           Edge(0.02f, 0.35f, left);
}

float Lights::Column::operator()(Point at) const {
    const float height = (at.y + 1) / 2;
    // By default 0.18 wide at the bottom and 0.08 at the top. The foot's light is added after the
    // fades, so they do not dim it.
    return Bell(at.x, width + flare * (1 - height)) * Edge(1, fades, height) *
               Edge(0, 0.08f, height) +
           footLight * Bell(glm::length((at + Point(0, footDepth)) * footNarrows), footSpread);
}

float Lights::Bolt::operator()(Point at) const {
    constexpr float kGround = -0.6f;
    constexpr float kThickness = 0.022f;
    const float height = (at.y - kGround) / (1 - kGround);
    // The lowest height reached so far: a reach of 0.25 lights only what is above 0.75.
    const float lowest = 1 - reach;
    // Its foot stands still, and its top sways.
    const auto trunk = [this](float y) {
        // The clamp pins the trunk at the ground and lets it sway fully from a third of the height
        // up.
        return 0.26f * Zigzag(7 * y, seed) * glm::clamp(3 * y, 0.0f, 1.0f);
    };
    float sum = Strand(at.x - trunk(height), kThickness) * Edge(lowest - 0.04f, lowest, height);
    for (int branch = 0; branch < 3; ++branch) {
        const float fork = 0.9f - 0.22f * branch;
        const float below = fork - height;
        const float side = (branch + seed) % 2 == 0 ? 1 : -1;
        const float path = trunk(fork) + side * 1.1f * below + 0.08f * Zigzag(14 * height, branch);
        // A branch shows just below its fork, is gone 0.3 further down, and comes out only once
        // the bolt has passed that height.
        sum += 0.6f * Strand(at.x - path, 0.6f * kThickness) * Edge(-0.01f, 0.02f, below) *
               Edge(0.3f, 0.05f, below) * Edge(lowest, lowest + 0.1f, height);
    }
    const Point fromFoot = (at - Point(0, kGround)) * Point(1, 2);
    sum += Bell(glm::length(fromFoot), 0.14f) * Edge(0.9f, 1, reach);
    return light * sum * Edge(1, 0.9f, at.y);
}

float Lights::Swing::operator()(Point at) const {
    const Point arm = at - pivot;
    const float out = glm::length(arm) / reach;
    // 0 at the weapon and 1 at the end of its trail. With the defaults the weapon is at -38
    // degrees, so 7 degrees gives 0.5 and 52 gives 1. Neither `span` nor `reach` may be zero.
    const float behind = (glm::degrees(AngleOf(arm)) - from) / span;
    const float left = glm::clamp(1 - behind, 0.0f, 1.0f);
    // The noise changes fast outward and slowly along the swing, which draws it out into arcs.
    const float streaks = 1 + 0.8f * Noise({9 * out, 1.2f * behind}, {.seed = 44});
    // Faint enough for the weapon to stand out
    return 0.65f * Edge(-0.02f, 0.01f, behind) * left *
           (Edge(1, 0.96f, out) * Edge(0.15f, 0.85f, out) * streaks + Bell(out - 0.96f, 0.025f));
}

float Lights::Blow(Point at) {
    const float radius = glm::length(at);
    const float tips =
        std::pow(0.5f + 0.5f * std::cos(9 * AngleOf(at) + 1.2f * Ragged(at, 2, 4)), 2.0f);
    // 0.4 between the tips, and about 0.8 at a tip before the raggedness lengthens or shortens it.
    const float reach = 0.4f + (0.4f + 0.18f * Ragged(at, 3, 8)) * tips;
    return 0.85f * Edge(reach, 0.45f * reach, radius) + 0.5f * Bell(radius, 0.2f) +
           0.25f * Bell(radius, 0.42f);
}

float Lights::Spark(Point at) {
    // The last factor brings the path back to the middle line at both ends; at x = 0.5 it leaves
    // three quarters of the swing.
    const float path = 0.3f * Zigzag(4 * at.x, 3) * (1 - at.x * at.x);
    const float fork = path + 0.5f * (at.x + 0.1f) + 0.1f * Zigzag(6 * at.x, 8);
    return (Strand(at.y - path, 0.03f) +
            0.6f * Strand(at.y - fork, 0.02f) * Edge(-0.1f, 0, at.x) * Edge(0.6f, 0.3f, at.x)) *
           Edge(1, 0.8f, std::abs(at.x));
}

float Lights::Trigrams(Point at) {
    constexpr float kEighth = glm::pi<float>() / 4;
    constexpr int kLines[] = {0b111, 0b110, 0b101, 0b100, 0b000, 0b001, 0b010, 0b011};
    const float radius = glm::length(at);
    const float angle = AngleOf(at) + glm::pi<float>();
    const int sign = static_cast<int>(std::round(angle / kEighth)) % 8;
    // A length, not an angle, so the bars of all three lines are equally long although they lie at
    // different radii.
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
    // The order matters: the right half is light, the upper circle is then made light, and the
    // lower one dark last.
    const float drops = glm::mix(glm::mix(half, 1.0f, upper), 0.0f, lower);
    return bars + rims + 0.6f * drops * Edge(0.41f, 0.39f, radius);
}

float Lights::Funnel(Point at) {
    const float height = (at.y + 1) / 2;
    const float wall = 0.12f + 0.75f * height * height;
    const float across = at.x / wall;
    // Brightness runs between 0.2 and 1, and the part with `across` tilts the bands so that they
    // seem to wind around.
    const float bands = 0.6f + 0.4f * std::sin(16 * height + 3 * across);
    return bands * Edge(1, 0.6f, std::abs(across)) * Edge(0.02f, 0.15f, height) *
           Edge(0.98f, 0.8f, height);
}

}  // namespace Orvessa::Keepwright::Content::Paint
