/*
 * Shows the shots and blows of a war's soldiers and towers. Battle events come in through Happen
 * and go to KvAttackFx, which plans a flight, or shows a blow at once when the unit is not a
 * ranged one. Draw then moves each shot in flight and hands it to Land when its time is up.
 * Landing picks the effect by what was shot and what lies there; a stone may also damage a bridge.
 * Two limits, one for stones and one for the rest, bound how many fly together.
 */
#include "realtime/war/fights/kv_shots.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/random.hpp"
#include "effects/shots/arrow_3d.hpp"
#include "engine/math/directions.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/effects/blows.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/effects/kv_impact_fx.hpp"
#include "realtime/war/fights/bridge_hits.hpp"
#include "realtime/war/fights/war_fights.hpp"
#include "realtime/war/war.hpp"
#include "services/audio/sfx.hpp"
#include "services/resources/res.hpp"
#include "sim/war_units.hpp"
#include "stage/room.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

// How a kind of shot flies. The defaults are those of an arrow, and the other kinds change only
// what differs.
struct Flight {
    float speed = 32.0f;     ///< metres a second
    float shortest = 0.18f;  ///< seconds
    float arc = 0.08f;       ///< of the distance
    float from = 1.4f;       ///< metres above the ground
    float to = 1.0f;
};
constexpr Flight kArrow;
constexpr Flight kOrb{.speed = 18.0f, .shortest = 0.3f};
constexpr Flight kStone{.speed = 14.0f, .shortest = 0.9f, .arc = 0.22f, .from = 2.2f, .to = 0.3f};

// Empty for units that shoot arrows; PlanKvShot and all that follows take a shot without a comet
// for an arrow.
std::optional<CometKind> CometOf(int unit) {
    switch (unit) {
        case WarKind::kCatapult:
            return CometKind::Stone;
        case WarShooter::kSorcerer:
            return CometKind::Magic;
        case WarKind::kHealer:
            return CometKind::Healing;
        default:
            return std::nullopt;
    }
}

/// Horsemen, rams and generals.
bool StrikesHard(int unit) {
    constexpr int kHeavy[] = {4, 12, 13};
    return std::ranges::count(kHeavy, unit) > 0;
}

}  // namespace

Vec3 KvShot::At(float share) const {
    // The sine is 0 at both ends and 1 halfway, so the shot rises by its full arc in the middle
    // and still meets both points.
    return Lerp(a, b, std::max(share, 0.0f)) + kUp * (std::sin(kPi * share) * arc);
}

// Empty when the unit is outside the table or does not shoot; KvAttackFx then shows a blow at
// close quarters.
std::optional<KvShot> PlanKvShot(int unit, Vec3 from, Vec3 at) {
    if (unit < 0 || unit >= Count(KV_UNITS) || !KV_UNITS[unit].ranged) {
        return std::nullopt;
    }
    const std::optional<CometKind> comet = CometOf(unit);
    const Flight& flight = !comet ? kArrow : comet == CometKind::Stone ? kStone : kOrb;
    KvShot shot{.a = from + kUp * flight.from,
                .b = at + kUp * flight.to,
                .comet = comet,
                .isLong = unit == WarShooter::kBallista};
    const float way = glm::distance(shot.a, shot.b);
    // A stone over 28 m flies 2 s and rises 6.16 m. An arrow over 4 m would take 0.125 s, which is
    // too short to see, so it gets 0.18 s.
    shot.dur = std::max(flight.shortest, way / flight.speed);
    shot.arc = flight.arc * way;
    return shot;
}

// Lets towers borrow the shots of soldiers: those that hurl shells throw a stone, the magic ones
// an orb, and any tower not named here shoots arrows.
int KvUnitOfTower(Data::BuildingID tower) {
    using enum Data::BuildingID;
    switch (tower) {
        case cannon:
        case mortor:
        case bombtower:
            return WarKind::kCatapult;
        case wizardtower:
        case hiddentesla:
        case infernotower:
            return WarShooter::kSorcerer;
        case xbow:
            return WarShooter::kBallista;
        default:
            return WarShooter::kArcher;
    }
}

// ---- Shooting

void MpKvShots::Start() {
    lab.Find<MpBattlefield>()->bfEvent.Connect([this](const BfEvent& event) { Happen(event); });
}

void MpKvShots::Happen(const BfEvent& event) {
    if (!Stage::room.isWar || !lab.scene.root) {
        return;
    }
    const Vec3 at = InRoom(event.Place());
    const BfN* soldier = lab.Find<MpBattlefield>()->match.NpcOf(event.a);
    // The soldier who struck may no longer be in the match, and then nothing is shown, as there is
    // no place to start from.
    if (event.type == BfCodes::BE_NATK && soldier != nullptr) {
        KvAttackFx(event.value, soldier->vis, at);
    } else if (event.type == BfCodes::BE_KVSHOT) {
        // For a tower's shot the event's a and b are the tower's place and not a soldier's id, so
        // the look-up above means nothing here.
        KvTowerShot(static_cast<Data::BuildingID>(event.value),
                    {FromBfUnits(event.a), 0.0f, FromBfUnits(event.b)}, at);
    }
}

void MpKvShots::KvTowerShot(Data::BuildingID tower, Vec3 from, Vec3 at) {
    constexpr float kPlatform = 3.2f;
    // This comes on top of the height that the flight adds itself: a cannon's stone starts 3.2 +
    // 2.2 = 5.4 m up.
    KvAttackFx(KvUnitOfTower(tower), from + kUp * kPlatform, at);
}

void MpKvShots::KvAttackFx(int unit, Vec3 from, Vec3 at) {
    constexpr float kShotSight = 110.0f;  // metres from the middle of the view
    constexpr float kBlowSight = 70.0f;
    // Without a view the target stands in for it, so a blow is then at distance 0 and is shown.
    const Vec3 view = lab.Find<MpBattlefield>()->ViewPoint().value_or(at);
    const std::optional<KvShot> shot = PlanKvShot(unit, from, at);
    if (!shot) {
        if (glm::distance(at, view) <= kBlowSight) {
            ZARN_KvImpactFx::MeleeHit(SpotAt(at), StrikesHard(unit));
            lab.Find<MpWarFights>()->KvMeleeDust(at);
        }
    } else if (glm::distance(Level(from), view) > kShotSight) {
        // Shots are judged by where they start and blows by where they land; this test also comes
        // before the limits, so far shots are not counted as skipped.
        return;
    } else if (IsFull(*shot)) {
        // Dropped and not put off: the shot is never shown, only counted.
        ++kvFxSkipped;
    } else if (const Handle<Node> go = NewShot(*shot)) {
        kvShots.push_back({.shot = *shot, .go = go});
        if (shot->comet) {
            LogArt();
        }
    }
}

/// Whether there are stones and fire, for the first few that fly.
void MpKvShots::LogArt() {
    constexpr int kMostLogs = 3;
    if (artLogs_++ < kMostLogs) {
        const bool hasStone = ZARN_Res::Load<Model>("ZARN_W3DKIT/P_ROCKS") != nullptr;
        const bool hasFire = ZARN_Res::Load<Texture>("ZARN_FIRESIM/FIRE_BLAST_6x6") != nullptr;
        Log::Info("[KV] da bay: mo hinh {} lua {}", Format::Bool(hasStone), Format::Bool(hasFire));
    }
}

// Counts anew on each call, so there is no tally to keep right when shots are added or erased.
// Orbs count among the others.
MpKvShots::InFlight MpKvShots::CountShots() const {
    const auto stones = static_cast<int>(std::ranges::count_if(
        kvShots, [](const Flying& flying) { return flying.shot.comet == CometKind::Stone; }));
    return {.stones = stones, .others = Count(kvShots) - stones};
}

bool MpKvShots::IsFull(const KvShot& shot) const {
    const InFlight count = CountShots();
    return shot.comet == CometKind::Stone ? count.stones >= KV_MAX_STONE
                                          : count.others >= KV_MAX_ARROW;
}

// Makes the node that flies, under the scene's root. The result is empty when the arrow's model
// cannot be had, and KvAttackFx then keeps no shot.
Handle<Node> MpKvShots::NewShot(const KvShot& shot) const {
    constexpr float kArrowLength = 0.72f;
    constexpr Vec3 kSlender{0.75f, 0.75f, 1.0f};
    constexpr Vec3 kBallistic{1.0f, 1.0f, 1.25f};
    const Handle<Node> go = Node::Create(!shot.comet                      ? "kvArrow"
                                         : shot.comet == CometKind::Stone ? "kvComet"
                                                                          : "kvOrb",
                                         lab.scene.root);
    go->SetLayer(ZARN_W3DCity::Layer);
    go->SetLocalPosition(lab.scene.G(shot.a));
    if (shot.comet) {
        ZARN_KvFireFx::Comet(go, lab.scene.U(), *shot.comet);
        if (shot.comet == CometKind::Stone) {
            ZARN_KvFireFx::Fireball(go, lab.scene.U());
        }
        return go;
    }
    const Handle<Node> arrow = ZARN_Arrow3D::Model(go, kArrowLength);
    if (!arrow) {
        // Otherwise an empty node would stay in the scene, as nobody else holds it.
        Destroy(go);
        return {};
    }
    go->SetLocalScale(shot.isLong ? kBallistic : kSlender);
    // Set on the whole tree, because the arrow's model was added below the node after its own
    // layer was set.
    go->SetLayerOfTree(ZARN_W3DCity::Layer);
    return go;
}

// ---- Flying

void MpKvShots::Draw(float dt) {
    if (!lab.scene.root) {
        return;
    }
    for (Flying& flying : kvShots) {
        // The time is a share of the flight: at 2 s, a frame of 0.1 s adds 0.05. The duration is
        // at least the kind's shortest, so it is never 0.
        flying.shot.t += dt / flying.shot.dur;
        Move(flying, dt);
        if (flying.shot.t >= 1.0f) {
            // The loop holds a reference into kvShots, so nothing that landing sets off may add a
            // shot to it.
            Land(flying);
        }
    }
    // The same test as in the loop, so a shot that has landed is gone before the next frame and
    // lands once.
    std::erase_if(kvShots, [](const Flying& flying) { return flying.shot.t >= 1.0f; });
}

void MpKvShots::Move(const Flying& flying, float dt) const {
    constexpr float kAhead = 0.03f;
    constexpr float kTumble = 300.0f;  // degrees a second
    if (!flying.go) {
        return;
    }
    // The last step can go past the end, and is held there so that the shot does not fly beyond
    // its target.
    const float share = std::min(flying.shot.t, 1.0f);
    const Vec3 at = lab.scene.G(flying.shot.At(share));
    const Vec3 way = lab.scene.G(flying.shot.At(std::min(share + kAhead, 1.0f))) - at;
    flying.go->SetLocalPosition(at);
    // At the very end the point ahead is the same as this one and gives no direction, so the last
    // rotation stays.
    if (way != Vec3(0.0f)) {
        flying.go->SetLocalRotation(LookRotation(way));
    }
    if (flying.shot.comet == CometKind::Stone) {
        flying.go->SetLocalRotation(flying.go->LocalRotation() * Euler(kTumble * dt, 0, 0));
    }
}

// ---- Landing

WarSpot MpKvShots::SpotAt(Vec3 place) const {
    return {.parent = lab.scene.root,
            .at = lab.scene.WP(place),
            .unit = lab.scene.U(),
            .land = lab.Find<MpWar>()->land.kvG.get()};
}

void MpKvShots::Land(const Flying& flying) {
    constexpr float kSticks = 0.55f;
    const Vec3 place = flying.shot.b;
    const ZARN_KvGround* ground = lab.Find<MpWar>()->land.kvG.get();
    // Without ground data nothing sticks. Ground exactly at the sea's level counts as land.
    const bool isOnLand =
        ground != nullptr && ground->HeightAt(place.x, place.z) >= ground->SeaLevel;
    ShowImpact(flying.shot);
    // Only arrows stick, a little more than half of them; the node lives on in StickInGround, and
    // in the other case it is destroyed here.
    if (!flying.shot.comet && flying.go && isOnLand && Random::Shared().Chance(kSticks)) {
        StickInGround(flying);
    } else {
        Destroy(flying.go);
    }
}

void MpKvShots::ShowImpact(const KvShot& shot) {
    constexpr float kCrackWidth = 4.5f;
    constexpr float kCrackSeconds = 40;
    constexpr float kStoneVolume = 0.7f;
    const WarSpot spot = SpotAt(shot.b);
    const bool isStone = shot.comet == CometKind::Stone;
    if (isStone) {
        // Comes before the bridge test, which may return, so a stone on a deck is heard too.
        ZARN_Sfx::At3D("sg_boulder_impact", spot.at, ZarnPrio::ImportantImpact, kStoneVolume);
    }
    // The test does the damage itself, so the check for a stone must stay in front of it, or
    // arrows and orbs would count as hits. A struck bridge shows its own effects, and those below
    // are left out.
    if (isStone && KvBridgeHit(lab, lab.Find<MpWar>()->kvBridges, OnFloor(shot.b))) {
        return;
    }
    if (IsWater(shot.b)) {
        ZARN_KvFireFx::Splash(
            {.parent = spot.parent, .at = spot.parent->ToWorld(OnWater(shot.b)), .unit = spot.unit},
            isStone ? 1.0f : 0.3f, /*steam=*/isStone);
    } else if (!shot.comet) {
        ZARN_KvImpactFx::ArrowHit(SpotAt(Level(shot.b)));
    } else if (isStone) {
        MpFx::Dust(lab, shot.b, 2.4f);
        ZARN_KvFireFx::Blast(spot, 1);
        ZARN_KvImpactFx::Crack(spot, kCrackWidth, kCrackSeconds);
    } else {
        ZARN_KvFireFx::MagicHit(spot, /*heal=*/shot.comet == CometKind::Healing);
    }
}

// Ground up to 5 cm under the sea's level is still treated as land. At 3 cm under, an arrow shows
// its hit on the ground but does not stick, since Land asks for ground at the level or above.
bool MpKvShots::IsWater(Vec3 place) const {
    constexpr float kPuddle = 0.05f;  // metres
    const ZARN_KvGround* ground = lab.Find<MpWar>()->land.kvG.get();
    return ground != nullptr && ground->HeightAt(place.x, place.z) < ground->SeaLevel - kPuddle;
}

// Reads the ground without a test, so it may be called only after IsWater has said yes.
Vec3 MpKvShots::OnWater(Vec3 place) const {
    return {place.x, lab.Find<MpWar>()->land.kvG->SeaLevel, place.z};
}

void MpKvShots::StickInGround(const Flying& flying) {
    constexpr std::size_t kMostStuck = 60;
    constexpr float kSeconds = 8;
    constexpr float kSteep = 1.2f;
    const Vec3 level = Normalized(Level(flying.shot.b - flying.shot.a));
    // An arrow shot straight down has no level direction and takes kForward. With 1.2 down for
    // each 1 ahead, the arrow points about 50 degrees into the ground, whatever its flight was.
    const Vec3 into = (level == Vec3(0.0f) ? kForward : level) - kUp * kSteep;
    const Vec3 tip = Level(flying.shot.b) + level * 0.2f;
    // The node is set back 0.25 m along the arrow, so that the tip and not the middle is at the
    // spot.
    flying.go->SetLocalPosition(lab.scene.G(tip - Normalized(into) * 0.25f));
    flying.go->SetLocalRotation(LookRotation(into));
    flying.go->DestroyAfter(kSeconds);
    kvStuck.push_back(flying.go);
    // The oldest goes first when more than 60 have been stuck. An arrow whose 8 seconds are over
    // keeps its entry until newer ones push it out.
    if (kvStuck.size() > kMostStuck) {
        Destroy(kvStuck.front());
        kvStuck.pop_front();
    }
}

}  // namespace Orvessa::Keepwright
