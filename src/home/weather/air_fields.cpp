/*
 * Turns a table of fields into looping particle effects over the town. FillAir walks the whole
 * table and emits each row of the given weather, while EffectOf works out the effect from the
 * row's numbers. Snow has two rows, many small flakes and a few large ones, and gets both. A kind
 * with no row adds nothing to the air.
 */
#include "home/weather/air_fields.hpp"

#include "home/ambient/town_space.hpp"
#include "home/weather/life_materials.hpp"
#include "world3d/fire/building_burn.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Many small things spread evenly over the town.
struct AirField {
    WeatherKind kind{};
    std::string_view name;
    // A function rather than a material, so the table can be set up without making one. FillAir
    // calls it unchecked, so each row has to give it.
    const Ref<Material>& (*material)() = nullptr;
    float height = 0;   ///< of its middle
    float breadth = 1;  ///< of the town's
    float depth = 1;
    float count = 0;  ///< about so many are in the air
    float life = 1;
    Between<float> size = 1;
    Color color = kWhite;
    float drift = 0;  ///< of the wind's speed
    float rise = 0;   ///< metres a second
    float noise = 0;
    bool spins = false;
    bool blinks = false;
};

// Life and rise go together: snow sinking at 1 for up to 7 seconds covers 7, the height it starts
// from, and leaves sink 0.45 * 7 = 3.15 of their 3.5.
const AirField kFields[] = {
    {.kind = WeatherKind::DUSK,
     .name = "~LIFE_leaves",
     .material = LifeMaterials::Leaf,
     .height = 3.5f,
     .count = 140,
     .life = 7,
     .size = {0.14f, 0.24f},
     .color = {0.98f, 0.6f, 0.22f},
     .drift = 1.2f,
     .rise = -0.45f,
     .noise = 0.35f,
     .spins = true},
    {.kind = WeatherKind::NIGHT,
     .name = "~LIFE_fireflies",
     .material = LifeMaterials::Light,
     .height = 0.9f,
     .breadth = 0.55f,
     .depth = 1.6f,
     .count = 160,
     .life = 5,
     .size = {0.13f, 0.22f},
     .color = {0.75f, 1, 0.45f, 0.9f},
     .noise = 0.25f,
     .blinks = true},
    {.kind = WeatherKind::MORNING,
     .name = "~LIFE_dust",
     .material = LifeMaterials::Light,
     .height = 1.6f,
     .breadth = 0.55f,
     .depth = 2.6f,
     .count = 260,
     .life = 6,
     .size = {0.03f, 0.06f},
     .color = {1, 0.92f, 0.7f, 0.5f},
     .drift = 0.2f,
     .rise = 0.03f,
     .noise = 0.12f},
    {.kind = WeatherKind::SNOW,
     .name = "~LIFE_snow",
     .material = LifeMaterials::Dot,
     .height = 7,
     .depth = 0.5f,
     .count = 2600,
     .life = 7,
     .size = {0.09f, 0.18f},
     .color = {0.97f, 0.98f, 1, 0.95f},
     .drift = 0.8f,
     .rise = -1,
     .noise = 0.35f},
    {.kind = WeatherKind::SNOW,
     .name = "~LIFE_snow_near",
     .material = LifeMaterials::Dot,
     .height = 7,
     .depth = 0.5f,
     .count = 260,
     .life = 6,
     .size = {0.24f, 0.36f},
     .color = {1, 1, 1, 0.55f},
     .drift = 1.1f,
     .rise = -1.3f,
     .noise = 0.5f},
};

ParticleEffect EffectOf(const AirField& field) {
    constexpr float kTownCells = 52;
    constexpr float kFullTurn = 360;
    constexpr float kSpin = 143;
    const float side = TownSpace::Length(kTownCells) * field.breadth;
    // Fades in over the first 12 percent of life and out over the last 15, so nothing pops into
    // view or out of it.
    const Curve fade{{0, 0}, {0.12f, 1}, {0.85f, 1}, {1, 0}};
    // Brightest at 15 and 55 percent of life: a firefly that lives 5 seconds glows after 0.75 and
    // 2.75.
    const Curve twoGlows{{0, 0}, {0.15f, 1}, {0.35f, 0.15f}, {0.55f, 1}, {0.8f, 0.1f}, {1, 0}};

    // For leaves, 140 / 7 gives 20 a second, with room for 2 * 140 + 50 = 330. Lives vary from 4.9
    // to 7 seconds, so somewhat fewer than 140 are in the air at a time.
    ParticleEffect effect{
        .loops = true,
        .prewarm = true,
        .capacity = 2 * RoundToInt(field.count) + 50,
        .emission = {.perSecond = field.count / field.life},
        .shape = {.kind = ShapeKind::Box, .size = {side, field.depth, side}},
        .start = {.life = {0.7f * field.life, field.life},
                  .size = field.size,
                  .color = field.color},
        .motion = {.velocity = ZARN_BuildingBurn::Wind() * field.drift + kUp * field.rise,
                   .noise = {.strength = field.noise, .frequency = 0.4f, .scroll = 0.2f}},
        .overLife = {.color = {.alpha = field.blinks ? twoGlows : fade}}};
    if (field.spins) {
        effect.start.rotation = {0, kFullTurn};
        // The range spans zero, so some turn one way and some the other.
        effect.motion.spin = {-kSpin, kSpin};
    }
    return effect;
}

}  // namespace

void FillAir(WeatherKind kind, Handle<Node> parent) {
    for (const AirField& field : kFields) {
        if (field.kind == kind) {
            TownSpace::Emit(std::string(field.name), parent,
                            TownSpace::At(TownSpace::kMiddle, field.height), EffectOf(field),
                            field.material());
        }
    }
}

}  // namespace Orvessa::Keepwright
