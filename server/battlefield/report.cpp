/*
 * Turns the state of the match into the tail of each snapshot, in two stages. `Draw` runs once a
 * tick and gathers what all viewers share; `Write` then copies it for one viewer, adds that hero's
 * own numbers and puts it in the packet. Structures, heroes and the board are compared with what
 * was last told and left out when nothing changed, unless `TellAll` was called before. `Draw` also
 * takes events out of the ground, so a second call in one tick would overwrite the first batch.
 */
#include "server/battlefield/report.hpp"

#include <algorithm>

#include "server/battlefield/battleground.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A third of the soldiers is told of in each tick.
constexpr int kSoldierTurns = 3;
/// Three tellings, should one be lost. The shortest time between two blows is longer.
constexpr int kStrikeShows = 3 * kSoldierTurns;
constexpr int kBoardTicks = 30;

// Rounds up, so that a countdown does not show 0 while ticks are left: at 30 ticks a second, 31
// ticks give 2.
std::int16_t ToSeconds(int ticks) {
    return Fit<std::int16_t>(CeilToInt(static_cast<float>(ticks) * ZarnMpCore::DT));
}

/// Players see one swing for each blow.
bool HasJustStruck(const BfSoldier& soldier, const BattlefieldRules& rules) {
    const int pause = ToTicks(rules.soldiers.Of(soldier.kind).strength.everySeconds);
    // A blow sets `coolTicks` to the full pause, and each tick takes one off. With a pause of 30
    // this holds from 30 down to 22, nine ticks, in which the soldier's turn to be told comes
    // three times.
    return soldier.coolTicks > pause - kStrikeShows;
}

// Health goes out as a share of 255, rounded down: 300 of 400 gives 191. `mostHealth` must not be
// 0.
BfNpcState StateOf(const BfSoldier& soldier, const BattlefieldRules& rules) {
    // Kind, team and the elite mark share one byte, so the kinds have to stay clear of both bits.
    const int elite = soldier.kind == BfCodes::BK_ELITE ? BfNpcState::kEliteBit : 0;
    const int team = soldier.team == 1 ? BfNpcState::kTeamBit : 0;
    return {.id = Fit<std::int16_t>(soldier.id),
            .kindAndTeam = Fit<std::uint8_t>(soldier.kind | team | elite),
            .x = ToBfUnits(soldier.place.x),
            .z = ToBfUnits(soldier.place.z),
            .health = Fit<std::uint8_t>(soldier.health * 255 / soldier.mostHealth),
            .act = Fit<std::uint8_t>(HasJustStruck(soldier, rules) ? 1 : 0),
            .yaw = soldier.yaw};
}

/// Gives what is new, and remembers it.
template <class Told>
std::optional<Told> News(Told& last, Told now, bool tellsAll) {
    // When nothing is given, `last` already equals `now`, so it holds what was told either way.
    if (!tellsAll && now == last) {
        return std::nullopt;
    }
    last = now;
    return now;
}

bool IsOwn(const Battleground& ground, int code, const RoomHero& viewer) {
    const auto building = std::ranges::find(ground.buildings, code, &BfBuilding::Code);
    return building != ground.buildings.end() && building->plan.team == viewer.Team();
}

}  // namespace

void BfReport::Draw(const BfView& view, const Field& field, const BfStanding& standing) {
    DrawState(view, standing);
    DrawStructures(view.ground);
    DrawSoldiers(view.ground);
    DrawHeroes(field);
    DrawBoard(view, field, standing.phase == BfCodes::OVER);
    TakeEvents(view.ground);
    tail_.sacks = view.carts.Sacks();
    // Cleared last, since the structures, the heroes and the board all read it above.
    tellsAll_ = false;
}

void BfReport::DrawState(const BfView& view, const BfStanding& standing) {
    const std::array<BfTeam, 2>& teams = view.ground.teams;
    tail_.state = {.bfPhase = standing.phase,
                   .bfLeft = Fit<std::int16_t>(standing.secondsLeft),
                   .bfS0 = Fit<std::int16_t>(teams[0].points),
                   .bfS1 = Fit<std::int16_t>(teams[1].points),
                   .bfWin = Fit<std::uint8_t>(standing.winner),
                   .bfWinReason = standing.reason};
    // The hall is told as open for as long as the general is away, cut to what is left of the
    // match: 40 seconds away with 25 left gives 25. Without a broken gate it is 0. `bfLeft` has to
    // be filled in before this.
    for (const int team : {0, 1}) {
        const std::int16_t away = ToSeconds(view.generals.AwayTicks(team));
        tail_.state.bfGenBack.at(team) = away;
        // The match may end before the hall closes.
        tail_.state.bfHallOpen.at(team) =
            HasBrokenGate(view.ground, team) ? std::min(away, tail_.state.bfLeft) : std::int16_t{0};
    }
}

/// What does not fit waits for the next tick.
void BfReport::TakeEvents(Battleground& ground) {
    const std::size_t count = std::min(ground.events.size(), BfTail::kMostEvents);
    const auto end = ground.events.begin() + static_cast<long>(count);
    tail_.events.assign(ground.events.begin(), end);
    ground.events.erase(ground.events.begin(), end);
}

void BfReport::DrawStructures(const Battleground& ground) {
    std::vector<BfStructureState> structures;
    for (const BfBuilding& building : ground.buildings) {
        const int flags = (building.Stands() ? 0 : BfStructureState::DEAD) |
                          (building.isOpen ? BfStructureState::ATTACKABLE : 0) |
                          (building.wasHit ? BfStructureState::HIT : 0);
        structures.push_back(
            {.id = building.plan.id, .hp = building.health, .flags = Fit<std::uint8_t>(flags)});
    }
    tail_.structures = News(structures_, std::move(structures), tellsAll_);
}

void BfReport::DrawSoldiers(const Battleground& ground) {
    tail_.npcs.emplace();
    tail_.fronts.emplace().fill(BfTail::kNoFront);
    for (const BfSoldier& soldier : ground.soldiers) {
        const BfNpcState state = StateOf(soldier, ground.rules);
        // Consecutive ids fall into different thirds: tick 10 is the turn of ids 2, 5 and 8. The
        // front below still counts each marching soldier in every tick.
        if ((ground.tick + soldier.id) % kSoldierTurns == 0) {
            tail_.npcs->push_back(state);
        }
        if (soldier.kind < BfCodes::BK_CART) {
            // Team 0 marches towards greater x, so its front is its greatest x, and team 1's is
            // its smallest. The first soldier replaces `kNoFront`, which must not enter the
            // comparison.
            std::int16_t& front = tail_.fronts->at(BfMap::LaneOf(soldier.team, soldier.lane));
            front = front == BfTail::kNoFront ? state.x
                    : soldier.team == 0       ? std::max(front, state.x)
                                              : std::min(front, state.x);
        }
    }
}

void BfReport::DrawHeroes(const Field& field) {
    std::vector<BfHeroExtra> heroes;
    for (const RoomHero& hero : field.heroes) {
        // A bot is marked only if it has an account number; one with account 0 is not.
        const bool isHeld = hero.isBot && hero.who.account != 0;
        heroes.push_back({.ent = hero.ent,
                          .maxHp = Fit<std::int16_t>(hero.maxHealth),
                          .flags = isHeld ? BfHeroExtra::kHeldByMachine : std::uint8_t{0}});
    }
    tail_.heroes = News(heroes_, std::move(heroes), tellsAll_);
}

/// The last blow may change who is first, and everybody reads the board when the match is over.
void BfReport::DrawBoard(const BfView& view, const Field& field, bool isOver) {
    // Emptied first, so that `Write` adds no board in ticks that bring none.
    board_.reset();
    if (tellsAll_ || isOver || view.ground.tick % kBoardTicks == 0) {
        board_ = News(lastBoard_, view.ledger.Board(view.ground, field), tellsAll_);
    }
}

void BfReport::Write(const BfView& view, const RoomHero& viewer, Packet& snapshot) const {
    const BfRecord& record = view.ledger.Of(viewer.ent);
    // A copy, since what follows differs by viewer and `tail_` has to serve the next one too.
    BfTail tail = tail_;
    for (BfEvent& event : tail.events) {
        if (event.type == BfCodes::BE_BDOWN && IsOwn(view.ground, event.b, viewer)) {
            event.value = 0;  // the points are the other side's
        }
    }
    BfState& state = tail.state;
    state.bfQl = Fit<std::int16_t>(record.supplies);
    state.bfPot = Fit<std::uint8_t>(viewer.mover.pot);
    state.bfScr = Fit<std::uint8_t>(viewer.mover.scr);
    state.bfPotCd = Fit<std::int16_t>(viewer.mover.potCd);
    state.bfSpd = Fit<std::int16_t>(viewer.mover.spd);
    state.bfDeadT = Fit<std::int16_t>(viewer.downTicks);
    state.bfMaxHp = Fit<std::int16_t>(viewer.maxHealth);
    state.bfTeam = Fit<std::uint8_t>(viewer.Team());
    state.bfMana = Fit<std::uint8_t>(record.mana);
    state.bfManaCd = Fit<std::int16_t>(record.manaCdTicks);
    state.bfK = Fit<std::uint8_t>(record.kills);
    state.bfD = Fit<std::uint8_t>(record.deaths);
    state.bfA = Fit<std::uint8_t>(record.assists);

    snapshot.Write(static_cast<std::uint8_t>(BfCodes::TAIL_STATE));
    WriteBfTail(snapshot, tail);
    // The board follows the tail under a mark of its own, and only when this tick has one.
    if (board_) {
        snapshot.Write(static_cast<std::uint8_t>(BfCodes::TAIL_GLORY));
        WriteRoomList(snapshot, *board_);
    }
}

}  // namespace Orvessa::Keepwright::Server
