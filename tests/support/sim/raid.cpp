/*
 * Builds a raid as a stored report, plays it back frame by frame, and boils the state of the
 * battle down to one number. The town is fixed; one random source, seeded once, is passed by
 * reference through the landings, the spells and the commands, so the order of the draws is part
 * of the result. Replay feeds the sorted records to its battle, each before the frame it is due in
 * is run. StateHash takes the battle as const, so it can be read between any two steps.
 */
#include "tests/support/sim/raid.hpp"

#include <algorithm>
#include <bit>

#include "core/random.hpp"
#include "sim/battle.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Samples {
namespace {

using Data::BuildingID;
using Data::UnitID;

// Inputs have to fall before this frame, or Replay never hands them over. The latest is command
// 39, at 300 + 39 * 50 = 2250.
constexpr int kFrames = 2400;
constexpr int kTroops = 100;
constexpr int kWallHealth = 400;

// A Master with more health, a skill and a slam. The four in the town differ in their place and in
// slamKind alone.
Data::Building Boss(int x, int y, int slamKind) {
    Data::Building boss = Master(x, y);
    boss.health = 4000;
    boss.zarnElement = Sim::Element::kMetal;
    boss.zarnSkillCooldown = 4.0f;
    boss.zarnSkillMult = 2.0f;
    boss.zarnSkillSplash = 1.5f;
    boss.zarnSlamCooldown = 5.0f;
    boss.zarnSlamKind = slamKind;
    boss.zarnSlamLen = 5.0f;
    boss.zarnSlamWidth = 2.0f;
    return boss;
}

// The number alone decides the kind, so the town is the same for every seed. The tests run in
// order: the boss numbers are taken out before the split by three.
Data::Building NthBuilding(int number, int x, int y) {
    constexpr BuildingID kHouses[] = {BuildingID::goldmine, BuildingID::elixirstorage,
                                      BuildingID::barracks, BuildingID::goldstorage};
    constexpr BuildingID kDefences[] = {BuildingID::cannon, BuildingID::archertower,
                                        BuildingID::mortor, BuildingID::wizardtower};
    // Numbers 13, 27, 41 and 55 are bosses, with slam kinds 1 to 4. A boss is 1 by 1, so the added
    // cell puts it in the middle of the 3 by 3 place.
    if (number % 14 == 13) {
        return Boss(x + 1, y + 1, number / 14 + 1);
    }
    // Number 59 is the last of the 60 and lands at (23, 23), in the innermost square. With fewer
    // places in WalledTown there would be no town hall at all.
    if (number % 3 != 1) {
        Data::Building house =
            House(number == 59 ? BuildingID::townhall : kHouses[number % 4], x, y, 3, 3000);
        house.goldStorage = 5000;
        house.elixirStorage = 3000;
        return house;
    }
    Data::Building defence = Defence(kDefences[number % 4], x, y);
    defence.radius = 7.5f;
    defence.speed = 0.9f;
    defence.damage = 14.0f;
    defence.rangedSpeed = defence.id == BuildingID::wizardtower ? 0.0f : 7.0f;
    // This goes by the order of the enumerators, not by a list of kinds, so reordering BuildingID
    // changes who splashes.
    defence.splashRange = defence.id >= BuildingID::mortor ? 1.5f : 0.0f;
    defence.blindRange = defence.id == BuildingID::mortor ? 3.0f : 0.0f;
    return defence;
}

/// Four squares of buildings, one inside the other, with a wall between each two.
std::vector<Data::Building> WalledTown() {
    // Only the rim of each square is used: 12, 28, 16 and 4 places, which makes 60.
    const std::vector<int> squares[] = {
        {2, 15, 27, 41}, {8, 12, 16, 20, 24, 28, 31, 35}, {14, 18, 22, 25, 29}, {19, 23}};
    std::vector<Data::Building> town;
    for (const std::vector<int>& places : squares) {
        const auto isRim = [&](int place) {
            return place == places.front() || place == places.back();
        };
        for (const int x : places) {
            for (const int y : places) {
                if (isRim(x) || isRim(y)) {
                    // The size of the town so far serves as the running number, so the walls may
                    // only be added after this loop.
                    town.push_back(NthBuilding(Count(town), x, y));
                }
            }
        }
    }
    // The rings have 36, 84 and 132 walls, 252 in all. The outermost has to come last, because the
    // gateway is cut from the end of the list.
    for (const auto& [low, high] : {std::pair(18, 27), std::pair(12, 33), std::pair(6, 39)}) {
        std::ranges::copy(WallRing(low, high, kWallHealth), std::back_inserter(town));
    }
    town.resize(town.size() - 2);  // A gateway.
    return Town(std::move(town));
}

// The kinds take turns by number: 16 rows for 100 troops, so the first four rows come up seven
// times and the others six. Fields a row leaves out keep the defaults of the struct: melee, any
// target, on the ground.
Data::Unit NthTroop(int number) {
    using enum Data::TargetPriority;
    using enum Data::UnitMoveType;
    const struct {
        UnitID kind;
        float range = 0.0f;
        Data::TargetPriority priority = all;
        Data::UnitMoveType movement = ground;
    } kinds[] = {{UnitID::barbarian},
                 {UnitID::archer, 3.5f},
                 {UnitID::goblin, 0.0f, resources},
                 {UnitID::khienbinh, 0.0f, defenses},
                 {UnitID::phathanh, 0.0f, walls},
                 {UnitID::thuongbinh},
                 {UnitID::kybinh, 0.0f, defenses, jump},
                 {UnitID::ysu, 4.0f},
                 {UnitID::nothu, 4.5f},
                 {UnitID::thichkhach},
                 {UnitID::daituong},
                 {UnitID::wizard, 3.0f},
                 {UnitID::dragon, 2.0f, all, fly},
                 {UnitID::miner, 0.0f, all, underground},
                 {UnitID::wallbreaker, 0.0f, walls},
                 {UnitID::barbarian}};
    const auto& row = kinds[number % Count(kinds)];
    Data::Unit troop = Troop(row.kind);
    troop.databaseID = number + 1;
    troop.health = 320;
    troop.damage = 16.0f;
    // From 1.3 to 1.9 in seven steps. Seven and sixteen share no factor, so troops of one kind get
    // different speeds: number 0 walks at 1.3 and number 16, also a barbarian, at 1.5.
    troop.moveSpeed = 1.3f + 0.1f * static_cast<float>(number % 7);
    troop.attackRange = row.range;
    troop.rangedSpeed = row.range > 0.0f ? 8.0f : 0.0f;
    troop.splashRange = row.kind == UnitID::wizard ? 2.5f : 0.0f;
    troop.priority = row.priority;
    troop.priorityMultiplier = 2.0f;
    troop.movement = row.movement;
    return troop;
}

// The four skills use four target modes, and no two share a side effect. The first is given a cost
// and no cooldown, the others a cooldown and no cost.
Data::Unit RaidHero() {
    using namespace Data::ZarnTarget;
    Data::Unit hero = Hero({
        {.skillId = "A",
         .targetMode = AUTO_TARGET,
         .cost = 20.0f,
         .mult = 2.0f,
         .radius = 2.0f,
         .dashCells = 3.0f,
         .hitCount = 2,
         .stunSec = 1.0f,
         .critPct = 30.0f},
        {.skillId = "B",
         .targetMode = CIRCLE,
         .cooldown = 8.0f,
         .castRange = 7.0f,
         .radius = 3.0f,
         .slowSec = 2.0f,
         .dotPct = 40.0f,
         .dotSec = 3.0f},
        {.skillId = "C",
         .targetMode = LINE,
         .cooldown = 6.0f,
         .lineLength = 6.0f,
         .lineWidth = 1.5f,
         .weakenPct = 30.0f,
         .weakenSec = 3.0f},
        {.skillId = "D",
         .targetMode = SELF,
         .cooldown = 12.0f,
         .buffPct = 25.0f,
         .buffSec = 4.0f,
         .allyRadius = 4.0f,
         .shieldPct = 10.0f,
         .shieldSec = 4.0f,
         .alahanSec = 3.0f},
    });
    hero.health = 5000;
    hero.moveSpeed = 2.2f;
    hero.zarnResourceRegen = 4.0f;
    hero.zarnElement = Sim::Element::kMetal;
    hero.zarnWeaponElem = Sim::Element::kFire;
    hero.zarnWeaponElemRatio = 0.3f;
    hero.zarnWeaponFx = 1.0f;
    hero.zarnCritPct = 15;
    hero.zarnDodgePct = 10;
    hero.zarnAuraRegenPct = 1.0f;
    hero.zarnAuraRadius = 3.0f;
    return hero;
}

// One coordinate is drawn along the side, the other is the first or the last cell, and the third
// draw says which of them is x.
Data::BattleFrameUnit OnTheEdge(Data::Unit unit, Random& random) {
    const int along = random.Range(0, Data::gridSize);
    const int across = random.Chance(0.5f) ? 0 : Data::gridSize - 1;
    const bool isRow = random.Chance(0.5f);
    // Designated initializers run in order, so the id is read before the unit is moved from.
    return {.id = unit.databaseID,
            .x = isRow ? along : across,
            .y = isRow ? across : along,
            .unit = std::move(unit)};
}

Data::BattleFrameSpell NthSpell(int number, Random& random) {
    using enum Data::SpellID;
    // Twelve spells over six kinds cast each kind twice.
    const Data::Spell spells[] = {Spell(lightning, 3, 200.0f),  Spell(healing, 6, 30.0f),
                                  Spell(rage, 6, 0.5f, 0.7f),   Spell(freeze, 4, 0.0f),
                                  Spell(invisibility, 4, 0.0f), Spell(haste, 5, 1.1f)};
    return {.x = random.Range(5, 40),
            .y = random.Range(5, 40),
            .spell = spells[number % Count(spells)]};
}

/// The player takes the hero over, orders it about, and hands it back.
Data::ZarnCmd NthCommand(int number, Random& random) {
    using namespace Data::ZarnCmdType;
    // Forty commands run through this row of ten four times, and six of the ten are casts.
    constexpr int kTypes[] = {kWalkTo, kSteer,    kAttack, kCast, kControlMode,
                              kCast,   kAutoCast, kCast,   kCast, kCast};
    const int type = kTypes[number % Count(kTypes)];
    // The fields are filled in order, and some draw only for certain types: kAttack takes one draw
    // more than kCast, kControlMode one less. A changed type therefore shifts all later draws.
    return {.type = type,
            .slot = type == kControlMode ? 0 : random.Range(0, 4),
            .b = type == kAttack ? random.Range(0, 60) : 1,
            .gx = random.Range(0, 4900),
            .gy = random.Range(0, 4900),
            .dx = random.Range(-1000, 1000),
            .dy = random.Range(-1000, 1000),
            .seq = number + 1};
}

/// FNV-1a over whole doubles, into which every float and int widens exactly.
class Hasher {
public:
    // The order of the arguments counts, and so does each bit: 0.0 and -0.0 give different hashes.
    // A 64-bit integer beyond 2^53 may be rounded before it is hashed.
    template <class... Numbers>
    void Add(Numbers... numbers) {
        constexpr std::uint64_t kPrime = 0x100000001b3;
        for (const double number : {static_cast<double>(numbers)...}) {
            // A product carries differences only upwards, and small whole numbers as doubles
            // differ only in their high bits. The rotation brings these down, so that the next
            // multiplication spreads them.
            hash_ = std::rotl((hash_ ^ std::bit_cast<std::uint64_t>(number)) * kPrime, 31);
        }
    }

    // Folds the upper half into the lower, so that the short value depends on all 64 bits.
    std::uint32_t Value() const { return static_cast<std::uint32_t>(hash_ ^ (hash_ >> 32)); }

private:
    std::uint64_t hash_ = 0xcbf29ce484222325;
};

}  // namespace

Data::BattleReport Raid(std::uint64_t seed) {
    Random random(seed);
    Data::BattleReport report{.totalFrames = kFrames, .buildings = WalledTown(), .zarnMoveLock = 1};
    for (int number = 0; number < kTroops; ++number) {
        report.frames.push_back(
            {.frame = number * 4, .units = {OnTheEdge(NthTroop(number), random)}});
    }
    report.frames.push_back({.frame = 30, .units = {OnTheEdge(RaidHero(), random)}});
    for (int number = 0; number < 12; ++number) {
        report.frames.push_back(
            {.frame = 200 + number * 150, .spells = {NthSpell(number, random)}});
    }
    for (int number = 0; number < 40; ++number) {
        report.frames.push_back({.frame = 300 + number * 50, .cmds = {NthCommand(number, random)}});
    }
    // Step needs the records in order of frame. The sort is stable, so within a frame they stay as
    // added: at frame 350 the second spell goes before the second command.
    std::ranges::stable_sort(report.frames, {}, &Data::BattleFrame::frame);
    return report;
}

Replay::Replay(Data::BattleReport report, Sim::Switches switches)
    : report_(std::move(report)), battle_(std::move(switches)) {
    // Reads report_, since the parameter has been moved from by now.
    battle_.Initialize(Data::BuildingsToBattleBuildings(report_.buildings, report_.type));
}

bool Replay::Step() {
    if (battle_.frameCount >= report_.totalFrames) {
        return false;
    }
    const std::vector<Data::BattleFrame>& inputs = report_.frames;
    // Takes in whatever is due and not yet played, several records for one frame if need be. The
    // index only grows, so a record that is out of order would hold back those behind it.
    while (nextInput_ < inputs.size() && inputs[nextInput_].frame <= battle_.frameCount) {
        const Data::BattleFrame& input = inputs[nextInput_++];
        // Units go in before the spells and commands of the same record, so a command finds them
        // already there.
        for (const Data::BattleFrameUnit& unit : input.units) {
            battle_.AddUnit(unit.unit.value(), unit.x, unit.y);
        }
        for (const Data::BattleFrameSpell& spell : input.spells) {
            battle_.AddSpell(spell.spell.value(), spell.x, spell.y);
        }
        for (const Data::ZarnCmd& command : input.cmds) {
            battle_.ZarnQueueCmd(command);
        }
    }
    battle_.ExecuteFrame();
    return true;
}

// Goes through the lists as they are stored, so the same units in another order give another
// value.
std::uint32_t StateHash(const Battle& battle) {
    Hasher hasher;
    hasher.Add(battle.frameCount, battle.percentage, battle.stars(), battle.projectileCount);
    for (const Battle::Building& building : battle._buildings) {
        hasher.Add(building.health, building.target, building.attackTimer,
                   building.worldCenterPosition.x, building.worldCenterPosition.y,
                   building.lootedGold, building.lootedElixir);
    }
    for (const Battle::Unit& unit : battle._units) {
        hasher.Add(unit.health, unit.position.x, unit.position.y, unit.target, unit.mainTarget,
                   unit.attackTimer, unit.pathTraveledTime, unit.zarnResource);
    }
    for (const Battle::Projectile& shot : battle.projectiles) {
        hasher.Add(shot.target, shot.timer, shot.damage);
    }
    return hasher.Value();
}

}  // namespace Orvessa::Keepwright::Samples
