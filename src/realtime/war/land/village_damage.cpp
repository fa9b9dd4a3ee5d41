#include "realtime/war/land/village_damage.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/effects/kv_impact_fx.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Blocks that lie about within a circle. Lengths are shares of its width.
struct Debris {
    int count = 0;
    float spread = 0.0f;
    Vec3 least{0.0f};  ///< a block's size
    Vec3 most{0.0f};
    float tilt = 0.0f;  ///< degrees
    float lift = 0.0f;
};
constexpr Debris kStones{.count = 16,
                         .spread = 0.36f,
                         .least = {0.08f, 0.05f, 0.08f},
                         .most = {0.22f, 0.13f, 0.2f},
                         .tilt = 25};
constexpr Debris kBeams{.count = 11,
                        .spread = 0.28f,
                        .least = {0.3f, 0.028f, 0.028f},
                        .most = {0.6f, 0.05f, 0.05f},
                        .tilt = 22,
                        .lift = 0.1f};

void AddBlock(MeshData& heap, Vec3 at, Quat turn, Vec3 size) {
    const MeshData& cube = Primitives::Cube()->Data();
    const auto first = static_cast<std::uint32_t>(heap.positions.size());
    for (std::size_t i = 0; i < cube.positions.size(); ++i) {
        heap.positions.push_back(at + turn * (cube.positions[i] * size));
        heap.normals.push_back(turn * cube.normals[i]);
        heap.uvs.push_back(cube.uvs[i]);
    }
    for (const std::uint32_t index : cube.indices) {
        heap.indices.push_back(first + index);
    }
}

Ref<Mesh> HeapOf(const Debris& debris, std::uint64_t seed) {
    Random random(seed);
    MeshData heap;
    for (int i = 0; i < debris.count; ++i) {
        const Vec3 size{random.Range(debris.least.x, debris.most.x),
                        random.Range(debris.least.y, debris.most.y),
                        random.Range(debris.least.z, debris.most.z)};
        const float away = debris.spread * std::sqrt(random.Value());
        const Vec3 out = YawTurn(random.Range(0.0f, 360.0f)) * kForward * away;
        const float pile = 0.12f * (1 - away / debris.spread);  // higher in the middle
        const Quat turn = Euler(random.Range(-debris.tilt, debris.tilt), random.Range(0.0f, 360.0f),
                                random.Range(-debris.tilt, debris.tilt));
        AddBlock(heap, out + kUp * (size.y * 0.3f + pile + debris.lift), turn, size);
    }
    return std::make_shared<Mesh>(std::move(heap), "KV_RUBBLE");
}

/// Broken walls under charred beams, so many metres wide.
Handle<Node> AddRubble(Handle<Node> parent, Vec3 at, float width, float yaw) {
    static const Ref<Mesh> stones = HeapOf(kStones, 5);
    static const Ref<Mesh> beams = HeapOf(kBeams, 9);
    static const Ref<Material> stone =
        WorldMaterial("KV_RUBBLE_STONE", "ZARN_W3DKIT/P_ROCKS_01_0", {0.5f, 0.46f, 0.41f});
    static const Ref<Material> charred = WorldMaterial("KV_RUBBLE_WOOD", "", {0.17f, 0.12f, 0.09f});
    const Handle<Node> rubble = AddWorldMesh("KV_RUBBLE", parent, stones, stone);
    rubble->SetLocalPose(at, YawTurn(yaw), Vec3(width));
    AddWorldMesh("beams", rubble, beams, charred);
    return rubble;
}

/// In metres.
float SizeOf(Data::BuildingID id) {
    return id == Data::BuildingID::townhall ? 7.0f : 4.0f;
}

Vec3 PlaceOf(const MpScene& scene, const ZARN_KvVillage::Bld& building) {
    return Level(scene.root->ToLocal(building.t->Position()));
}

bool HasLostHall(const WarVillage& village) {
    return std::ranges::any_of(village.blds, [](const ZARN_KvVillage::Bld& building) {
        return building.id == Data::BuildingID::townhall && building.dead;
    });
}

}  // namespace

WarSpot KvBuildingEffects::SpotOf(const ZARN_KvVillage::Bld& building) const {
    const MpScene& scene = lab_.scene;
    return {.parent = scene.root, .at = scene.WP(PlaceOf(scene, building)), .unit = scene.U()};
}

void KvBuildingEffects::KvBldHitFx(const ZARN_KvVillage::Bld& building) const {
    constexpr float kSight = 70.0f;  // metres
    if (building.t) {
        const Vec3 place = PlaceOf(lab_.scene, building);
        const Vec3 view = lab_.Find<MpBattlefield>()->ViewPoint().value_or(place);
        if (glm::distance(place, Level(view)) < kSight) {
            ZARN_KvImpactFx::BuildingHit(SpotOf(building), SizeOf(building.id));
        }
    }
}

void KvBuildingEffects::KvBldCollapse(const ZARN_KvVillage::Bld& building) const {
    if (building.t) {
        ZARN_KvImpactFx::BuildingCollapse(SpotOf(building), SizeOf(building.id));
    }
}

void KvBuildingEffects::LeaveRubble(const ZARN_KvVillage::Bld& building, Handle<Node> ruins) const {
    if (building.t) {
        building.t->SetActive(false);
        const Vec3 place = PlaceOf(lab_.scene, building);
        const float yaw = 71.0f * place.x + 133.0f * place.z;  // another for each
        AddRubble(ruins, lab_.scene.G(place), SizeOf(building.id), yaw);
    }
}

void KvBuildingEffects::KvBldSmoke(const ZARN_KvVillage::Bld& building) {
    constexpr int kSmokesTo = 34;  // percent of its health
    constexpr std::size_t kMostSmokes = 16;
    constexpr float kThinsOut = 4.0f;  // seconds
    if (!building.t) {
        return;
    }
    const auto smoke = kvBldSmoke.find(building.t);
    if (building.dead || building.hp > kSmokesTo) {
        if (smoke != kvBldSmoke.end()) {
            if (smoke->second) {
                smoke->second->Stop();
                smoke->second->GetNode()->DestroyAfter(kThinsOut);
            }
            kvBldSmoke.erase(smoke);
        }
    } else if (smoke == kvBldSmoke.end() && kvBldSmoke.size() < kMostSmokes) {
        Log::Info("[KV] nha boc khoi {} mau {}%", ToString(building.id), building.hp);
        kvBldSmoke[building.t] =
            ZARN_KvImpactFx::DamageSmoke(SpotOf(building), SizeOf(building.id));
    }
}

void KvBuildingEffects::DropLostSmoke() {
    std::erase_if(kvBldSmoke, [](const auto& entry) {
        const auto& [model, smoke] = entry;
        if (!model && smoke) {
            smoke->GetNode()->Destroy();
        }
        return !model;
    });
}

void KvVillageDamage::Take(int plot, WarVillage& village) {
    if (!village.isBuilt || village.blds.size() != village.healthTold.size()) {
        return;
    }
    for (int i = 0; i < Count(village.blds); ++i) {
        TakeHealth(village, village.blds[i], village.healthTold[i]);
    }
    KvVillageFall(plot, village);
}

void KvVillageDamage::TakeHealth(const WarVillage& village, ZARN_KvVillage::Bld& building,
                                 std::uint8_t told) {
    constexpr float kLooksHit = 1.5f;  // seconds
    constexpr float kQuiet = 0.5f;     // from one burst to the next
    const float now = Time::Unscaled();
    const bool isGone = told == WarBuildingsTail::kDestroyed;
    building.hp = isGone ? 0 : told & ~WarBuildingsTail::kJustHit;
    if (!isGone && (told & WarBuildingsTail::kJustHit) != 0) {
        if (now > building.hitT - kLooksHit + kQuiet) {
            effects_.KvBldHitFx(building);
        }
        building.hitT = now + kLooksHit;
    }
    if (isGone && !std::exchange(building.dead, true)) {
        effects_.KvBldCollapse(building);
        effects_.LeaveRubble(building, village.ruins);
    }
    effects_.KvBldSmoke(building);
}

void KvVillageDamage::KvVillageFall(int plot, WarVillage& village) {
    constexpr int kMostCollapses = 6;
    if (village.kvFallen || !HasLostHall(village)) {
        return;
    }
    village.kvFallen = true;
    int collapsed = 0;
    for (ZARN_KvVillage::Bld& building : village.blds) {
        if (!std::exchange(building.dead, true)) {
            building.hp = 0;
            if (collapsed++ < kMostCollapses) {
                effects_.KvBldCollapse(building);
            }
            effects_.LeaveRubble(building, village.ruins);
            effects_.KvBldSmoke(building);
        }
    }
    village.base->SetActive(false);  // its walls, too
    Log::Info("[KV] lang {} sap: an toan bo", plot);
}

void KvVillageDamage::Restore(WarVillage& village) {
    for (const int wall : village.kvWallDown) {
        village.walls.Fall(wall);
    }
    if (village.healthTold.size() == village.blds.size()) {
        for (int i = 0; i < Count(village.blds); ++i) {
            ZARN_KvVillage::Bld& building = village.blds[i];
            building.dead = village.healthTold[i] == WarBuildingsTail::kDestroyed;
            building.hp = building.dead ? 0 : village.healthTold[i] & ~WarBuildingsTail::kJustHit;
            if (building.dead) {
                effects_.LeaveRubble(building, village.ruins);
            }
            effects_.KvBldSmoke(building);
        }
    }
    village.kvFallen = HasLostHall(village);
    village.base->SetActive(!village.kvFallen);
}

}  // namespace Orvessa::Keepwright
