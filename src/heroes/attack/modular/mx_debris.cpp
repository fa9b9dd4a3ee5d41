/*
 * Chooses a material for a building and throws the particles that suit it. Throw looks up the
 * material's recipe and emits chips, puffs and sparks in turn, each into its own system. Counts,
 * colours and upper limits come from the recipe, while lower limits of speed, lifetimes and spark
 * sizes are fixed in Throw. The systems are borrowed from the caller.
 */
#include "heroes/attack/modular/mx_debris.hpp"

#include "engine/math/random_points.hpp"
#include "heroes/attack/modular/mx_options.hpp"

namespace Orvessa::Keepwright {
namespace {

// A count left at zero skips that kind of particle, so its other fields are then not read. Metal
// relies on this and gives sparks alone; flesh and wood give none.
struct Recipe {
    int chips = 0;
    float chipSpeed = 0;  ///< at most
    Vec2 chipSize{0};
    Color darkChip{};
    Color lightChip{};
    // Puffs have one colour, unlike chips, which are each mixed between a dark and a light one.
    int puffs = 0;
    float puffSize = 0;  ///< at most
    Color puff{};
    int sparks = 0;
};

/// By `MxMat`.
const std::array<Recipe, 4> kRecipes = {{
    {.chips = 3,
     .chipSpeed = 2.8f,
     .chipSize = {0.035f, 0.05f},
     .darkChip = {0.62f, 0.2f, 0.14f},
     .lightChip = {0.86f, 0.78f, 0.62f},
     .puffs = 2,
     .puffSize = 0.24f,
     .puff = {0.9f, 0.84f, 0.74f, 0.28f}},
    {.chips = 7,
     .chipSpeed = 2.8f,
     .chipSize = {0.045f, 0.08f},
     .darkChip = {0.8f, 0.62f, 0.38f},
     .lightChip = {0.97f, 0.86f, 0.62f},
     .puffs = 2,
     .puffSize = 0.24f,
     .puff = {0.88f, 0.78f, 0.58f, 0.34f}},
    {.chips = 5,
     .chipSpeed = 3.4f,
     .chipSize = {0.03f, 0.055f},
     .darkChip = {0.52f, 0.5f, 0.46f},
     .lightChip = {0.78f, 0.76f, 0.7f},
     .puffs = 4,
     .puffSize = 0.32f,
     .puff = {0.8f, 0.78f, 0.72f, 0.42f},
     .sparks = 3},
    {.sparks = 8},
}};

// Each spark takes a random mix of these two, whatever the material.
constexpr Color kWhiteHot{1, 0.97f, 0.85f};
constexpr Color kEmber{1, 0.74f, 0.32f};

}  // namespace

MxMat MatOf(Data::BuildingID kind) {
    using enum Data::BuildingID;
    switch (kind) {
        case cannon:
        case mortor:
        case airdefense:
        case hiddentesla:
        case xbow:
        case infernotower:
            return MxMat::Metal;
        case archertower:
        case wizardtower:
        case bombtower:
        case airsweeper:
            return MxMat::Stone;
        case guard:
            return MxMat::FleshCloth;
        // Wood is the catch-all: a new kind of building lands here until it gets a case of its
        // own.
        default:
            return MxMat::Wood;
    }
}

void MxDebris::Throw(MxMat material, Vec3 at, Vec3 swing, Vec3 flat) const {
    // The enum's value is the index, so the recipes must stay in the order of MxMat. A value past
    // the table throws instead of reading beyond it.
    const Recipe& recipe = kRecipes.at(static_cast<int>(material));
    const float scale = MxOptions::MX_FXSCALE();
    Random& random = Random::Shared();
    for (int i = 0; i < recipe.chips; ++i) {
        // Chips mostly follow the swing outwards. With flat (1, 0, 0) and a swing straight down,
        // the fixed part is (0.7, 0.1, 0): the lift just outweighs the downward pull, and the
        // random part scatters the rest.
        const Vec3 way = 0.35f * swing + 0.7f * flat + 0.5f * RandomInSphere() + 0.45f * kUp;
        // The direction is normalized first, so the random part changes where a chip goes but not
        // how fast. Speed lies between 1.4 and the recipe's limit.
        chips->Emit({.position = at,
                     .velocity = Normalized(way) * random.Range(1.4f, recipe.chipSpeed),
                     .life = random.Range(0.25f, 0.45f),
                     .size = scale * random.Range(recipe.chipSize.x, recipe.chipSize.y),
                     .color = Lerp(recipe.darkChip, recipe.lightChip, random.Value())});
    }
    for (int i = 0; i < recipe.puffs; ++i) {
        // A puff's velocity is not normalized, so it drifts slowly and unevenly. Its size leaves
        // out the scale that chips and sparks get.
        puffs->Emit({.position = at + 0.05f * RandomInSphere(),
                     .velocity = 0.25f * flat + 0.2f * RandomInSphere(),
                     .life = random.Range(0.35f, 0.6f),
                     .size = random.Range(0.16f, recipe.puffSize),
                     .color = recipe.puff});
    }
    for (int i = 0; i < recipe.sparks; ++i) {
        // Sparks glance back off the target.
        const Vec3 way = 0.5f * flat - 0.4f * swing + 0.7f * RandomInSphere() + 0.5f * kUp;
        // The minus on the swing sends these upwards: the same downward swing gives a fixed part
        // of (0.5, 0.9, 0). This system is touched only when the recipe has sparks, as for stone
        // and metal.
        sparks->Emit({.position = at,
                      .velocity = Normalized(way) * random.Range(2.5f, 5.0f),
                      .life = random.Range(0.08f, 0.16f),
                      .size = scale * random.Range(0.018f, 0.03f),
                      .color = Lerp(kWhiteHot, kEmber, random.Value())});
    }
}

}  // namespace Orvessa::Keepwright
