/*
 * Lets scenarios read the state of a war and set up scenes in it. Each probe starts from the
 * room's shared ZARN_MpLab and looks up the part it needs; most go through Land first, which is
 * null without a room or a war's ground, and then give an empty answer. Several pick the soldier,
 * hall or place nearest to a point by one pass over all of them. The staging ones call the same
 * shot, blast and bridge code as the game and often move the camera to the spot.
 */
#include "realtime/war/fights/fight_probes.hpp"

#include <fmt/format.h>

#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/fights/bridge_hits.hpp"
#include "realtime/war/fights/kv_shots.hpp"
#include "realtime/war/fights/war_fights.hpp"
#include "realtime/war/land/war_scene.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/probes.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_camera.hpp"
#include "sim/war_units.hpp"

namespace Orvessa::Keepwright::KvProbes {
namespace {

using Soldiers = std::map<int, BfN>;

/// Null outside a war.
const ZARN_KvGround* Land() {
    return ZARN_MpLab::I ? ZARN_MpLab::I->Find<MpWar>()->land.kvG.get() : nullptr;
}

// Reads the room without a test, so callers must know that there is one, mostly by way of Land.
const Soldiers& AllSoldiers() {
    return ZARN_MpLab::I->Find<MpBattlefield>()->match.bfN;
}

Vec3 View() {
    return ZARN_MpLab::I->Find<MpBattlefield>()->ViewPoint().value_or(Vec3(0.0f));
}

void LookAt(Vec3 place) {
    ZARN_MpLab::I->Find<MpWarCamera>()->LookAt(OnFloor(place));
}

// One pass over all soldiers that keeps the best so far. Null when none passes the test; of two at
// the same distance the first in the order of ids stays. The pointer goes into the match's own
// map.
template <class Test>
const BfN* NearestToView(const Test& counts) {
    const BfN* nearest = nullptr;
    for (const auto& [id, soldier] : AllSoldiers()) {
        if (counts(soldier) && (nearest == nullptr || glm::distance(soldier.vis, View()) <
                                                          glm::distance(nearest->vis, View()))) {
            nearest = &soldier;
        }
    }
    return nearest;
}

/// Visits the land in steps of so many metres, a step away from its edges.
template <class Visit>
void ForEachPlace(const ZARN_KvGround& land, float step, const Visit& visit) {
    // Starting at one step and stopping short of the size leaves out the border: with a step of 8
    // on land 32 wide, x is 8, 16 and 24.
    for (float x = step; x < land.SizeX; x += step) {
        for (float z = step; z < land.SizeZ; z += step) {
            visit(MpPoint{x, z});
        }
    }
}

/// In how many directions there is open water.
int WatersRound(const ZARN_KvGround& land, MpPoint at) {
    constexpr int kDirections = 16;
    constexpr float kAway = 16.0f;  // metres
    constexpr float kDeep = 0.6f;
    int waters = 0;
    for (int i = 0; i < kDirections; ++i) {
        // The directions are 22.5 degrees apart. The fifth one, i = 4, is at 90 degrees and looks
        // 16 m along x.
        const float angle = 2 * kPi * static_cast<float>(i) / kDirections;
        const MpPoint beside = at + MpPoint{std::sin(angle), std::cos(angle)} * kAway;
        // Ground must lie more than 0.6 m under the sea's level to count, so shallows beside the
        // shore do not.
        waters += land.HeightAt(beside.x, beside.z) < land.SeaLevel - kDeep ? 1 : 0;
    }
    return waters;
}

}  // namespace

// Scenarios read this line as text, so its keys and their order matter. Without a room it is a
// dash.
std::string KvStats() {
    if (!ZARN_MpLab::I) {
        return "-";
    }
    const auto fights = std::ranges::count_if(
        AllSoldiers(), [](const auto& entry) { return entry.second.act == 1; });
    const auto [stones, others] = ZARN_MpLab::I->Find<MpKvShots>()->CountShots();
    return fmt::format("kv={} npc={} danh={} tuong={} cay={} ten_bay={}",
                       ZARN_MpLab::I->Find<MpWar>()->kv ? "True" : "False", AllSoldiers().size(),
                       fights, ZARN_MpLab::I->Find<MpWarVillages>()->kvWalls,
                       ZARN_MpLab::I->Find<MpWarScene>()->kvTrees, stones + others);
}

std::optional<Vec3> KvFightSpot() {
    if (Land() == nullptr || AllSoldiers().empty()) {
        return std::nullopt;
    }
    Vec3 sum(0.0f);
    int fighters = 0;
    for (const auto& [id, soldier] : AllSoldiers()) {
        if (soldier.act == 1) {
            sum += soldier.vis;
            ++fighters;
        }
    }
    // The soldiers were found not to be empty and this test passes all of them, so there is one to
    // read from.
    return fighters > 0 ? sum / static_cast<float>(fighters)
                        : NearestToView([](const BfN&) { return true; })->vis;
}

std::string KvTestViewVeh() {
    if (Land() == nullptr) {
        return "-";
    }
    // Soldiers' ids carry their kind, and the kind gives the rank; only siege engines are looked
    // at.
    const BfN* engine = NearestToView([](const BfN& soldier) {
        return KvRankOf(WarSoldierId::KindOf(soldier.id)) == WarRank::Siege;
    });
    if (engine == nullptr) {
        return "khong co xe ban";
    }
    // Measured before the view moves, as the text tells how far the engine was from the old view.
    const float away = glm::distance(engine->vis, View());
    LookAt(engine->vis);
    return fmt::format("xe loai {} o ({:.0f}, {:.0f}) phe {} cach camera cu {:.0f} m",
                       KV_UNITS[WarSoldierId::KindOf(engine->id)].model, engine->vis.x,
                       engine->vis.z, engine->team, away);
}

// Fires four kinds of shot from one soldier at once, each with its own end so that they can be
// told apart. The result is where the catapult's stone comes down; the others land a few metres
// from it.
std::optional<Vec3> KvTestSiegeShot() {
    const BfN* from = Land() != nullptr ? NearestToView([](const BfN&) { return true; }) : nullptr;
    if (from == nullptr) {
        return std::nullopt;
    }
    const Vec3 start = from->vis;
    const Vec3 end = start + Vec3(12, 0, -4);
    // Halfway to the stone's end in x, so that both the start and the landing are near the middle
    // of the view.
    LookAt(start + Vec3(6, 0, 1));
    auto& shots = *ZARN_MpLab::I->Find<MpKvShots>();
    shots.KvAttackFx(WarKind::kCatapult, start, end);
    shots.KvAttackFx(WarShooter::kBallista, start, end + Vec3(-3, 0, 2));
    shots.KvAttackFx(WarShooter::kSorcerer, start, end + Vec3(-6, 0, -3));
    shots.KvAttackFx(WarShooter::kArcher, start, end + Vec3(-5, 0, 4));
    return end;
}

std::optional<Vec3> KvTestBlast() {
    // Needs only a room with a scene, not a war: the blast is then given no land.
    if (!ZARN_MpLab::I || !ZARN_MpLab::I->scene.root) {
        return std::nullopt;
    }
    const MpScene& scene = ZARN_MpLab::I->scene;
    ZARN_KvFireFx::Blast(
        {.parent = scene.root, .at = scene.WP(View()), .unit = scene.U(), .land = Land()}, 1);
    return View();
}

void KvTestBridgeHits(int stones) {
    if (Land() == nullptr) {
        return;
    }
    std::vector<KvBridge>& bridges = ZARN_MpLab::I->Find<MpWar>()->kvBridges;
    // Finds the first bridge that is not broken; without one nothing happens.
    const auto bridge = std::ranges::find(bridges, false, &KvBridge::IsBroken);
    if (bridge != bridges.end()) {
        LookAt(InRoom(bridge->middle));
        for (int i = 0; i < stones; ++i) {
            // The stones all strike the middle. Six bring down a fresh bridge, and those that
            // follow no longer find it standing, so a larger number does no harm to it.
            KvBridgeHit(*ZARN_MpLab::I, bridges, bridge->middle);
        }
    }
}

int KvBridgeDown() {
    return Land() != nullptr
               ? static_cast<int>(std::ranges::count(ZARN_MpLab::I->Find<MpWar>()->kvBridges, true,
                                                     &KvBridge::IsBroken))
               : 0;
}

// Looks for the shore place with the most open water round it, on a grid of 8 m. A place is shore
// when its ground is within 0.3 m of the sea's level, above or below.
std::optional<Vec3> KvTestSeaView() {
    constexpr float kStep = 8.0f;   // metres
    constexpr float kShore = 0.3f;  // from the water's height
    const ZARN_KvGround* land = Land();
    std::optional<MpPoint> best;
    int most = 0;
    if (land != nullptr) {
        ForEachPlace(*land, kStep, [&](MpPoint at) {
            const bool isShore = std::abs(land->HeightAt(at.x, at.z) - land->SeaLevel) <= kShore;
            // The sixteen heights are read for shore places only, which spares the rest of the
            // map.
            const int waters = isShore ? WatersRound(*land, at) : 0;
            // Of equals the first one stays, and a place with no open water never counts, so the
            // result can be empty on land with a shore.
            if (waters > most) {
                most = waters;
                best = at;
            }
        });
    }
    return best ? std::optional(InRoom(*best)) : std::nullopt;
}

std::optional<Vec3> KvTestWade() {
    constexpr float kStep = 4.0f;
    constexpr float kBeyond = 20.0f;  // they cross the ford, and so are long in the water
    constexpr float kDeepest = 0.5f;
    constexpr float kShallowest = 0.12f;
    const ZARN_KvGround* land = Land();
    if (land == nullptr) {
        return std::nullopt;
    }
    const std::vector<KvBridge>& bridges = ZARN_MpLab::I->Find<MpWar>()->kvBridges;
    // Distances start at the first of the player's own units found by KvFirstMinePos, or at the
    // view when there is none.
    const MpPoint from = OnFloor(KvFirstMinePos().value_or(View()));
    std::optional<MpPoint> nearest;
    ForEachPlace(*land, kStep, [&](MpPoint at) {
        const float depth = land->SeaLevel - land->HeightAt(at.x, at.z);
        const bool isNearer = !nearest || Distance(at, from) < Distance(*nearest, from);
        // Ground from just over 0.12 m to 0.5 m under water will do. A point on a deck that holds
        // is left out, since the army would cross it dry.
        if (depth <= kDeepest && depth > kShallowest && isNearer && !KvOnBridge(bridges, at)) {
            nearest = at;
        }
    });
    if (!nearest) {
        return std::nullopt;
    }
    KvTestSelectAll(true);
    // The goal is 20 m past the shallows on the same line: from x = 0 with shallows at x = 30 the
    // order is for 50, while the result is still 30.
    KvTestCommand(InRoom(*nearest + Direction(*nearest - from) * kBeyond));
    return InRoom(*nearest);
}

std::optional<Vec3> KvTestHallBurn() {
    const BfB* nearest = nullptr;
    if (Land() != nullptr) {
        for (const auto& [id, hall] : ZARN_MpLab::I->Find<MpBattlefield>()->match.bfB) {
            const auto away = [](const BfB& one) {
                return glm::distance(InRoom(one.place), View());
            };
            // Fallen halls and those of the player's own team are passed over before distances are
            // compared.
            if (!hall.dead && hall.team != ZARN_MpLab::I->link.myTeam &&
                (nearest == nullptr || away(hall) < away(*nearest))) {
                nearest = &hall;
            }
        }
    }
    if (nearest == nullptr) {
        return std::nullopt;
    }
    // Only the id is handed over here; MpWarFights holds it, and the hall's real health is not
    // touched.
    ZARN_MpLab::I->Find<MpWarFights>()->KvTestHallId = nearest->id;
    return InRoom(nearest->place);
}

}  // namespace Orvessa::Keepwright::KvProbes
