/*
 * Models trees, bushes and reeds from a few shared shapes: tapering trunks, rounded crowns and
 * arching fronds. A table pairs each asset name with a function that draws the plant at a given
 * builder, and callers reach the whole set through a span over that table. Variants of a species
 * come from small lambdas that fix the parameters of a common design. Positions, turns and shades
 * follow from loop counters, often by way of the golden angle, so that the parts look scattered
 * without a random source.
 */
#include "content/generator/buildings/designs/plants.hpp"

#include "core/golden_angle.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr Finish kBark{Rgb(0x86603e), Pattern::Planks, "BARK"};
constexpr Finish kPalmBark{Rgb(0xb4ab90), Pattern::Bricks, "BARK"};
constexpr Finish kStalk{Rgb(0xa4b85c), Pattern::Plain, "BARK"};
/// Pale, because the game's bamboo material darkens it.
constexpr Finish kCulm{Rgb(0xd0e490), Pattern::Plain, "BAMBOO"};
constexpr Finish kNeedles{Rgb(0x4c8c54), Pattern::Thatch, "FOLIAGE"};
constexpr Finish kDeepLeaves{Rgb(0x58a044), Pattern::Leaves, "FOLIAGE"};
constexpr Finish kFreshLeaves{Rgb(0x88c04c), Pattern::Leaves, "FOLIAGE"};
constexpr Finish kHangingLeaves{Rgb(0xa0c85c), Pattern::Thatch, "FOLIAGE"};
constexpr Finish kFrond{Rgb(0x6cb444), Pattern::Plain, "FOLIAGE2"};
constexpr Finish kBambooLeaf{.colour = Rgb(0x88b848), .material = "FOLIAGE", .bright = true};
constexpr Finish kBlossom{Rgb(0xf45834), Pattern::Leaves, "FOLIAGE2"};
constexpr Finish kPlume{Rgb(0xf0e4b8), Pattern::Plain, "FOLIAGE2"};

// The path runs from the ground up, or from the trunk outward, since the taper thins it along the
// way. Limbs up to 0.12 thick get three sides instead of five to save triangles.
void Trunk(const Builder& site, const Points& path, float radius, const Finish& finish = kBark) {
    site.Sweep({.path = path,
                .radius = radius,
                .taper = 0.55f,
                .sides = radius > 0.12f ? 5 : 3,
                .smooth = true,
                .finish = finish});
}

void Crown(const Builder& site, glm::vec3 at, glm::vec2 radii, const Finish& leaves) {
    site.Blob({.at = at,
               .radii = {radii.x, radii.y, radii.x},
               .sides = radii.x > 0.8f ? 7 : 6,
               .bands = radii.x > 0.8f ? 4 : 3,
               .roughness = 0.1f,
               .finish = leaves});
}

/// A long leaf that arches out toward -z.
void Frond(const Builder& site, float length, float width, const Finish& finish) {
    // The slight drop along the width tilts the blade, with its -x edge higher than its +x edge.
    const glm::vec3 side(width / 2, -width * 0.18f, 0);
    const glm::vec3 near(0, length * 0.3f, -length * 0.36f);
    const glm::vec3 far(0, length * 0.32f, -length * 0.72f);
    // The three sheets list their corners in the same turning sense, so that they face the same
    // way; keep that order when changing a point. For a length of 1, the leaf climbs to 0.3 and
    // 0.32 and falls to 0.04 at the tip.
    site.Sheet({{0, 0, 0}, near - side, near + side}, finish.Shaded(0.85f));
    site.Sheet({near - side, far - side, far + side, near + side}, finish);
    site.Sheet({far - side, {0, length * 0.04f, -length}, far + side}, finish.Shaded(1.08f));
}

/// Fronds around a point, every other one held higher.
void Rosette(const Builder& site, int fronds, float length, float width) {
    for (int i = 0; i < fronds; ++i) {
        // The pitch cycles through -8, 14 and 36 degrees, while the golden angle keeps later
        // fronds from lining up with earlier ones.
        Frond(site.At({.yaw = i * kGoldenDegrees, .pitch = i % 3 * 22.0f - 8}), length, width,
              kFrond);
    }
}

void Conifer(const Builder& site, int tiers, float radius) {
    Trunk(site, {{0, 0, 0}, {0, 0.9f, 0}}, 0.15f);
    for (int i = 0; i < tiers; ++i) {
        // The factor 1.0f keeps this from being an integer division, which would give 0 for every
        // tier. Four tiers get shares of 0, 0.25, 0.5 and 0.75, so the topmost still has 46% of
        // the full radius. They start 0.575 apart but are 1.1 high, so each cone hides the tip of
        // the one below.
        const float share = 1.0f * i / tiers;
        const float width = radius * (1 - 0.72f * share);
        site.At({.at = {0, 0.55f + 2.3f * share, 0}, .yaw = i * 25.0f})
            .Lathe({.profile = {{0, 0.1f}, {width, 0}, {width * 0.5f, 0.42f}, {0, 1.1f}},
                    .sides = 7,
                    .finish = kNeedles.Shaded(0.9f + 0.35f * share)});
    }
}

/// A pine as painters like it: a bent trunk under flat clouds of needles.
void WindsweptPine(const Builder& site, float lean) {
    Trunk(site, {{0, 0, 0}, {0, 0.4f, 0}, {lean, 1.3f, 0.1f}, {lean * 0.3f, 2.6f, 0}}, 0.17f);
    // The bough starts at the trunk's bend, and the crowns sit on the ends of trunk and bough.
    // Change these points together, or the needles will float.
    Trunk(site, {{lean, 1.3f, 0.1f}, {-0.65f, 1.9f, 0.2f}}, 0.08f);
    Crown(site, {lean * 0.3f, 2.7f, 0}, {0.82f, 0.38f}, kNeedles.Shaded(1.2f));
    Crown(site, {-0.65f, 2.0f, 0.2f}, {0.66f, 0.3f}, kNeedles.Shaded(1.08f));
    Crown(site, {lean + 0.4f, 1.65f, -0.2f}, {0.68f, 0.3f}, kNeedles);
}

void Willow(const Builder& site) {
    Trunk(site, {{0, 0, 0}, {0, 0.4f, 0}, {0.15f, 2.1f, 0}}, 0.19f);
    Crown(site, {0.1f, 2.35f, 0}, {0.95f, 0.55f}, kHangingLeaves);
    // Eight strands start inside the crown, bulge outward and taper to nothing. Their ends hang at
    // 0.5, 0.7 or 0.9 above the ground, for an uneven hem.
    for (int i = 0; i < 8; ++i) {
        site.Sweep({.path = {OnCircle(i * 45.0f, 0.5f, 2.5f), OnCircle(i * 45.0f, 0.95f, 1.9f),
                             OnCircle(i * 45.0f, 1.05f, 0.5f + 0.2f * (i % 3))},
                    .radius = 0.32f,
                    .swell = {0.5f, 1, 0},
                    .finish = kHangingLeaves.Shaded(0.95f - 0.08f * (i % 2))});
    }
}

// The height must stay above 1, or the middle point of the trunk would no longer lie above the one
// at 0.5. The rosette repeats the offset of the trunk's end.
void Areca(const Builder& site, float height) {
    site.Sweep({.path = {{0, 0, 0}, {0, 0.5f, 0}, {0.04f, height / 2, 0}, {0.14f, height, 0}},
                .radius = 0.09f,
                .taper = 0.7f,
                .sides = 5,
                .smooth = true,
                .finish = kPalmBark});
    Rosette(site.At(0.14f, height, 0), 9, 1.05f, 0.3f);
}

void Banana(const Builder& site) {
    site.Lathe(
        {.profile = {{0.15f, 0}, {0.08f, 1.15f}}, .sides = 5, .smooth = true, .finish = kStalk});
    Rosette(site.Above(1.1f), 8, 1.2f, 0.48f);
}

/// The sea almond, whose branches grow in level tiers.
void Almond(const Builder& site) {
    Trunk(site, {{0, 0, 0}, {0, 2.6f, 0}}, 0.17f);
    Crown(site, {0, 1.45f, 0}, {1.3f, 0.3f}, kDeepLeaves);
    Crown(site, {0.08f, 2.1f, 0}, {1.0f, 0.3f}, kFreshLeaves.Shaded(0.9f));
    Crown(site, {0, 2.7f, 0}, {0.62f, 0.3f}, kFreshLeaves);
}

void FlameTree(const Builder& site) {
    Trunk(site, {{0, 0, 0}, {0, 0.9f, 0}, {0.1f, 2.1f, 0}}, 0.19f);
    Crown(site, {0, 2.35f, 0}, {1.0f, 0.5f}, kBlossom);
    // Three boughs leave the trunk at its bend, each carrying a crown on its end. The second is
    // green, to break up the blossom.
    for (int i = 0; i < 3; ++i) {
        const glm::vec3 end = OnCircle(i * 120.0f, 0.85f, 1.9f);
        Trunk(site, {{0, 0.9f, 0}, end}, 0.09f);
        Crown(site, end, {0.72f, 0.42f}, i == 1 ? kDeepLeaves : kBlossom.Shaded(0.9f));
    }
}

void Shrub(const Builder& site, const Finish& leaves, int flowers) {
    // Each clump's centre is as high as its vertical radius, so all three rest on the ground.
    Crown(site, {0, 0.42f, 0}, {0.52f, 0.42f}, leaves);
    Crown(site, {0.42f, 0.28f, -0.15f}, {0.36f, 0.28f}, leaves.Shaded(1.12f));
    Crown(site, {-0.38f, 0.26f, -0.18f}, {0.34f, 0.26f}, leaves.Shaded(0.9f));
    for (int i = 0; i < flowers; ++i) {
        // The flowers spiral outward and downward over the top: the first is at radius 0.2 and
        // height 0.74, the seventh at 0.38 and 0.56.
        site.Blob({.at = OnCircle(i * kGoldenDegrees, 0.2f + 0.03f * i, 0.74f - 0.03f * i),
                   .radii = glm::vec3(0.08f),
                   .sides = 4,
                   .bands = 2,
                   .finish = kBlossom});
    }
}

void Reeds(const Builder& site) {
    for (int i = 0; i < 12; ++i) {
        // Later reeds stand further out, lean more and are shorter: the twelfth is at radius
        // 0.258, leans by 22 degrees and has 0.725 of the full size.
        const Builder reed = site.At({.at = OnCircle(i * kGoldenDegrees, 0.06f + 0.018f * i, 0.01f),
                                      .yaw = -i * kGoldenDegrees,
                                      .pitch = -2.0f * i,
                                      .scale = 1 - 0.025f * i});
        reed.Lathe({.profile = {{0.045f, 0}, {0, 1}}, .sides = 3, .finish = kFrond});
        if (i % 2 == 0) {
            reed.Lathe(
                {.profile = {{0, 0.76f}, {0.06f, 0.9f}, {0, 1.15f}}, .sides = 3, .finish = kPlume});
        }
    }
}

// Pine, Bamboo and Banyan are defined further down; their declarations in the header let the table
// point to them here. The lambdas must not capture anything, or they would no longer convert to
// plain function pointers.
constexpr Plant kPlants[] = {
    {"W_TREE_PINE_A", Pine},
    {"W_TREE_PINE_B", [](const Builder& site) { WindsweptPine(site, 0.35f); }},
    {"W_TREE_PINE_C", [](const Builder& site) { Conifer(site, 5, 0.9f); }},
    {"W_TREE_PINE_D", [](const Builder& site) { WindsweptPine(site, 0.15f); }},
    {"W_TREE_WILLOW_A", Willow},
    {"W_BAMBOO_A", Bamboo},
    {"W_TREE_ARECA_A", [](const Builder& site) { Areca(site, 3.2f); }},
    {"W_TREE_ARECA_B", [](const Builder& site) { Areca(site, 2.6f); }},
    {"W_TREE_BANYAN_A", Banyan},
    {"W_TREE_BANANA_A", Banana},
    {"W_TREE_BANANA_B",
     [](const Builder& site) {
         Banana(site);
         Banana(site.At({.at = {0.5f, 0, -0.3f}, .yaw = 70, .scale = 0.6f}));
     }},
    {"W_TREE_BANG_A", Almond},
    {"W_TREE_FLAME_A", FlameTree},
    {"W_SHRUB_A", [](const Builder& site) { Shrub(site, kFreshLeaves, 0); }},
    {"W_SHRUB_B", [](const Builder& site) { Shrub(site, kDeepLeaves, 7); }},
    {"W_REED_A", Reeds},
};

}  // namespace

std::span<const Plant> Plants() {
    return kPlants;
}

void Pine(const Builder& site) {
    Conifer(site, 4, 1.05f);
}

void Banyan(const Builder& site) {
    // The trunk can stay open at 1.8, because the main crown reaches down to about 1.6 and hides
    // the hole.
    site.Lathe({.profile = {{0.55f, 0}, {0.28f, 0.4f}, {0.36f, 1.8f}},
                .sides = 5,
                .smooth = true,
                .open = true,
                .finish = kBark});
    Crown(site, {0, 2.4f, 0}, {1.2f, 0.8f}, kDeepLeaves.Shaded(1.15f));
    for (int i = 0; i < 4; ++i) {
        const float angle = 20 + i * 90.0f;
        Crown(site, OnCircle(angle, 1.05f, 1.8f + 0.12f * (i % 2)), {0.8f, 0.58f},
              kDeepLeaves.Shaded(1 - 0.08f * (i % 2)));
        // The roots that hang from its boughs.
        Trunk(site, {OnCircle(angle, 0.7f), OnCircle(angle, 0.7f, 1.6f)}, 0.06f);
    }
}

void Bamboo(const Builder& site) {
    constexpr int kCulms = 5;
    constexpr int kLeaves = 15;
    for (int i = 0; i < kCulms; ++i) {
        const Builder culm = site.At({.at = OnCircle(i * kGoldenDegrees, 0.12f + 0.06f * i),
                                      .yaw = -i * kGoldenDegrees,
                                      .scale = 1 - 0.07f * i});
        const glm::vec3 knee(0, 1.3f, -0.02f * i);
        const glm::vec3 tip(0, 3.3f, -0.25f - 0.16f * i);
        culm.Sweep({.path = {{0, 0, 0}, knee, tip},
                    .radius = 0.085f,
                    .swell = {1, 0.9f, 0},
                    .sides = 3,
                    .smooth = true,
                    .finish = kCulm});
        for (int leaf = 0; leaf < kLeaves; ++leaf) {
            // Counts from 1/15 to 1, so the first leaf sits just above the knee and the last on
            // the tip. Leaves shrink from about 1.07 to 0.7 on the way up, and their pitch goes
            // from -31 to 25 degrees. Each is a single triangle, since there are 75 in a clump.
            const float height = (leaf + 1.0f) / kLeaves;
            culm.At({.at = glm::mix(knee, tip, height),
                     .yaw = leaf * kGoldenDegrees,
                     .pitch = 60 * height - 35,
                     .roll = leaf % 2 * 60.0f - 30,
                     .scale = 1.1f - 0.4f * height})
                .Sheet({{0, 0, 0}, {-0.06f, 0, -0.9f}, {0.24f, 0.06f, -0.3f}},
                       kBambooLeaf.Shaded(0.8f + 0.35f * height));
        }
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
