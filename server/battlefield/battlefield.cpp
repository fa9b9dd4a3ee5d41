/*
 * Runs one match from its preparation through the fight to its end, one tick for each call of
 * Advance. During the fight the waves, soldiers, buildings, generals and carts act on the shared
 * `ground_`, which gathers the falls; these are turned into points before the match is judged.
 * Then the ground takes stock for the next tick and the report is drawn from the finished state.
 * Blows and commands of the heroes enter through Struck and Command and change the same ground and
 * ledger.
 */
#include "server/battlefield/battlefield.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "net/wire/battlefield/win_why.hpp"
#include "server/battlefield/battleground.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Gives every newcomer the health of this mode, and what he begins with.
void Equip(Field& field, const BfHeroRules& rules) {
    // A hero counts as new while his greatest health differs from that of the mode. Once it is set
    // he is passed over, so this does not heal him again in later ticks.
    for (RoomHero& hero : field.heroes) {
        if (hero.maxHealth != rules.health) {
            hero.maxHealth = rules.health;
            hero.health = rules.health;
            hero.mover.pot = rules.potions;
        }
    }
}

int CountStanding(const Battleground& ground, int team) {
    return static_cast<int>(
        std::ranges::count_if(ground.buildings, [team](const BfBuilding& building) {
            return building.plan.team == team && building.Stands();
        }));
}

}  // namespace

RoomMode::Seats Battlefield::SeatRules() const {
    return {.teamSize = rules_.teamSize, .botAfterSeconds = rules_.botAfterSeconds};
}

/// Whoever does not come back soon to a practice match that he has left wants no more of it.
bool Battlefield::KeepsSeat(bool hasLeft) const {
    // An official match holds its seats until it is over, a practice match only while its player
    // is there and has not been idle for too long, and an open one holds none.
    const bool isAbandoned = unplayedTicks_ >= ToTicks(rules_.abandonedSeconds);
    return !IsOver() &&
           (kind_ == Kind::Official || (kind_ == Kind::Practice && !hasLeft && !isAbandoned));
}

void Battlefield::Advance(Field& field) {
    ++ground_.tick;
    ++phaseTicks_;
    unplayedTicks_ = field.IsPlayed() ? 0 : unplayedTicks_ + 1;
    Equip(field, rules_.heroes);
    if (phase_ == BfCodes::FIGHTING) {
        Fight(field);
    } else {
        field.ShieldEverybody();  // nobody can be hurt before the battle and after it
    }
    // Looked at after the fight's turn, so the first blows of the battle fall in the next tick.
    if (phase_ == BfCodes::PREPARING && TicksLeft() <= 0) {
        Begin(BfCodes::FIGHTING);
    }
    // Clears the falls, so it has to follow Fight, which counts them. A fall that Struck brings
    // about between two ticks waits in the list for the next Fight.
    ground_.TakeStock(field);
    report_.Draw(View(), field,
                 {.phase = phase_,
                  .secondsLeft = CeilToInt(static_cast<float>(TicksLeft()) * ZarnMpCore::DT),
                  .winner = result_.winner,
                  .reason = result_.reason});
    // Cleared only after the report is drawn, so that a hit since the last tick still shows in it.
    for (BfBuilding& building : ground_.buildings) {
        building.wasHit = false;
    }
}

void Battlefield::Begin(BfCodes::Phase phase) {
    phase_ = phase;
    // TicksLeft measures from here, so a phase must be entered through Begin and not by setting
    // `phase_` alone.
    phaseTicks_ = 0;
}

int Battlefield::TicksLeft() const {
    switch (phase_) {
        case BfCodes::PREPARING:
            return ToTicks(rules_.prepareSeconds) - phaseTicks_;
        case BfCodes::FIGHTING:
            return ToTicks(rules_.battleSeconds) - phaseTicks_;
        case BfCodes::OVER:
            break;
    }
    return 0;
}

// First everybody acts, then the consequences are drawn. The generals mourn before OpenBuildings
// asks whether they are away, and fallen buildings are counted before Judge, so that a fall in the
// last tick still brings its points. A gate that breaks in this tick can open what lies behind it
// in the same tick.
void Battlefield::Fight(Field& field) {
    waves_.Advance(ground_, field);
    MarchSoldiers(ground_, field);
    ShootFromBuildings(ground_, field);
    generals_.Advance(ground_, field);
    carts_.Advance(ground_, field, ledger_, waves_);
    potions_.Advance(ground_, field);

    generals_.Mourn(ground_);
    CountFallenBuildings();
    OpenBuildings(ground_, {generals_.IsAway(0), generals_.IsAway(1)});
    ledger_.Advance(ground_, field);
    if (const std::optional<BfResult> result = Judge()) {
        End(field, *result);
    }
}

void Battlefield::CountFallenBuildings() {
    for (const BfFall& fall : ground_.falls) {
        if (BfCodes::IsStructure(fall.code)) {
            // The points go to the other side: 1 - 0 is 1, and 1 - 1 is 0.
            ground_.teams.at(1 - fall.team).points += rules_.structures.Of(fall.kind).points;
            // Felling a building changes the grid, so the ways that the bots share may no longer
            // fit it.
            ways_.Forget();
        }
    }
}

/// A fallen hall decides; at the end of the time points do, then what still stands, then what was
/// delivered.
std::optional<BfResult> Battlefield::Judge() const {
    // Asked in every tick of the fight, before the time. Should both halls lie in the same tick,
    // the side whose hall comes first in the list loses.
    for (const BfBuilding& building : ground_.buildings) {
        if (building.plan.kind == BfCodes::BB_HALL && !building.Stands()) {
            return BfResult{.winner = 1 - building.plan.team, .reason = BfCodes::BY_HALL};
        }
    }
    if (TicksLeft() > 0) {
        return std::nullopt;
    }
    const struct {
        std::array<int, 2> sums;
        BfCodes::Reason reason;
    } measures[] = {
        {{ground_.teams[0].points, ground_.teams[1].points}, BfCodes::BY_POINTS},
        {{CountStanding(ground_, 0), CountStanding(ground_, 1)}, BfCodes::BY_STRUCTURES},
        {{ground_.teams[0].deliveries, ground_.teams[1].deliveries}, BfCodes::BY_DELIVERIES},
    };
    // The first measure that differs decides and names the reason. At 40 to 40 points and 5 to 3
    // standing buildings side 0 wins by structures, and the deliveries are not looked at. If all
    // three are equal, the default result stands, which is a draw.
    for (const auto& [sums, reason] : measures) {
        if (sums[0] != sums[1]) {
            return BfResult{.winner = sums[0] > sums[1] ? 0 : 1, .reason = reason};
        }
    }
    return BfResult();
}

void Battlefield::End(Field& field, BfResult result) {
    // Comes first, so that IsOver already holds for whatever onOver calls. It also keeps Fight
    // from running again, and with it End.
    Begin(BfCodes::OVER);
    result_ = result;
    ground_.Announce(BfCodes::BE_WIN, result.winner, result.reason, 0);
    for (BfSoldier& soldier : ground_.soldiers) {
        soldier.coolTicks = 0;  // its last blow shows no longer
    }
    for (RoomHero& hero : field.heroes) {
        if (hero.IsDown()) {
            field.Revive(hero);
        }
    }
    // After the revivals, so that the heroes who have just risen are covered too.
    field.ShieldEverybody();  // from blows that are under way
    onOver(field, result);
}

// Until End has set the result its winner is DRAW, so the reason is left out then as well.
std::map<AccountId, std::string> Battlefield::DeedsOfPlayers(const Field& field) {
    std::map<AccountId, std::string> deeds;
    for (const RoomHero& hero : field.heroes) {
        if (!hero.who.IsPerson()) {
            continue;
        }
        const int team = hero.Team();
        const BfRecord& record = ledger_.Of(hero.ent);
        // That it is a draw stands there anyway.
        const std::string why =
            result_.winner == BfCodes::DRAW
                ? ""
                : fmt::format("\n{}", BfWinWhy(result_.reason, result_.winner != team));
        deeds[hero.who.account] = fmt::format(
            "Điểm phe ta: {} · Điểm phe địch: {}\n"
            "Hạ: {} · Chết: {} · Hỗ trợ: {}{}",
            ground_.teams.at(team).points, ground_.teams.at(1 - team).points, record.kills,
            record.deaths, record.assists, why);
    }
    return deeds;
}

ZarnMpCore::Input Battlefield::PlayBot(Field& field, const RoomHero& hero, Bot& /*bot*/) {
    if (phase_ == BfCodes::OVER) {
        return {};
    }
    // Looks up the bot by hero and makes one at his first turn, so what it remembers lasts from
    // tick to tick. The hero has to be in the field.
    return bots_[hero.ent].Think(View(), field, ways_, *field.Find(hero.ent));
}

std::vector<RoomTarget> Battlefield::OtherFoes(const Field& /*field*/, const RoomHero& hero) {
    std::vector<RoomTarget> foes;
    if (phase_ == BfCodes::FIGHTING) {
        // Codes below CODE_NPC are heroes. They are left out, which Struck relies on: it knows
        // only soldiers and buildings. The list is that of the last stocktaking.
        std::ranges::copy_if(ground_.FoesOf(hero.Team()), std::back_inserter(foes),
                             [](const RoomTarget& foe) { return foe.code >= BfCodes::CODE_NPC; });
    }
    return foes;
}

void Battlefield::Struck(Field& field, RoomHero& source, const RoomTarget& target,
                         const RoomHarm& harm) {
    if (!BfCodes::IsStructure(target.code)) {
        // A soldier who died since the last stocktaking is still in the list, so he is found here,
        // and HurtSoldier ignores the blow.
        ground_.HurtSoldier(*ground_.FindSoldier(target.code - BfCodes::CODE_NPC), source.ent,
                            harm.damage);
    } else if (Battleground::IsOpen(target)) {
        ground_.HurtBuilding(field, ground_.buildings.at(target.code - BfCodes::CODE_BLD),
                             source.ent, harm.damage);
    } else {
        NoteLock(source, target);
    }
}

/// Once a second is enough.
void Battlefield::NoteLock(const RoomHero& source, const RoomTarget& target) {
    int& last = lockedNotes_[source.ent];
    // Zero means that the hero has had no note yet, so his first blow at a locked building is told
    // at once.
    if (last == 0 || ground_.tick - last > ToTicks(1.0)) {
        last = ground_.tick;
        ground_.Announce(BfCodes::BE_LOCKED, source.ent, target.code, 0, target.place);
    }
}

void Battlefield::Command(Field& /*field*/, RoomHero& sender, const RoomCommand& command) {
    BfRecord& record = ledger_.Of(sender.ent);
    switch (command.operation) {
        case BfCodes::CMD_BUY:
            Buy(ground_, sender, record, command.value);
            break;
        case BfCodes::CMD_MANA:
            DrinkMana(ground_, sender, record);
            break;
        default:
            break;
    }
}

void Battlefield::WriteMap(const Field& /*field*/, Packet& joined) {
    joined.Write(BfCodes::MAP_TAG);
    WriteBfMap(joined, ground_.map);
    report_.TellAll();
}

void Battlefield::WriteTails(const Field& /*field*/, const RoomHero& viewer, Packet& snapshot) {
    report_.Write(View(), viewer, snapshot);
}

}  // namespace Orvessa::Keepwright::Server
