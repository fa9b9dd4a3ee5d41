// Makes a town, an army and commands out of any bytes, and plays the battle.
#include <cstdlib>
#include <limits>

#include <fuzzer/FuzzedDataProvider.h>

#include "sim/battle.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Mostly numbers that a real record might hold, and now and then any number at all.
class Input {
public:
    Input(const std::uint8_t* data, std::size_t size) : bytes_(data, size) {}

    bool IsSpent() { return bytes_.remaining_bytes() == 0; }
    // The provider's range includes both ends, hence limit - 1, and limit must be at least 1. Once
    // the bytes run out the answer is 0, so a spent input still builds complete, tame records.
    int Below(int limit) { return bytes_.ConsumeIntegralInRange(0, limit - 1); }
    // A wild result may be negative or huge, whatever the usual limit says: callers that need a
    // firm bound must use Below.
    int Int(int usualLimit) { return IsWild() ? bytes_.ConsumeIntegral<int>() : Below(usualLimit); }

    // A usual value is a quarter step from 0 to 5.75. Below(32) gives 0 to 31, and taking 8 away
    // and clipping at 0 makes zero common: 5 becomes 0, while 20 becomes 12 / 4 = 3.
    float Float() {
        constexpr float kInfinity = std::numeric_limits<float>::infinity();
        constexpr float kWild[] = {-1.0f,     1e-9f,      1e30f,
                                   kInfinity, -kInfinity, std::numeric_limits<float>::quiet_NaN()};
        return IsWild() ? bytes_.PickValueInArray(kWild)
                        : static_cast<float>(std::max(0, Below(32) - 8)) / 4.0f;
    }

    void Fill(std::initializer_list<float*> fields) {
        for (float* field : fields) {
            *field = Float();
        }
    }

    void Fill(int usualLimit, std::initializer_list<int*> fields) {
        for (int* field : fields) {
            *field = Int(usualLimit);
        }
    }

    // The count bounds only the usual picks; a wild one is cast as it is and may name no
    // enumerator.
    template <class Kind>
    Kind Pick(int count) {
        return static_cast<Kind>(Int(count));
    }

private:
    // True for one value in sixteen, and false once the input is spent, since Below then gives 0.
    bool IsWild() { return Below(16) == 15; }

    FuzzedDataProvider bytes_;
};

/// Small enough for everything to meet.
constexpr int kField = 14;

Data::Building AnyBuilding(Input& in) {
    Data::Building b;
    b.id = in.Below(2) == 0 ? Data::BuildingID::wall : in.Pick<Data::BuildingID>(43);
    b.targetType = in.Pick<Data::BuildingTargetType>(4);
    b.percentage = in.Float();
    in.Fill(kField, {&b.x, &b.y});
    in.Fill(6, {&b.columns, &b.rows, &b.zarnTag, &b.zarnSlamKind, &b.zarnElement, &b.level});
    in.Fill(100, {&b.health, &b.goldStorage});
    in.Fill({&b.damage, &b.speed, &b.radius, &b.blindRange, &b.splashRange, &b.rangedSpeed,
             &b.zarnMoveSpeed, &b.zarnAttackRange, &b.zarnLeash, &b.zarnSkillCooldown,
             &b.zarnSkillSplash, &b.zarnSlamCooldown, &b.zarnSlamDelay});
    return b;
}

Data::ZarnHeroSlot AnySkill(Input& in) {
    Data::ZarnHeroSlot s{.skillId = "SKILL_TV_823"};
    in.Fill(9, {&s.targetMode, &s.hitCount, &s.extraHits, &s.dotKind});
    in.Fill({&s.cooldown,  &s.cost,      &s.mult,     &s.castRange,   &s.radius,     &s.lineLength,
             &s.healPct,   &s.castTime,  &s.bodyLock, &s.dashCells,   &s.buffSec,    &s.allyRadius,
             &s.dotPct,    &s.dotSec,    &s.stunSec,  &s.slowSec,     &s.shieldPct,  &s.shieldSec,
             &s.alahanSec, &s.reviveSec, &s.evadeSec, &s.moveBuffPct, &s.moveBuffSec});
    return s;
}

Data::Unit AnyUnit(Input& in) {
    Data::Unit u;
    u.id = in.Below(4) == 0 ? Data::UnitID::chuongmon : in.Pick<Data::UnitID>(41);
    u.priority = in.Pick<Data::TargetPriority>(5);
    u.movement = in.Pick<Data::UnitMoveType>(4);
    u.zarnSect = in.Below(2) == 0 ? "SECT_01" : "SECT_03";
    in.Fill(100, {&u.health, &u.zarnStartHealth, &u.hosing, &u.zarnCritPct, &u.zarnDodgePct});
    in.Fill(6, {&u.zarnElement, &u.zarnWeaponElem});
    in.Fill({&u.moveSpeed, &u.attackSpeed, &u.attackRange, &u.damage, &u.splashRange,
             &u.rangedSpeed, &u.zarnWeaponFx, &u.zarnSkillCooldown, &u.zarnSkillSplash,
             &u.zarnResourceMax, &u.zarnAuraDotPct, &u.zarnAuraRegenPct, &u.zarnAuraRadius});
    // Below(16) - 10 runs from -10 to 5, so draws of 0 to 10 give no skills and 11 to 15 give one
    // to five.
    for (int slots = in.Below(16) - 10; slots > 0; --slots) {
        u.zarnSlots.push_back(AnySkill(in));
    }
    return u;
}

Data::Spell AnySpell(Input& in) {
    Data::ServerSpell row{.pulsesCount = in.Int(5)};
    in.Fill({&row.radius, &row.pulsesDuration, &row.pulsesValue, &row.pulsesValue2});
    return {.id = in.Pick<Data::SpellID>(11), .server = row};
}

Data::ZarnCmd AnyCommand(Input& in) {
    return {.type = in.Int(10),
            .slot = in.Int(5),
            .b = in.Int(20),
            .gx = in.Int(5000),
            .gy = in.Int(5000),
            .dx = in.Int(3),
            .dy = in.Int(3),
            .srvOk = in.Below(2) == 0};
}

Sim::Switches AnySwitches(Input& in) {
    Sim::Switches switches{.ZARN_CASTINT = in.Below(2) == 0, .zarnDevCommands = true};
    switches.mendedFallsAndHeals = in.Below(2) == 0;
    // These three are set together or not at all, so a battle has either the full set or the
    // defaults.
    if (in.Below(2) == 0) {
        switches.zarnKim = Sim::ZarnKimParams::Preset("U");
        switches.zarnTv = Sim::ZarnTvParams{};
        switches.zarnRoute =
            Sim::ZarnRouteParams::Preset(in.Below(2) == 0 ? "SECT_01_R2" : "SECT_03_R2");
    }
    return switches;
}

// Reads the place and the action before it branches, so they are taken from the input even when a
// command ignores the place. Actions 0 to 2 add a unit, 3 casts a spell and 4 to 7 queue a
// command; a unit that CanAddUnit turns down becomes a command as well.
void Act(Battle& battle, Input& in) {
    const int x = in.Int(kField);
    const int y = in.Int(kField);
    const int action = in.Below(8);
    if (action < 3 && battle.CanAddUnit(x, y)) {
        battle.AddUnit(AnyUnit(in), x, y);
    } else if (action == 3) {
        battle.AddSpell(AnySpell(in), x, y);
    } else {
        battle.ZarnQueueCmd(AnyCommand(in));
    }
}

/// What the screens index with must stay in range, whatever is asked.
void Check(const Battle& battle, int anyIndex) {
    // Only the upper bound is tested, so a negative result passes as well. The index asked about
    // may itself be far out of range.
    bool isSound = battle.ZarnPeekTarget(anyIndex) < Count(battle._buildings) &&
                   battle.ZarnPeekAllyFor(anyIndex) < Count(battle._units);
    for (const Battle::Building& building : battle._buildings) {
        isSound = isSound && !std::isnan(building.health) && building.target < Count(battle._units);
    }
    // The results are dropped: these calls matter only for getting through an odd index or state
    // without a crash.
    battle.ZarnPeekReach(anyIndex);
    battle.ZarnCooldownLeft(anyIndex);
    battle.GetlootedResources();
    if (!isSound) {
        std::abort();
    }
}

// The input is spent in a fixed order: switches, town, then actions. At most 40 actions of 8
// frames make 320 frames, which bounds the length of a battle, and an input that ends early ends
// the battle before the next action.
void Play(Input in) {
    constexpr int kMostActions = 40;
    constexpr int kFramesAnAction = 8;
    Battle battle(AnySwitches(in));
    std::vector<Data::Building> town(in.Below(24));
    std::ranges::generate(town, [&] { return AnyBuilding(in); });
    battle.Initialize(Data::BuildingsToBattleBuildings(std::move(town), Data::BattleType::normal));
    for (int action = 0; action < kMostActions && !in.IsSpent(); ++action) {
        Act(battle, in);
        for (int frame = 0; frame < kFramesAnAction; ++frame) {
            battle.ExecuteFrame();
        }
        Check(battle, in.Int(5));
    }
}

}  // namespace

}  // namespace Orvessa::Keepwright

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    Orvessa::Keepwright::Play({data, size});
    return 0;
}
