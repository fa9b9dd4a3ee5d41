/*
 * Picks a smoke look for each live site of the town by its type, sizes a looping plume from the
 * building's bounds and lets the shared wind push it. BuildSmokes fills one list with the emitters
 * and the size each was drawn by; Drift reads that list every frame and Clear empties it.
 * BuildSmokes only appends, so Clear has to come between two builds, or the earlier plumes stay
 * beside the new ones. Without the smoke sheet nothing is built.
 */
#include "home/ambient/work_smoke.hpp"

#include "core/log.hpp"
#include "home/ambient/life_stats.hpp"
#include "home/ambient/town_models.hpp"
#include "home/ambient/town_space.hpp"
#include "home/ambient/wind.hpp"
#include "home/weather/life_materials.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// One kind of workplace.
struct SmokeLook {
    // The forge, the house and the mine share this default; only the farm names its own.
    std::string_view name = "~LIFE_mine_smoke";
    Vec3 place{0.0f};  ///< from the middle, in halves of the building's size
    float above = 0;   ///< added to it, in heights of the building
    float size = 1;    ///< in heights of the building
    Color color{};
    float perSecond = 1;
};

constexpr SmokeLook kForge{.place = {0.3f, 1, -0.25f},
                           .above = -0.05f,
                           .size = 1.1f,
                           .color = {0.78f, 0.77f, 0.74f, 0.3f},
                           .perSecond = 4.2f};
constexpr SmokeLook kHouse{.place = {-0.25f, 1, -0.25f},
                           .above = -0.05f,
                           .size = 0.8f,
                           .color = {0.97f, 0.96f, 0.93f, 0.24f},
                           .perSecond = 1.6f};
// A y of -1 is the building's foot, so this smoke starts low: on a farm 4 m high, 0.35 of the
// height puts it 1.4 m above the foot.
constexpr SmokeLook kFarm{.name = "~LIFE_farm_smoke",
                          .place = {-0.35f, -1, 0.3f},
                          .above = 0.35f,
                          .color = {0.98f, 0.97f, 0.94f, 0.3f},
                          .perSecond = 2.2f};
constexpr SmokeLook kMine{.place = {0.2f, 1, -0.15f},
                          .above = 0.05f,
                          .color = {0.93f, 0.9f, 0.84f, 0.26f},
                          .perSecond = 3.4f};

/// Null for a building without smoke.
const SmokeLook* LookOf(const Site& site) {
    // The first match wins, so a site that fits several kinds gets the earliest look.
    if (IsOfType(site, {"BLACKSMITH", "FORGE"})) {
        return &kForge;
    }
    // WAREHOUSE contains the word HOUSE, so a site that matches both is kept out.
    if (IsOfType(site, {"HOUSE"}) && !IsOfType(site, {"WAREHOUSE"})) {
        return &kHouse;
    }
    if (IsOfType(site, {"FARM", "ELIXIR_MINE", "ELIXIRMINE"})) {
        return &kFarm;
    }
    return IsOfType(site, {"GOLD_MINE", "GOLDMINE"}) ? &kMine : nullptr;
}

// Every length scales with `h` while lifetimes do not, so a plume keeps its proportions on any
// building. The capacity leaves room: the forge, the quickest, has at most about 4.2 x 4.6 = 19
// puffs alive.
ParticleEffect Plume(const SmokeLook& look, float h) {
    constexpr float kFullTurn = 360;
    constexpr float kSpin = 14;
    return {.loops = true,
            .prewarm = true,
            .capacity = 40,
            .emission = {.perSecond = look.perSecond},
            .shape = {.kind = ShapeKind::Sphere, .radius = 0.06f * h},
            .start = {.life = {3.2f, 4.6f},
                      .size = {0.28f * h, 0.4f * h},
                      .color = look.color,
                      .rotation = {0, kFullTurn}},
            .motion = {.velocity = {kUp * (0.1f * h), kUp * (0.16f * h)}, .spin = {-kSpin, kSpin}},
            .overLife = {.color = {.alpha = {{0, 0}, {0.2f, 1}, {0.6f, 0.7f}, {1, 0}}},
                         .size = Curve::Linear(0.45f, 1.6f)},
            .sheet = {.columns = 4, .rows = 4, .cycles = 1}};
}

}  // namespace

void WorkSmoke::BuildSmokes() {
    constexpr float kLeastHeight = 0.3f;
    const Ref<Texture> sheet = ZARN_Res::Load<Texture>("ZARN_LIFE/LIFE_SMOKE_SHEET");
    if (!sheet) {
        Log::Warning("[LIFE] thieu LIFE_SMOKE_SHEET");
        return;
    }
    static const Ref<Material> smokeM = LifeMaterials::Picture("LIFE_WORK_SMOKE", sheet);
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        // Decor and kinds without a look are settled first, so their bounds are never measured.
        const SmokeLook* look = site.decor ? nullptr : LookOf(site);
        const std::optional<Bounds> building = look ? RendBounds(site.go) : std::nullopt;
        if (!building) {
            continue;
        }
        // The floor keeps a nearly flat model from getting a plume too small to see.
        const float height = std::max(building->Size().y, kLeastHeight);
        const float h = look->size * height;
        // For a forge 4 m high, `h` is 4.4 and the plume starts 0.2 m below the roof.
        const Vec3 at =
            building->center + building->extents * look->place + kUp * (look->above * height);
        const auto plume =
            TownSpace::Emit(std::string(look->name), site.go, at, Plume(*look, h), smokeM);
        plume->sortingBias = -2;
        smokes.push_back({.ps = plume, .h = h});
    }
    ZARN_LifeStats::Smokes = Count(smokes);
    Log::Info("[LIFE] khoi lam viec: {}", smokes.size());
}

void WorkSmoke::Clear() {
    // A plume goes with its building, so a handle may be empty by now.
    for (const SmokeWind& smoke : smokes) {
        if (smoke.ps) {
            Remove(smoke.ps->GetNode());
        }
    }
    smokes.clear();
    ZARN_LifeStats::Smokes = 0;
}

void WorkSmoke::Drift() {
    for (const SmokeWind& smoke : smokes) {
        if (smoke.ps) {
            // The wind's second component acts along the world's z. With the wind at rest and `h`
            // at 4.4, the push is 0.22 long, or 0.176 along x and 0.132 along z.
            const Vec2 push = wind.WindDir * (smoke.h * 0.05f * wind.Strength);
            smoke.ps->effect.motion.force = {push.x, 0, push.y};
        }
    }
}

}  // namespace Orvessa::Keepwright
