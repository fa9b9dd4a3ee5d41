/*
 * Plants the open arena in three passes that don't depend on each other: groves on the rocks, a
 * scattered ring outside the clearing, and rows along the two long edges. Species, heights and
 * turns come from the loop counters, and the scattered places from a generator with a fixed seed.
 * So nothing varies between runs, and a change to a counter or to the order of draws changes the
 * forest.
 */
#include "realtime/places/forest.hpp"

#include "core/random.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "realtime/scene/tree_species.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {
namespace {

// ---- Over the rocks

struct GrovePlant {
    std::string_view species;
    Vec2 offset{0.0f};  ///< in radii of the rock
    float height = 0.0f;
    int turn = 0;  ///< degrees for each rock before it
};
constexpr GrovePlant kGrove[] = {
    {"W_BAMBOO_A", {0.0f, 0.0f}, 3.4f, 41},    {"W_BAMBOO_A", {0.45f, 0.3f}, 2.9f, 77},
    {"W_BAMBOO_A", {-0.4f, -0.35f}, 3.1f, 13}, {"W_SHRUB_A", {-0.6f, 0.5f}, 1.0f, 29},
    {"W_SHRUB_B", {0.7f, -0.5f}, 0.9f, 61},
};

// Takes the rocks from the simulation's own table, so that the plants stand where heroes are
// really stopped.
void PlantGroves(Handle<Node> root) {
    for (int k = 0; k < Count(ZarnMpCore::ROCKS); ++k) {
        const ZarnMpCore::Rock& rock = ZarnMpCore::ROCKS[k];
        const auto at = [&](Vec2 offset) {
            return Vec3(rock.x + offset.x * rock.radius, 0.0f, rock.z + offset.y * rock.radius);
        };
        // The turn is multiplied by the rock's number, so that groves don't look alike: 41 becomes
        // 82 degrees at rock 2. At rock 0 nothing is turned.
        const auto plant = [&](const GrovePlant& one) {
            MpKit::Tree(root, {.species = one.species,
                               .at = at(one.offset),
                               .height = one.height,
                               .yaw = static_cast<float>(one.turn * k)});
        };
        std::ranges::for_each(kGrove, plant);
        // Every second rock gets one more shrub, and the two kinds take turns: rocks 0 and 4 get
        // the first, rocks 2 and 6 the second.
        if (k % 2 == 0) {
            plant({kShrubs[k % 4 == 0 ? 0 : 1], {0.9f, 0.5f}, 0.8f, 53});
        }
        // The offset is 1.08 radii long, which puts the small stones just outside the rim.
        MpKit::Kit(root, {.path = "ZARN_W3DKIT/P_ROCKS",
                          .texture = "ZARN_W3DKIT/P_ROCKS_01_0",
                          .height = 0.35f,
                          .at = at({-0.9f, -0.6f}),
                          .yaw = 37.0f * static_cast<float>(k)});
    }
}

// ---- All round

constexpr Vec2 kClearing{22.6f, 13.6f};   // half its size
constexpr float kLowPlantsFrom = -13.0f;  // toward the camera, which looks over them
constexpr float kNothingFrom = -17.0f;

// Every third plant is a reed, the others alternate between two shrubs. Heights run from 0.7 to
// 1.0. The place is left for the caller to fill in.
MpKit::Plant LowPlant(int i) {
    return {.species = i % 3 == 0 ? kReed : kShrubs[i % 2],
            .height = 0.7f + 0.1f * static_cast<float>(i % 4),
            .yaw = 41.0f * static_cast<float>(i)};
}

// Varies the usual height of the species from 0.85 to 1.15 times, in seven steps.
MpKit::Plant TallTree(int i) {
    const std::string_view species = kTrees[i % Count(kTrees)];
    return {.species = species,
            .height = HeightOfTree(species) * (0.85f + 0.05f * static_cast<float>(i % 7)),
            .yaw = 67.0f * static_cast<float>(i)};
}

void PlantRing(Handle<Node> root) {
    constexpr int kSpots = 220;
    constexpr std::uint64_t kSeed = 1810;
    Random random(kSeed);
    for (int i = 0; i < kSpots; ++i) {
        // Both numbers are drawn before the spot is judged, so that a skipped spot uses up as many
        // draws as a planted one. Changing the bounds of the clearing then leaves the other plants
        // where they were.
        const float x = random.Range(-36.0f, 36.0f);
        const float z = random.Range(-24.0f, 24.0f);
        // A spot lies in the clearing only if both x and z do: (10, 5) is skipped, while (30, 5)
        // gets a tree.
        if ((std::abs(x) < kClearing.x && std::abs(z) < kClearing.y) || z < kNothingFrom) {
            continue;
        }
        MpKit::Plant plant = z < kLowPlantsFrom ? LowPlant(i) : TallTree(i);
        plant.at = {x, 0.0f, z};
        MpKit::Tree(root, plant);
    }
}

// ---- Along the edge

void PlantHedges(Handle<Node> root) {
    constexpr int kShrubCount = 40;
    constexpr float kEdge = 13.9f;
    // The row starts at -AW, and its last shrub stands one gap short of +AW.
    constexpr float kGap = 2 * ZarnMpCore::AW / kShrubCount;
    for (int i = 0; i < kShrubCount; ++i) {
        const auto number = static_cast<float>(i);
        const float x = number * kGap - ZarnMpCore::AW;
        MpKit::Tree(root, {.species = kShrubs[i % 2],
                           .at = {x, 0.0f, kEdge},
                           .height = 0.9f,
                           .yaw = 29 * number});
        // The edge near the camera gets only reeds 0.6 high, one for every three shrubs on the far
        // edge, to keep the view open.
        if (i % 3 == 0) {
            MpKit::Tree(root, {.species = kReed,
                               .at = {x + 0.6f, 0.0f, -kEdge},
                               .height = 0.6f,
                               .yaw = 31 * number});
        }
    }
}

}  // namespace

void PlantForest(Handle<Node> root) {
    PlantGroves(root);
    PlantRing(root);
    PlantHedges(root);
}

}  // namespace Orvessa::Keepwright
