/*
 * Answers a phase's questions about the running battle by asking the battle screen afresh on each
 * call, so no answer is kept here from one frame to the next. Most questions go through `Sim` and
 * `HeroU`, which turn a missing screen, battle or hero into null, and the others turn that null
 * into a neutral value. `NeedSim` and `NeedHero` abort the run instead.
 */
#include "autopilot/steps/battle_probes.hpp"

#include "battle/screen/ui_battle.hpp"
#include "combat/controls/hero_link.hpp"
#include "combat/controls/picking.hpp"
#include "combat/test_port.hpp"
#include "core/parse.hpp"
#include "effects/playback/run.hpp"
#include "launch/option.hpp"
#include "skills/skill_bench.hpp"

namespace Orvessa::Keepwright::Probe {
namespace {

/// The account that the phases raid.
constexpr TextOption Defender{"-zarntarget"};

}  // namespace

std::shared_ptr<Battle> Sim() {
    return UI_Battle::instanse ? UI_Battle::instanse->Sim() : nullptr;
}

// The pointer leads into `_units` and doesn't keep the battle alive, since the shared pointer is
// released on return. A negative index stands for no hero.
const Battle::Unit* HeroU() {
    const auto battle = Sim();
    const int index = battle ? battle->ZarnHeroIndex() : -1;
    return index >= 0 ? &battle->_units[index] : nullptr;
}

Battle& NeedSim(Autopilot& run) {
    if (!Sim()) {
        run.Abort("SAI: khong con tran");
    }
    return *Sim();
}

const Battle::Unit& NeedHero(Autopilot& run) {
    if (HeroU() == nullptr) {
        run.Abort("SAI: khong con nhan vat");
    }
    return *HeroU();
}

// The order matters: `end` is read only once a battle is known, and `IsAlive` only once a hero is.
bool McOver() {
    return !Sim() || Sim()->end || HeroU() == nullptr || !HeroU()->IsAlive();
}

bool HeroIsManual() {
    return HeroU() != nullptr && HeroU()->zarnManual;
}

std::string HeroStr() {
    const Battle::Unit* hero = HeroU();
    if (hero == nullptr) {
        return "-";
    }
    return fmt::format("pos({},{}) hp {} nl {} manual {} moving {}",
                       Format::Number(hero->position.x, "0.00"),
                       Format::Number(hero->position.y, "0.00"), Format::Number(hero->health, "0"),
                       Format::Number(hero->zarnResource, "0"), Format::Bool(hero->zarnManual),
                       Format::Bool(hero->moving));
}

// (0,0) also stands for a missing hero, so ask `HeroU` first where the two must be told apart.
Vec2 HeroPos() {
    return HeroU() != nullptr ? Combat::ToVec(HeroU()->position) : Vec2(0);
}

Vec2 HeroScreen() {
    return HeroU() != nullptr ? Combat::BattleToScreen(HeroPos()) : Vec2(0);
}

bool McAlive(int building) {
    return Sim() && InRange(building, Sim()->_buildings) &&
           Sim()->_buildings[building].IsStanding();
}

std::string KindOf(int building) {
    const bool isKnown = Sim() && InRange(building, Sim()->_buildings);
    return isKnown ? Data::ToString(Sim()->_buildings[building].building.id) : "-";
}

Vec2 BScreen(int building) {
    return Combat::TestPort::BuildingScreen(building);
}

// An unknown slot gives 0, just like one that was never cast. To notice a new cast, compare with
// an earlier reading: after 3, the next accepted cast gives 4.
int C(int slot) {
    const auto battle = Sim();
    const bool isKnown = battle && InRange(slot, battle->stats.zarnCastsBySlot);
    return isKnown ? battle->stats.zarnCastsBySlot[slot] : 0;
}

int HeroHits() {
    return Sim() ? Sim()->stats.zarnHeroHits : 0;
}

int VfxPlays() {
    return ZARN_VfxRun::lastPlays + ZARN_SkillBench::counts.SigCasts;
}

// Narrows `limit` to the best distance so far. With `minDist` 2 and `maxDist` 10, buildings at 12,
// 6, 1 and 6 cells give the second: 12 is too far, 1 too near, and the last 6 isn't below the
// limit of 6. A default search finds nothing, as both kinds are off.
int NearestBuilding(const Battle& battle, const BuildingSearch& search) {
    const int hero = battle.ZarnHeroIndex();
    int best = -1;
    float limit = search.maxDist;
    // Without a hero the loop never starts, so `_units` is never read at a negative index.
    for (int index = 0; hero >= 0 && index < Count(battle._buildings); ++index) {
        const Battle::Building& building = battle._buildings[index];
        const bool isWanted = building.IsWall() ? search.walls : search.nonWalls;
        if (!isWanted || !building.IsStanding() || building.IsZarnMaster()) {
            continue;
        }
        const float distance =
            building.worldCenterPosition.DistanceTo(battle._units[hero].position);
        if (search.minDist <= distance && distance < limit) {
            best = index;
            limit = distance;
        }
    }
    return best;
}

int NearestBuilding(const BuildingSearch& search) {
    return Sim() ? NearestBuilding(*Sim(), search) : -1;
}

std::int64_t DefenderAccount() {
    return Parse::Int64(Defender()).value_or(0);
}

}  // namespace Orvessa::Keepwright::Probe
