/*
 * Draws the smoke, fire and dust of a war with particle systems that are kept from tick to tick.
 * Smoke over fights comes from a small pool of plumes: a tick first lets the plumes there are
 * claim the fights near them, then gives the fights left over to idle or new plumes. Halls get
 * smoke and fire by the share of health they have left, with one entry for each hall id. March
 * dust compares each soldier's place with that of the tick before and emits single puffs into one
 * shared system. Positions of fights and soldiers are in the room and go through `scene.WP`, while
 * those of halls are already in the world.
 */
#include "realtime/war/fights/smoke.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/shots/effect_sheet.hpp"
#include "engine/math/directions.hpp"
#include "engine/platform/platform_facts.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"
#include "realtime/war/effects/painted_textures.hpp"
#include "sim/war_units.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What all dust and smoke of a war's fights is drawn with.
const Ref<Material>& KvDustMaterial() {
    // Made on the first call and shared by each system that asks for it. It is not additive, so
    // dark smoke can cover what is behind it instead of brightening it.
    static const Ref<Material> dust =
        EffectMaterial("KV_DUST", WarTextures::PuffTex(), /*additive=*/false);
    return dust;
}

/// Dust or smoke that rises.
struct SmokeColumn {
    std::string name;
    float rate = 1.0f;  ///< puffs a second
    float size = 1.0f;  ///< metres across a puff
    Between<Color> color = kWhite;
    int most = 1;  ///< puffs at a time
};

/// The column does not play yet. `unit` is world units to a metre.
Handle<ParticleSystem> KvSmokeColumn(Handle<Node> root, float unit, const SmokeColumn& column) {
    const Handle<Node> node = Node::Create(column.name, root);
    node->SetLayer(ZARN_W3DCity::Layer);
    return node->Add<ParticleSystem>(
        ParticleEffect{
            .duration = 5,
            .loops = true,
            .capacity = column.most,
            .emission = {.perSecond = column.rate},
            .shape = {.kind = ShapeKind::Sphere, .radius = 2},
            .start = {.life = {5, 7},
                      .size = {0.7f * column.size * unit, column.size * unit},
                      .color = column.color,
                      .rotation = {0, 360}},
            // It leans with the wind.
            .motion = {.velocity = {Vec3(0.4f, 2.2f, 0.1f) * unit, Vec3(0.9f, 3.2f, 0.4f) * unit}},
            .overLife = {.color = {.alpha = {{0, 0}, {0.12f, 1}, {0.5f, 0.6f}, {1, 0}}},
                         .size = Curve::Linear(0.6f, 2.6f)}},
        KvDustMaterial());
}

bool IsSameFight(MpPoint one, MpPoint other) {
    constexpr float kWithin = 20.0f;  // metres
    // Compares squares to spare a root. Places exactly 20 metres apart are two fights.
    return (one - other).SquaredLength() < kWithin * kWithin;
}

/// In a hall's roof, where one sees flames however high it is.
Vec3 InTheRoof(const MpScene& scene, const HallFires::Hall& hall) {
    constexpr float kUnderTheTop = 1.5f;  // metres
    constexpr float kUsualHeight = 5.0f;
    const std::optional<Bounds> shown = hall.model ? ShownBounds(hall.model) : std::nullopt;
    // The centre plus half the height is the top of what is shown. Without a model or its bounds,
    // the top is taken as 5 metres over the foot, which puts the fire at 3.5 metres.
    const Vec3 top =
        shown ? shown->center + kUp * shown->extents.y : hall.at + kUp * kUsualHeight * scene.U();
    return top - kUp * kUnderTheTop * scene.U();
}

Handle<ParticleSystem> AddSmoke(const MpScene& scene, const HallFires::Hall& hall) {
    // At 4 puffs a second that live 5 to 7 seconds, some 20 to 28 are in the air at once, within
    // the 34 allowed.
    const auto smoke =
        KvSmokeColumn(scene.root, scene.U(),
                      {.name = "~kvHallSmoke" + std::to_string(hall.told.id),
                       .rate = 4,
                       .size = 6,
                       .color = {{0.14f, 0.12f, 0.11f, 0.85f}, {0.28f, 0.26f, 0.24f, 0.8f}},
                       .most = 34});
    smoke->GetNode()->SetPosition(hall.at + kUp * 4.0f * scene.U());
    // `KvSmokeColumn` returns a system at rest, so it can be put in its place before the first
    // puff.
    smoke->Play();
    return smoke;
}

/// Null without their picture.
Handle<ParticleSystem> KvFlames(const std::string& name, Handle<Node> parent,
                                Between<float> width) {
    constexpr int kSheet = ZARN_KvFireFx::kSheetSide;
    if (!ZARN_KvFireFx::BurnMat()) {
        return {};
    }
    const Handle<Node> node = Node::Create(name, parent);
    node->SetLayer(ZARN_W3DCity::Layer);
    const auto flames = node->Add<ParticleSystem>(
        ParticleEffect{.duration = 5,
                       .loops = true,
                       .capacity = 24,
                       .emission = {.perSecond = 8},
                       .shape = {.kind = ShapeKind::Sphere, .radius = 2},
                       .start = {.life = {0.8f, 1.3f}, .size = width},
                       .sheet = {.columns = kSheet, .rows = kSheet, .cycles = 1}},
        ZARN_KvFireFx::BurnMat());
    flames->Play();
    return flames;
}

Handle<ParticleSystem> AddFire(const MpScene& scene, const HallFires::Hall& hall) {
    // Null when the flames have no picture. The caller then keeps an empty handle and tries again
    // at its next tick, and nothing is logged until a fire is really made.
    const auto fire = KvFlames("~kvHallFire" + std::to_string(hall.told.id), scene.root,
                               {1.3f * scene.U(), 2.1f * scene.U()});
    if (fire) {
        const BfB& told = hall.told;
        Log::Info("[KV] nha chinh chay id {} phe {} mau {}/{} dead {}", told.id, told.team, told.hp,
                  told.maxHp, Format::Bool(told.dead));
        fire->GetNode()->SetPosition(InTheRoof(scene, hall));
    }
    return fire;
}

Handle<ParticleSystem> AddDust(Handle<Node> root) {
    const Handle<Node> node = Node::Create("~kvMarchDust", root);
    node->SetLayer(ZARN_W3DCity::Layer);
    // There is no emission rate here, since `Raise` emits the puffs one by one. At 20 a tick and
    // lives of up to 2 seconds, about 140 are alive at once, well below 400.
    return node->Add<ParticleSystem>(
        ParticleEffect{.capacity = 400,
                       .start = {.life = {1.2f, 2}},
                       .motion = {.gravity = -0.02f},
                       .overLife = {.color = {.alpha = {{0, 0}, {0.15f, 1}, {1, 0}}},
                                    .size = Curve::Linear(0.5f, 1.6f)}},
        KvDustMaterial());
}

/// Horses and siege engines.
bool IsHeavy(const BfN& soldier) {
    constexpr int kRider = 4;
    const int kind = WarSoldierId::KindOf(soldier.id);
    return kind == kRider || KvRankOf(kind) == WarRank::Siege;
}

/// Who stands still raises none, nor does one who was only moved to his place.
bool IsOnTheMarch(Vec3 from, Vec3 to) {
    constexpr float kSlowest = 0.8f;  // metres a second
    constexpr float kFastest = 30.0f;
    // The distance is divided by the fixed tick length, so a caller with another rhythm would get
    // wrong speeds. A step of 0.3 metres is 1 metre a second and counts; one of 12 metres is 40
    // and does not.
    const float speed = Length(Level(to - from)) / MarchDust::kTickSeconds;
    return speed >= kSlowest && speed <= kFastest;
}

}  // namespace

// ---- Smoke over fights

int BattleSmoke::Smoking() const {
    // A plume that was stopped no longer counts, even while its last puffs fade.
    return static_cast<int>(std::ranges::count_if(
        kvPlumes, [](const Plume& plume) { return plume.smoke && plume.smoke->IsEmitting(); }));
}

void BattleSmoke::KvPlumeTick(const MpScene& scene, const std::vector<MpPoint>& fights) {
    std::vector<MpPoint> wanted = Wanted(fights);
    // Plumes go with the room's scene, when that is built anew.
    std::erase_if(kvPlumes, [](const Plume& plume) { return !plume.smoke; });
    // Runs after the dead handles are erased, because `Follow` uses the smoke without a check. It
    // also comes before new plumes are handed out, so that a fight keeps the smoke it has.
    for (Plume& plume : kvPlumes) {
        Follow(scene, plume, wanted);
    }
    for (const MpPoint place : wanted) {
        // Plumes that are still fading hold their places in the pool, so there may be none to
        // give. The fight then goes without smoke and is tried again at the next tick if it is
        // still in the list.
        if (Plume* plume = IdlePlume(scene)) {
            plume->at = place;
            Place(scene, *plume);
        }
    }
}

std::vector<MpPoint> BattleSmoke::Wanted(const std::vector<MpPoint>& fights) {
    std::vector<MpPoint> wanted;
    for (const MpPoint fight : fights) {
        // Compares only with fights already kept, so the order of the list matters. With fights at
        // 0, 15 and 30 metres along a line, the second joins the first, and the third is kept
        // because it is 30 metres from the first.
        const bool isNew = std::ranges::none_of(
            wanted, [fight](MpPoint other) { return IsSameFight(fight, other); });
        if (isNew && wanted.size() < kMost) {
            wanted.push_back(fight);
        }
    }
    return wanted;
}

/// Takes its fight out of those that still want smoke.
void BattleSmoke::Follow(const MpScene& scene, Plume& plume, std::vector<MpPoint>& wanted) {
    constexpr float kPace = 0.3f;  // of the way, in each tick
    const auto fight =
        std::ranges::find_if(wanted, [&](MpPoint place) { return IsSameFight(place, plume.at); });
    if (fight == wanted.end()) {
        // Ends the emission but keeps the plume and its place. If a fight comes up again within 20
        // metres, this plume takes it back and `Place` starts it once more.
        plume.smoke->Stop();
        return;
    }
    // Glides instead of jumping: a fight 10 metres away is 7 metres away after one tick and 4.9
    // after two, if it stays put.
    plume.at = plume.at + (*fight - plume.at) * kPace;
    wanted.erase(fight);
    Place(scene, plume);
}

void BattleSmoke::Place(const MpScene& scene, const Plume& plume) {
    constexpr float kAboveGround = 1.5f;
    plume.smoke->GetNode()->SetPosition(scene.WP(InRoom(plume.at) + kUp * kAboveGround));
    plume.smoke->Play();
}

BattleSmoke::Plume* BattleSmoke::IdlePlume(const MpScene& scene) {
    const auto idle =
        std::ranges::find_if(kvPlumes, [](const Plume& plume) { return !plume.smoke->IsLive(); });
    if (idle != kvPlumes.end()) {
        return &*idle;
    }
    if (kvPlumes.size() == kMost) {
        return nullptr;
    }
    const SmokeColumn column{.name = "~kvPlume" + std::to_string(kvPlumes.size()),
                             .rate = 3.5f,
                             .size = 5,
                             .color = {{0.55f, 0.5f, 0.44f, 0.8f}, {0.38f, 0.35f, 0.32f, 0.75f}},
                             .most = 30};
    kvPlumes.push_back({.smoke = KvSmokeColumn(scene.root, scene.U(), column)});
    // The pointer is good only until the vector next grows or is erased from, so the caller uses
    // it at once and does not store it.
    return &kvPlumes.back();
}

// ---- Halls on fire

int HallFires::Smoking() const {
    return static_cast<int>(
        std::ranges::count_if(flames_, [](const auto& entry) { return bool(entry.second.smoke); }));
}

int HallFires::Burning() const {
    return static_cast<int>(
        std::ranges::count_if(flames_, [](const auto& entry) { return bool(entry.second.fire); }));
}

void HallFires::KvHallFireTick(const MpScene& scene, const Hall& hall) {
    constexpr float kSmokes = 0.5f;  // below these shares of its health
    constexpr float kBurns = 0.25f;
    constexpr float kRate = 4.0f;
    constexpr float kRateWhenBurning = 7.0f;
    // Makes an empty entry for a hall seen for the first time, so healthy halls are in the map
    // too. The counts above therefore test the handles and not the size of the map.
    Flames& flames = flames_[hall.told.id];
    if (!flames.smoke && hall.health < kSmokes) {
        flames.smoke = AddSmoke(scene, hall);
    }
    const bool burns = hall.health < kBurns;
    if (flames.smoke) {
        // Set at each tick, so the smoke thins again after a recovery. A hall that goes from 0.2
        // to 0.3 drops from 7 puffs a second to 4, and at 0.6 it still smokes at 4.
        flames.smoke->effect.emission.perSecond = burns ? kRateWhenBurning : kRate;
    }
    if (burns && !flames.fire) {
        flames.fire = AddFire(scene, hall);
    } else if (!burns && flames.fire) {
        // The flames loop, so their node has to go, not just the handle. The empty handle lets a
        // new fire start if the hall sinks below a quarter again.
        Destroy(flames.fire->GetNode());
        flames.fire = {};
    }
    if (hall.health <= 0 && flames.fire) {  // the roof has come down, and its fire with it
        flames.fire->GetNode()->SetPosition(hall.at + kUp * scene.U());
    }
}

// ---- Dust of the march

void MarchDust::KvDustTick(const MpScene& scene, const std::map<int, BfN>& soldiers, Vec3 view) {
    constexpr int kMostATick = 20;
    constexpr int kMostOnPhones = 10;
    constexpr float kSight = 70.0f;  // metres
    if (!kvDust) {
        kvDust = AddDust(scene.root);
    }
    int left = Platform().IsMobile() ? kMostOnPhones : kMostATick;
    std::map<int, Vec3> places;
    for (const auto& [id, soldier] : soldiers) {
        // Done before the limit is looked at, so that soldiers who get no puff now can still be
        // measured at the next tick.
        places[id] = soldier.vis;
        const auto before = kvDustPrev.find(id);
        // The map runs by rising id, so when more soldiers march than there are puffs, those with
        // the lowest ids get them.
        if (left > 0 && before != kvDustPrev.end() && IsOnTheMarch(before->second, soldier.vis) &&
            Length(Level(soldier.vis - view)) <= kSight) {
            Raise(scene, soldier);
            --left;
        }
    }
    kvDustPrev = std::move(places);
}

void MarchDust::Raise(const MpScene& scene, const BfN& soldier) {
    constexpr Color kDust{0.62f, 0.55f, 0.43f};
    Random& random = Random::Shared();
    const auto aside = [&](float most) { return random.Range(-most, most); };
    const bool heavy = IsHeavy(soldier);
    const float size = heavy ? random.Range(2.2f, 3.2f) : random.Range(1.1f, 1.7f);
    const Vec3 at = soldier.vis + Vec3(aside(0.4f), 0.3f, aside(0.4f));
    // Place, speed and size are worked out in metres and turned into world units only here.
    kvDust->Emit({.position = scene.WP(at),
                  .velocity = Vec3(aside(0.3f), 0.25f, aside(0.3f)) * scene.U(),
                  .size = size * scene.U(),
                  .color = kDust.WithAlpha(heavy ? 0.42f : 0.3f),
                  .rotation = random.Range(0.0f, 360.0f)});
}

}  // namespace Orvessa::Keepwright
