/*
 * Runs the fires of a battle: what is alight, how fiercely, and what that does to neighbours and
 * troops. Strikes arrive as 2D points, are turned into 3D ground points and handed to the city,
 * which looks for the buildings there. `Tick` then takes a lit building through its stages by its
 * health, burns troops near it, may spread the fire, and lets long rain put it out. The state sits
 * in one `TownFire`, keyed by the building's model, until `Reset` drops it all; the public
 * counters outlive that.
 */
#include "world3d/fire/building_burn.hpp"

#include "base/battle_pieces.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/parse.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "services/audio/sfx.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/flames.hpp"
#include "world3d/fire/w3d_fx.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How hard the wind blows, of 1.
constexpr NumberOption WindStrength{"-zarnwind", 1, 0.5f};

/// Seconds after which a scenario's fire is put out.
constexpr TextOption DousesAfter{"-zarndousetest"};

// Limits the lines in the log, not the events: the counters go on rising past it.
constexpr int kMostLogs = 5;
constexpr int kMostBurnLogs = 3;
constexpr float kRainStopsIgnition = 0.6f;
constexpr float kBurnsInRainSeconds = 12;
// Rolled at each step of a raging building. At five steps a second that takes about 0.6 seconds on
// average, once the pause is over.
constexpr float kSpreadChance = 0.35f;
constexpr float kSpreadPause = 3;

/// What lasts until the city is cleared.
struct TownFire {
    std::map<Handle<Node>, BurnState> states;
    std::optional<Vec3> wind;
    float spreadT = 0;  ///< no fire spreads before then, anywhere
    ScorchMarks scorches;
    std::map<std::int64_t, float> burnT;  ///< when each troop was last burnt
};

TownFire town;
// Kept outside `TownFire`, so `Reset` does not refill it.
LogQuota douseLogs(kMostLogs);

// Never adds an entry, unlike `Of`. The pointer survives the adding of other buildings, but not
// `Reset`.
BurnState* Find(Handle<Node> building) {
    const auto found = town.states.find(building);
    return building && found != town.states.end() ? &found->second : nullptr;
}

// Bounds belong to the milder stage: 0.3 gives stage 1, and 0.6 gives stage 0. In test mode a
// forced value replaces the real health.
int StageAt(const BurningBuilding& building) {
    const auto& forced = ZARN_BuildingBurn::TestHp;
    const float health = ZARN_Device::TestMode() && forced.contains(building.model)
                             ? forced.at(building.model)
                             : building.health;
    if (health <= 0) {
        return BurnState::kAsh;
    }
    if (health < 0.3f) {
        return BurnState::kBlazing;
    }
    return health < 0.6f ? 1 : 0;
}

void MaybeSpread(const BurningBuilding& building) {
    const bool held = ZARN_Device::TestMode() && ZARN_BuildingBurn::NoSpread;
    // The roll comes last, so chance is only drawn when the fire could spread.
    if (held || worldWeather.Raining || Time::Now() < town.spreadT ||
        !Random::Shared().Chance(kSpreadChance)) {
        return;
    }
    // Set before the attempt, so the pause holds for the whole town even when no neighbour catches
    // fire.
    town.spreadT = Time::Now() + kSpreadPause;
    const Vec3 wind = ZARN_BuildingBurn::Wind();
    // With cells of 1 metre and a shorter side of 2 cells this is 1.8 + 3.2 = 5 metres.
    const float reach = 1.8f * building.metresPerCell + 1.6f * building.Span();
    if (ZARN_W3DCity::IgniteNeighbor(building.center, reach, wind) &&
        ++ZARN_BuildingBurn::Spreads <= kMostLogs) {
        Log::Info("[BURN] lua LAN tu {} (gio {})", building.type, Format::Vector(wind));
    }
}

void EnterStage(BurnState& state, int stage, const BurningBuilding& building) {
    state.stage = stage;
    // Comes before `ShowStage`, so that the old stage's flames die down and not the new ones.
    LetFlamesDie(state, /*seconds=*/2);
    ShowStage(state, building);
    if (stage == BurnState::kAsh) {
        state.ash = true;
        // `Tick` measures the glow of the ash from here.
        state.ashT = Time::Now();
        if (++ZARN_BuildingBurn::Ashes <= kMostLogs) {
            Log::Info("[BURN] {} chay thanh than tro", building.type);
        }
    }
}

}  // namespace

// With `NONE`, `Tick` leaves the building alone even if its state is lit.
ZARN_BuildingBurn::Fuel ZARN_BuildingBurn::FuelOf(std::string_view type) {
    if (type == "GOLD_MINE" || type == "GATE" || type == "WALL_GATE") {
        return Fuel::NONE;
    }
    return type == "WATCHTOWER" ? Fuel::PARTIAL : Fuel::WOOD;
}

BurnState& ZARN_BuildingBurn::Of(Handle<Node> building) {
    return town.states[building];
}

const std::map<Handle<Node>, BurnState>& ZARN_BuildingBurn::States() {
    return town.states;
}

Vec3 ZARN_BuildingBurn::Wind() {
    if (!town.wind) {
        const float factor = WindStrength();
        const float angle = Random::Shared().Range(0.0f, 2 * kPi);
        const float strength = factor * Random::Shared().Range(0.35f, 0.7f);
        // Level with the ground. With a factor of 1 its length lies between 0.35 and 0.7, and a
        // factor of 0 gives still air.
        town.wind = strength * Vec3(std::cos(angle), 0, std::sin(angle));
        Log::Info("[BURN] gio {}", Format::Vector(*town.wind));
    }
    return *town.wind;
}

void ZARN_BuildingBurn::IgniteAt2D(Vec3 point, float radiusCells) {
    if (!On()) {
        return;
    }
    const std::optional<Vec3> ground = ZARN_World3D::To3D(point);
    if (!ground) {
        // Logged only as long as nothing has caught fire since the start.
        if (Ignitions == 0) {
            Log::Info("[BURN] To3D that bai");
        }
        return;
    }
    if (worldWeather.Raining && Random::Shared().Chance(kRainStopsIgnition)) {
        return;
    }
    // The radius turns from cells into metres. The counter stands behind the `&&`, so strikes that
    // light nothing are not counted.
    if (ZARN_W3DCity::IgniteNear(*ground, ZARN_World3D::Mpc() * radiusCells) &&
        ++Ignitions <= kMostLogs) {
        Log::Info("[BURN] ben lua tai {}", Format::Vector(*ground, "0.0"));
    }
}

void ZARN_BuildingBurn::DouseAt2D(Vec3 point, float radiusCells) {
    const std::optional<Vec3> ground = ZARN_World3D::To3D(point);
    if (!On() || !ground) {
        return;
    }
    const int doused = ZARN_W3DCity::DouseNear(*ground, ZARN_World3D::Mpc() * radiusCells);
    // The number is tested first, so a miss does not use up the quota.
    if (doused >= 1 && douseLogs.Take()) {
        Log::Info("[BURN] dap lua {} nha tai {}", doused, Format::Vector(*ground, "0.0"));
    }
}

void ZARN_BuildingBurn::ScorchAt2D(Vec3 point, float radiusCells) {
    const std::optional<Vec3> ground = ZARN_World3D::To3D(point);
    if (On() && ZARN_W3DCity::Root() && ground) {
        town.scorches.Add(ZARN_W3DCity::Root(), *ground, ZARN_W3DCity::MPC() * radiusCells);
    }
}

void ZARN_BuildingBurn::Tick(const BurningBuilding& building) {
    BurnState* state = Find(building.model);
    // Looks the state up without making one, so buildings that never burnt cost no entry.
    if (!state || !state->lit || !On() || FuelOf(building.type) == Fuel::NONE) {
        return;
    }
    const float now = Time::Now();
    const int stage = StageAt(building);
    const bool glows = stage == BurnState::kAsh && now - state->ashT < BurnState::kGlowSeconds;
    const bool rages = stage == BurnState::kBlazing || glows;
    // Stage 0 harms nobody. With a span of 3 metres a raging fire reaches 2.55 and a smaller one
    // 2.1.
    if (rages || stage == 1) {
        BurnTroops(building.center, (rages ? 0.85f : 0.7f) * building.Span());
    }
    // Zero means that no step has seen this fire yet; the clock for the rain starts here.
    if (state->litT <= 0) {
        state->litT = now;
    }
    // Counted from the start of the fire and not of the rain: one that has burnt for longer than
    // 12 seconds goes out at the first wet step. Ash is left as it is.
    if (worldWeather.Raining && stage != BurnState::kAsh &&
        now - state->litT > kBurnsInRainSeconds) {
        Douse(building.model, building.center, building.Span());
        // The state has just been cleared; going on would spread a dead fire and light its flames
        // again.
        return;
    }
    if (rages) {
        // This may add a neighbour to the map, which leaves `state` valid, since map entries do
        // not move.
        MaybeSpread(building);
    }
    // Only on a change, so the flames of a stage are set up once and not at every step.
    if (stage != state->stage) {
        EnterStage(*state, stage, building);
    }
}

bool ZARN_BuildingBurn::Douse(Handle<Node> building, Vec3 center, float span) {
    BurnState* state = Find(building);
    if (!state || !state->lit || state->ash) {
        return false;
    }
    // Must precede the new state, which no longer knows the old flames. Only `pos` is carried
    // over, so a later fire starts its clock and stage afresh.
    LetFlamesDie(*state, /*seconds=*/1);
    *state = {.pos = state->pos};
    AmbientSound::OneShot("steam_hiss_01", 0.6f);
    ZARN_W3DFx::Steam(center + kUp * 0.4f * span, 0.9f * span);
    return true;
}

bool ZARN_BuildingBurn::Ash(Handle<Node> building) {
    const BurnState* state = Find(building);
    // Blazing is enough, because `stage` follows the health only at the next `Tick` and a building
    // can fall in between.
    return state && state->lit && state->stage >= BurnState::kBlazing;
}

void ZARN_BuildingBurn::BurnTroops(Vec3 center, float radius) {
    if (!Stage::LiveBattle()) {
        return;
    }
    for (const Stage::BattlePiece& troop : Stage::Units()) {
        if (!troop.node || !troop.node->ActiveInHierarchy()) {
            continue;
        }
        // Troops stand in the 2D world, while the fire's centre and radius are in 3D.
        const std::optional<Vec3> at = ZARN_World3D::To3D(troop.node->Position());
        const auto last = town.burnT.find(troop.id);
        // Measured along the ground, so height does not matter. The pause goes by the troop's id,
        // so two overlapping fires burn it once in 1.5 seconds and not twice.
        if (!at || Length(ProjectOnPlane(*at - center, kUp)) > radius ||
            (last != town.burnT.end() && Time::Now() - last->second < kTroopBurnSeconds)) {
            continue;
        }
        town.burnT[troop.id] = Time::Now();
        troopBurnt.Raise(troop.node);
        if (++Burns <= kMostBurnLogs) {
            const Handle<BattleUnit> unit = troop.node->Get<BattleUnit>();
            Log::Info("[BURN] linh bi bong: {}", unit ? Data::ToString(unit->data.id) : "?");
        }
    }
}

void ZARN_BuildingBurn::Reset() {
    FireAudio::Reset();
    // Forgets states, wind, scorches and the troops' burn times together. References from `Of` are
    // invalid after this.
    town = {};
    TestHp.clear();
    HasFocus = false;
    FocusT = 0;
}

int ZARN_BuildingBurn::LitCount() {
    return static_cast<int>(
        std::ranges::count_if(town.states, [](const auto& entry) { return entry.second.lit; }));
}

int ZARN_BuildingBurn::VisibleFires(Handle<Node> building) {
    const BurnState* state = Find(building);
    return state ? state->VisibleFires() : 0;
}

std::string ZARN_BuildingBurn::DebugState() {
    const auto ashes =
        std::ranges::count_if(town.states, [](const auto& entry) { return entry.second.ash; });
    return fmt::format("states {} lit {} ash {} | scorch {} (song {})", town.states.size(),
                       LitCount(), ashes, town.scorches.Listed(), town.scorches.Alive());
}

void ZARN_BuildingBurn::TestTick() {
    constexpr float kDouseRadius = 0.3f;
    if (!HasFocus || FocusT <= 0) {
        return;
    }
    // Without the option, or with text that is no number, this is empty and the fire burns on.
    const std::optional<float> seconds = Parse::Float(DousesAfter());
    if (seconds && Time::Now() - FocusT >= *seconds) {
        // Marks the test as done, so later frames return early. With a setting of 5, a focus lit
        // at 12 seconds is put out in the first frame from 17 on.
        FocusT = -1;
        Log::Info("[BURN] TEST dap lua: {} nha", ZARN_W3DCity::DouseNear(Focus3, kDouseRadius));
    }
}

}  // namespace Orvessa::Keepwright
