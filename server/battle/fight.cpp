/*
 * Plays one battle on the server from the attacker's inputs and writes down what it accepted, so
 * that the report can repeat it. An input first brings the battle up to its frame, then draws
 * troops and spells from the reserve, queues the commands and runs one frame. The battle, the
 * reserve and the report change together: what is deployed leaves the reserve, enters the battle
 * and is kept in the report. A storm without a player goes through the same input path, then lets
 * the battle run out.
 */
#include "server/battle/fight.hpp"

#include <algorithm>
#include <utility>

#include "sim/battle.hpp"
#include "sim/paths/routes.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Over a whole battle: several times what a hand at the controls gives. All of them are stored.
constexpr std::size_t kMostCommands = 8192;

// The move lock works as a level: 1 sets only the first switch, 2 or more sets
// `mendedFallsAndHeals` as well.
Sim::Switches SwitchesFor(const Data::BattleReport& report, const Army& army) {
    return {.ZARN_MOVE_LOCK = report.zarnMoveLock > 0,
            .mendedFallsAndHeals = report.zarnMoveLock > 1,
            .zarnDevCommands = army.isTester,
            .elements = Data::ElementTuningNamed(report.zarnElemProfile)};
}

/// The town and its border.
bool IsOnField(int x, int y) {
    // The lower bound is inclusive and the upper one exclusive. Testing the smaller and the larger
    // coordinate covers both axes.
    return std::min(x, y) >= -Data::battleGridOffset &&
           std::max(x, y) < Data::gridSize + Data::battleGridOffset;
}

/// Hero buildings are overlooked: a client that learns of a cast later than the server, as on a
/// slow line, may have them elsewhere.
bool IsBuiltOver(const Battle& battle, int x, int y) {
    return std::ranges::any_of(battle._buildings, [cell = Sim::TownCellToBattleCell(x, y)](
                                                      const Battle::Building& building) {
        return building.IsStanding() && !building.IsZarnMaster() && Sim::Covers(building, cell);
    });
}

bool IsCast(const Data::ZarnCmd& command) {
    return command.type == Data::ZarnCmdType::kCast;
}

// Only casts are answered; other commands in the input are dropped without a verdict.
std::vector<Sim::CastAck> RefuseCasts(const Data::BattleFrame& input, int frame) {
    std::vector<Sim::CastAck> verdicts;
    for (const Data::ZarnCmd& command : input.cmds) {
        if (IsCast(command)) {
            verdicts.push_back({.seq = command.seq,
                                .slot = command.slot,
                                .result = Battle::ZARN_REJ_NOHERO,
                                .frame = frame});
        }
    }
    return verdicts;
}

/// A refused command changes nothing, so a replay does without it.
std::vector<Data::ZarnCmd> WorthKeeping(const std::vector<Data::ZarnCmd>& commands,
                                        const std::vector<Sim::CastAck>& verdicts, bool isTester) {
    std::vector<Data::ZarnCmd> kept;
    // Verdicts come one per cast, in the order of the casts, so this index moves on at casts
    // alone. With a status, a cast, a status and a cast, the casts read verdicts 0 and 1. `at`
    // throws if there are fewer.
    std::size_t casts = 0;
    for (const Data::ZarnCmd& command : commands) {
        const bool refused = IsCast(command)
                                 ? verdicts.at(casts++).result != 0
                                 : command.type == Data::ZarnCmdType::kDeveloperStatus && !isTester;
        if (!refused) {
            kept.push_back(command);
        }
    }
    return kept;
}

/// Just outside the town, where nothing can be built.
Data::BattleFrameUnit AtEdge(Data::TownSide side, int along) {
    constexpr int kBefore = -1;
    constexpr int kBehind = Data::gridSize;
    switch (side) {
        case Data::TownSide::North:
            return {.x = along, .y = kBehind};
        case Data::TownSide::West:
            return {.x = kBefore, .y = along};
        case Data::TownSide::East:
            return {.x = kBehind, .y = along};
        default:
            return {.x = along, .y = kBefore};
    }
}

}  // namespace

// Members are initialised in the order of their declaration, so `battle_` must stay declared after
// `report_` and `reserve_`, which its switches are read from.
Fight::Fight(Data::BattleReport report, Army army)
    : report_(std::move(report)),
      reserve_(std::move(army)),
      battle_(SwitchesFor(report_, reserve_)) {
    battle_.Initialize(
        Data::BuildingsToBattleBuildings(std::exchange(report_.buildings, {}), report_.type));
    for (const Battle::Building& placed : battle_._buildings) {
        report_.buildings.push_back(placed.building);
    }
}

std::vector<Sim::CastAck> Fight::Play(const Data::BattleFrame& input) {
    // Stops one frame short, because the step below runs the input's own frame: for frame 10 it
    // runs to 9. A frame below 1 counts as 1.
    RunTo(std::max(input.frame, 1) - 1);
    if (IsOver()) {
        return RefuseCasts(input, battle_.frameCount);
    }

    // The number is taken before the step, which advances `frameCount`.
    Data::BattleFrame kept{.frame = battle_.frameCount + 1, .zarnSeq = input.zarnSeq};
    Deploy(input, kept);
    const std::vector<Data::ZarnCmd> commands = TakeCommands(input);
    for (const Data::ZarnCmd& command : commands) {
        battle_.ZarnQueueCmd(command);
    }
    Step();

    // Empties the battle's list too, so that the next input doesn't get these verdicts again.
    const std::vector<Sim::CastAck> verdicts = std::exchange(battle_.zarnAcks, {});
    if (battle_.ZarnHeroIndex() >= 0) {  // else nobody has heard them
        kept.cmds = WorthKeeping(commands, verdicts, reserve_.isTester);
    }
    // An input that achieved nothing leaves no frame. `Outcome::HasOnlyLooked` relies on this.
    if (!kept.units.empty() || !kept.spells.empty() || !kept.cmds.empty()) {
        report_.frames.push_back(std::move(kept));
    }
    return verdicts;
}

void Fight::RunTo(int frame) {
    while (battle_.frameCount < frame && !IsOver()) {
        Step();
    }
}

void Fight::RunOut() {
    while (battle_.CanBattleGoOn()) {
        Step();
    }
}

std::vector<Data::BattleStartBuildingData> Fight::Lootable() const {
    std::vector<Data::BattleStartBuildingData> lootable;
    for (const Battle::Building& placed : battle_._buildings) {
        // Rests on the order of the ids: whatever is numbered up to the dark elixir storage counts
        // as lootable.
        if (placed.building.id <= Data::BuildingID::darkelixirstorage) {
            lootable.push_back({.id = placed.building.id,
                                .databaseID = placed.building.databaseID,
                                .lootGoldStorage = placed.lootGoldStorage,
                                .lootElixirStorage = placed.lootElixirStorage,
                                .lootDarkStorage = placed.lootDarkStorage});
        }
    }
    return lootable;
}

Goods Fight::Looted() const {
    const Sim::LootedResources looted = battle_.GetlootedResources();
    return {.gold = looted.lootedGold, .elixir = looted.lootedElixir, .dark = looted.lootedDark};
}

bool Fight::IsOver() const {
    return battle_.completelyDestroyed || battle_.Time() >= battle_.duration;
}

void Fight::Step() {
    battle_.ExecuteFrame();
    report_.totalFrames = battle_.frameCount;
}

std::optional<Data::Unit> Fight::DrawUnit(std::int64_t id) {
    if (id == Data::zarnHeroDatabaseID) {
        // The hero leaves the reserve at the first request, even if he is knocked out and gets
        // refused. His housing isn't counted against `carry`.
        std::optional<Data::Unit> hero = std::exchange(reserve_.hero, std::nullopt);
        if (!hero || reserve_.heroStartHealth < 0) {
            return std::nullopt;
        }
        hero->zarnStartHealth = reserve_.heroStartHealth;
        return hero;
    }
    const auto found = std::ranges::find(reserve_.troops, id, &Data::Unit::databaseID);
    // With a carry of 200 and 195 used, a troop of 5 still fits and one of 6 is refused. A refused
    // troop stays in the reserve.
    if (found == reserve_.troops.end() ||
        (reserve_.carry > 0 && carried_ + found->hosing > reserve_.carry)) {
        return std::nullopt;
    }
    // Moved out before the erase, which invalidates `found`; the housing is therefore read from
    // `troop`.
    Data::Unit troop = std::move(*found);
    reserve_.troops.erase(found);
    carried_ += troop.hosing;
    return troop;
}

std::vector<Data::ZarnCmd> Fight::TakeCommands(const Data::BattleFrame& input) {
    std::vector<Data::ZarnCmd> commands = input.cmds;
    // Cuts off the tail of the input at the limit: after 8190 commands, an input of 5 keeps its
    // first 2. The count never passes the limit, so the unsigned subtraction can't wrap.
    commands.resize(std::min(commands.size(), kMostCommands - commandsTaken_));
    commandsTaken_ += commands.size();
    return commands;
}

void Fight::Deploy(const Data::BattleFrame& input, Data::BattleFrame& kept) {
    for (Data::BattleFrameUnit placed : input.units) {
        const bool mayStand =
            IsOnField(placed.x, placed.y) && !IsBuiltOver(battle_, placed.x, placed.y);
        // The place is checked first, so a misplaced troop isn't drawn and can be sent again. The
        // assignment also replaces any record that came with the input by the one from the
        // reserve.
        placed.unit = mayStand ? DrawUnit(placed.id) : std::nullopt;
        if (placed.unit) {
            battle_.AddUnit(*placed.unit, placed.x, placed.y);
            kept.units.push_back(std::move(placed));
        }
    }
    for (Data::BattleFrameSpell placed : input.spells) {
        const auto found = std::ranges::find(reserve_.spells, placed.id, &Data::Spell::databaseID);
        // Unlike troops, spells may land on buildings.
        if (found != reserve_.spells.end() && IsOnField(placed.x, placed.y)) {
            placed.spell = *found;
            reserve_.spells.erase(found);
            battle_.AddSpell(*placed.spell, placed.x, placed.y);
            kept.spells.push_back(placed);
        }
    }
}

void StormWithAll(Fight& fight, Data::TownSide from) {
    constexpr int kFramesApart = 2;
    constexpr int kFrontWidth = 12;
    constexpr int kFrontStart = (Data::gridSize - kFrontWidth) / 2;
    constexpr int kMostTries = 1000;
    // A reference to the live reserve, which shrinks as `Play` deploys. Refused troops remain in
    // it, so the loop also needs its limit of tries.
    const std::vector<Data::Unit>& waiting = fight.Reserve().troops;
    // Whoever is too many for the army to carry stays in the reserve.
    for (int tried = 0; tried < kMostTries && !waiting.empty(); ++tried) {
        // Try 0 takes the first column on frame 2, try 11 the twelfth on frame 24, and try 12 the
        // first again on frame 26.
        Data::BattleFrameUnit placed = AtEdge(from, kFrontStart + tried % kFrontWidth);
        placed.id = waiting.front().databaseID;
        fight.Play({.frame = (tried + 1) * kFramesApart, .units = {placed}, .zarnSeq = tried + 1});
    }
    fight.RunOut();
}

}  // namespace Orvessa::Keepwright::Server
