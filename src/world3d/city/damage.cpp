/*
 * Turns the health of buildings and walls into what the player sees and hears. ShowDamage goes
 * through the tracked models, advances their burning, and passes a change of state to ShowState,
 * which tints the model and adds smoke or lets it collapse into Ruins. Walls and gates take
 * another path: WallRubble::Lay finds fallen cells, and Strew covers each with debris. Both paths
 * build their heaps with AddTimber from a generator seeded by the building or the cell, so the
 * same one leaves the same heap. Remembered states and cells keep a collapse from being played
 * again on the next pass.
 */
#include "world3d/city/damage.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "engine/render/assets/primitives.hpp"
#include "services/audio/sfx.hpp"
#include "world3d/city/hooks.hpp"
#include "world3d/city/plants.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/fire/w3d_fx.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kCraterLife = 9999;
constexpr float kEmberSeconds = 40;

/// One of six, since several may fall within seconds.
std::string CollapseSound(bool stone) {
    // The upper bound of the range is exclusive, so the number runs from 01 to 06, as in
    // "house_collapse_04". The shared generator is used here, which leaves the seeded heaps
    // undisturbed.
    constexpr int kVariants = 6;
    return fmt::format("{}_{:02}", stone ? "bld_destroy_stone" : "house_collapse",
                       Random::Shared().Range(1, kVariants + 1));
}

/// A copy of the first textured material below the node; null when there is none.
Ref<Material> CopyMaterial(Handle<Node> root, std::string name, Color color) {
    if (!root) {
        return nullptr;
    }
    for (const Handle<Renderer>& renderer : root->GetAllInTree<Renderer>(Inactive::Include)) {
        const Ref<Material> own = renderer->GetMaterial();
        // Shadow materials are passed over, as their texture is a blob and not the building's
        // surface. The copy can be recoloured without changing the standing model.
        if (own && own->Has(kMainTexture) && !ZARN_W3DShadow::IsShadow(own)) {
            Ref<Material> copy = own->Clone();
            copy->SetName(std::move(name));
            copy->SetMainColor(color);
            return copy;
        }
    }
    return nullptr;
}

/// A point on the ground, in a square of that side around the origin.
Vec3 Scatter(Random& random, float side) {
    // A side of 4 gives -2 to 2 along x and z. The braces make the two draws happen in order,
    // which a seeded heap depends on.
    return Vec3{random.Value() - 0.5f, 0, random.Value() - 0.5f} * side;
}

/// How timbers lie around a point. Lengths are in metres, pairs are ranges, angles are spans.
struct TimberHeap {
    const char* name = "";
    Vec3 center{0.0f};
    float spread = 0;
    Vec2 length{0.0f};
    Vec2 thickness{0.0f};
    float lift = 0;  ///< of its middle, as a share of its thickness
    float pitch = 0;
    float roll = 0;
};

void AddTimber(Handle<Node> parent, const TimberHeap& heap, Ref<Material> wood, Random& random) {
    // The number and order of draws are part of the result: one more or one fewer changes the
    // timbers that follow for the same seed.
    const float length = random.Range(heap.length.x, heap.length.y);
    const float thickness = random.Range(heap.thickness.x, heap.thickness.y);
    // A lift below 0.5 sinks a level timber partly into the ground: at a thickness of 0.1 and a
    // lift of 0.3 its middle is at 0.03 and its underside at -0.02.
    const Vec3 position =
        heap.center + Scatter(random, heap.spread) + kUp * (thickness * heap.lift);
    // Spans are centred on zero, so a pitch of 50 means -25 to 25 degrees. The heading is free
    // over the whole circle.
    const Vec3 angles{(random.Value() - 0.5f) * heap.pitch, random.Value() * 360,
                      (random.Value() - 0.5f) * heap.roll};
    AddWorldMesh(heap.name, parent, Primitives::Cube(), std::move(wood))
        ->SetLocalPose(position, Euler(angles), {thickness, thickness, length});
}

Ref<Material> RuinWood(Handle<Node> model, bool burnt) {
    const Color color = burnt ? Color{0.28f, 0.22f, 0.19f} : Color{0.62f, 0.55f, 0.48f};
    Ref<Material> wood = CopyMaterial(model, "RUIN_WOOD", color);
    // The kit's shader takes its colour from `_Tint`, so the main colour set on the copy is not
    // enough.
    if (wood && wood->Has("_Tint")) {
        wood->SetColor("_Tint", color);
    }
    return wood;
}

const Ref<Material>& PlainBeam(int number, bool burnt) {
    static const Ref<Material> beamM = PlainMaterial({0.11f, 0.08f, 0.06f});
    static const Ref<Material> charM = PlainMaterial({0.24f, 0.13f, 0.07f});
    // Beams 0, 3, 6 and so on get the lighter brown, unless the building burnt and all are dark.
    return burnt || number % 3 != 0 ? beamM : charM;
}

/// What one fallen cell leaves. Lengths are in cells, but for the rocks' size.
struct RubbleKind {
    bool stone = false;
    int stakes = 5;
    float stakeSpread = 0.95f;
    float stakeLength = 0.35f;
    int rocks = 2;
    float rockSize = 0.18f;
    float rockSpread = 0.9f;
    float dustWidth = 1;
    float craterWidth = 0.9f;
    // Also decides which kind is heard when several cells fall in one pass.
    float volume = 0.4f;
};

constexpr RubbleKind kWoodRubble;
constexpr RubbleKind kStoneRubble{.stone = true, .rocks = 4, .rockSize = 0.28f};
constexpr RubbleKind kGateRubble{.stone = true,
                                 .stakes = 10,
                                 .stakeSpread = 1.6f,
                                 .stakeLength = 0.45f,
                                 .rocks = 7,
                                 .rockSize = 0.28f,
                                 .rockSpread = 1.5f,
                                 .dustWidth = 2,
                                 .craterWidth = 1.6f,
                                 .volume = 0.7f};

const RubbleKind& RubbleOf(const City& city, const WallCell& wall) {
    // A gate counts as one at any level. Otherwise level 4 and up leaves stone, and a cell with no
    // recorded level counts as 1 and leaves wood.
    if (wall.gate) {
        return kGateRubble;
    }
    return city.LevelAt(wall.cell) > 3 ? kStoneRubble : kWoodRubble;
}

void HideGatesOn(const City& city, Int2 cell) {
    for (const Site& site : city.Sites) {
        // Matches by footprint, so a gate that covers several cells disappears as soon as one of
        // them falls.
        if (site.type == "GATE" && site.go && site.foot.Contains(cell)) {
            site.go->SetActive(false);
        }
    }
}

using enum DamageState;

struct DamageLook {
    std::string_view word;
    float brightness = 1;
    float burn = 0;
};
/// By `DamageState`.
constexpr DamageLook kLooks[] = {
    {"NORMAL", 1, 0}, {"DAMAGED", 0.85f, 0.35f}, {"DESTROYED", 0.75f, 0.5f}};

constexpr Color kAshTint{0.20f, 0.18f, 0.17f};
constexpr float kAshBurn = 0.85f;
constexpr Vec3 kSquash{1, 0.42f, 1};
constexpr Vec3 kTilt{4, 0, -3};
constexpr float kFlameSeconds = 9;
constexpr float kSmokeSeconds = 14;

DamageState StateAt(float health) {
    // Both limits belong to the worse state: 0.5 is already damaged, and 0 is destroyed.
    if (health <= 0) {
        return DESTROYED;
    }
    return health <= 0.5f ? DAMAGED : NORMAL;
}

void Collapse(const City& city, const Live& live) {
    const bool burnt = ZARN_BuildingBurn::Ash(live.go);
    // Replaces the tint that ShowState has just set, so it has to come after it.
    if (burnt) {
        KitLibrary::ApplyTint(live.go, kAshTint, kAshBurn);
    }

    // The model's root stands at the city's origin, far from what it holds.
    const Vec3 pivot = city.PointOf(live.s.foot.Center());
    const Quat rotation = live.baseRot * Euler(kTilt);
    // Moves the root so that the footprint's middle stays where it was. Without this, a tilt of 4
    // degrees about x would raise or sink a building 40 metres along z by about 2.8 metres.
    // Starting from the stored base pose keeps a repeated collapse from adding up.
    live.go->SetLocalPose(pivot - rotation * pivot, rotation, live.baseScale * kSquash);

    const float width = city.MPC * live.s.foot.width;
    ZARN_W3DFx::Fire(city.FootCenter(live), width, kFlameSeconds);
    ZARN_W3DFx::Dust(city.FootCenter(live), width);
    ZARN_W3DShadow::DropShadow(live.go);
    ZARN_W3DCity::Ruins(city, live, burnt);
}

void ShowState(const City& city, const Live& live, float health) {
    // Indexed by the state's number, so the table must keep the order of the enum. ShowDamage has
    // already stored the new state.
    const DamageLook& look = kLooks[static_cast<int>(live.state)];
    KitLibrary::ApplyTint(live.go, AssetTable::LevelTint(live.s.level) * look.brightness,
                          look.burn);
    Log::Info("[W3DCITY] {} sim#{} -> {} (hp {})", live.s.type, live.s.simIndex, look.word,
              Format::Number(health, "0.00"));
    if (live.state == DAMAGED) {
        ZARN_W3DFx::Smoke(city.FootCenter(live) + kUp * 0.8f, kSmokeSeconds);
    } else if (live.state == DESTROYED) {
        Collapse(city, live);
    }
}

}  // namespace

void ZARN_W3DCity::Ruins(const City& city, const Live& live, bool burnt) {
    // A footprint less than two cells wide leaves no ruins, sound or crater.
    if (!city.cityRoot || live.s.foot.width < 2) {
        return;
    }
    const float size = city.MPC * live.s.foot.ShortSide();
    // Larger buildings are louder: a size of 4 metres gives 0.84, and from 5 metres the volume
    // stays at 0.9.
    AmbientSound::OneShot(CollapseSound(!ZARN_BuildingBurn::IsWood(live.s.type)),
                          Clamp(0.6f + 0.06f * size, 0.6f, 0.9f));

    const TimberHeap heap{.name = "~RUIN_beam",
                          .center = city.PointOf(live.s.foot.Center()),
                          .spread = 0.8f * size,
                          .length = Vec2(0.22f, 0.55f) * size,
                          .thickness = {0.09f, 0.18f},
                          .lift = 0.3f,
                          .pitch = 50,
                          .roll = 30};
    const Ref<Material> wood = RuinWood(live.go, burnt);
    Random random(live.s.simIndex * 7919 + 13);
    // Six timbers for each metre, within limits: size 1 gives 8, size 2 gives 12, and size 4 gives
    // 20 rather than 24.
    for (int i = 0; i < Clamp(RoundToInt(size * 6), 8, 20); ++i) {
        AddTimber(city.cityRoot, heap, wood ? wood : PlainBeam(i, burnt), random);
    }

    const Vec3 center = city.FootCenter(live);
    CityHooks::crater(center, size * 1.25f, kCraterLife);
    if (burnt) {
        ZARN_W3DFx::Smoke(center + kUp * 0.4f, kEmberSeconds);
    }
}

void WallRubble::Lay(const City& city, Handle<Node> walls) {
    const RubbleKind* loudest = nullptr;
    for (const WallCell& wall : city.wallCells) {
        // Health is tested first, so a standing cell is not entered in the set. The insertion then
        // claims a fallen one, and later passes skip it.
        if (BattleHealth(wall.simIndex) > 0 || !wallRubbled.insert(wall.cell).second) {
            continue;
        }
        // Made at the first fallen cell, so intact walls cost no node or material. Strew relies on
        // both being there.
        if (!wallRubbleRoot) {
            wallRubbleRoot = AddWorldNode("~W3D_WALL_RUBBLE", city.cityRoot);
            rubWoodM = CopyMaterial(walls, "RUBBLE_WOOD", {0.55f, 0.47f, 0.40f});
            rubWoodM = rubWoodM ? rubWoodM : PlainMaterial({0.30f, 0.22f, 0.15f});
        }
        if (wall.gate) {
            HideGatesOn(city, wall.cell);
        }
        Strew(city, wall);
        const RubbleKind& kind = RubbleOf(city, wall);
        // Keeps a pointer to one of the constants, which outlive the loop. On equal volume the
        // earlier kind stays: wood at 0.4 holds against stone at 0.4, but yields to a gate at 0.7.
        loudest = loudest && loudest->volume >= kind.volume ? loudest : &kind;
    }
    if (loudest) {  // walls that fall together are one collapse
        AmbientSound::OneShot(CollapseSound(loudest->stone), loudest->volume);
    }
}

void WallRubble::Strew(const City& city, const WallCell& wall) const {
    const RubbleKind& kind = RubbleOf(city, wall);
    const TimberHeap heap{.name = "~RUBBLE_stake",
                          .center = city.PointOf(Vec2(wall.cell) + 0.5f),
                          .spread = kind.stakeSpread * city.MPC,
                          .length = Vec2(0.6f, 1.4f) * kind.stakeLength * city.MPC,
                          .thickness = {0.07f, 0.13f},
                          .lift = 0.35f,
                          .pitch = 60,
                          .roll = 35};
    // The unsigned factors let a negative cell wrap round instead of overflowing.
    Random random(wall.cell.x * 7349u + wall.cell.y * 1931u + 17);
    for (int i = 0; i < kind.stakes; ++i) {
        AddTimber(wallRubbleRoot, heap, rubWoodM, random);
    }
    for (int i = 0; i < kind.rocks; ++i) {
        // Varies the size by 30 percent either way: 0.28 becomes 0.196 to 0.364.
        const float size = kind.rockSize * random.Range(0.7f, 1.3f);
        if (const Handle<Node> rock = RockGo(wallRubbleRoot, size, random.Range(0, 1000))) {
            rock->SetLocalPosition(heap.center + Scatter(random, kind.rockSpread * city.MPC));
        }
    }

    // The debris is placed below the rubble's root, but the dust and the crater need a point in
    // the world.
    const Vec3 center = wallRubbleRoot->ToWorld(heap.center);
    ZARN_W3DFx::Dust(center, kind.dustWidth * city.MPC);
    CityHooks::crater(center, kind.craterWidth * city.MPC, kCraterLife);
}

void ShowDamage(City& city) {
    for (Live& live : city.lives) {
        // Gates are left to WallRubble, which hides them and lays their debris.
        if (!live.go || live.s.simIndex < 0 || live.s.type == "GATE") {
            continue;
        }
        const float health = live.s.Hp01();
        // Runs on each pass and not just on a change of state, and before Collapse asks whether
        // this model is ash.
        ZARN_BuildingBurn::Tick({.model = live.go,
                                 .center = city.FootCenter(live),
                                 .type = live.s.type,
                                 .foot = live.s.foot,
                                 .health = health,
                                 .parent = city.cityRoot,
                                 .layer = KitLibrary::Layer,
                                 .metresPerCell = city.MPC});
        // Stores the new state while comparing the old one, so ShowState runs once for each
        // change: health going 0.6, 0.4, 0.3 triggers it at 0.4 and not again at 0.3.
        if (std::exchange(live.state, StateAt(health)) != StateAt(health)) {
            ShowState(city, live, health);
        }
    }
}

}  // namespace Orvessa::Keepwright
