/*
 * Runs a match through its phases: PREPARING, PLAYING, SWAPPING, PREPARING, PLAYING, OVER. Advance
 * counts ticksLeft_ down, and at 0 GoOn enters the next phase. A room starts in OVER with no ticks
 * left, so its first tick begins the match. The chest moves on only while PLAYING; in the other
 * phases Hold locks the heroes. After OVER an open match begins anew, while an arranged one
 * reports its result and stays there.
 */
#include "server/rooms/chest_match.hpp"

#include <algorithm>

#include "server/rooms/arranged.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// The longest hold that a snapshot can tell. A longer one is renewed in each tick.
constexpr int kLongestHold = 255;

/// Where the defenders keep the chest, between their home and the middle.
MpPoint StoreOf(MpPoint home, MpPoint middle) {
    // A quarter of the way: with the home at x = -20 and the middle at x = 0, the chest lies at x
    // = -15.
    return home + (middle - home) * 0.25f;
}

}  // namespace

NewRoom ChestMatch::Open(Realm& realm, const RoomKey& key) {
    const RoomRules& rules = RoomRulesOf(realm);
    NewRoom opened;
    if (key.inWorld) {
        opened.arena = ArenaOf(rules.townArena);
    }
    Kind kind = Kind::Open;
    if (GameModes::IsArranged(key.instance)) {
        opened.teams = realm.State<ArrangedMatches>().TakeTeams(realm, key);
        kind = Kind::Arranged;
        if (!opened.teams) {
            return {};  // that match is over
        }
    }
    opened.weight = kind == Kind::Open ? RoomWeight::kChestMatch : 0.0;
    opened.mode = std::make_unique<ChestMatch>(key, rules.chestMatch.AtPace(PaceOf(realm)), kind);
    return opened;
}

void ChestMatch::Advance(Field& field) {
    ticksLeft_ = std::max(ticksLeft_ - 1, 0);
    if (state_.taPhase == ChestMatchState::PLAYING) {
        if (const std::optional<int> team = chest_.Advance(field)) {
            ++taken_.at(*team);
        }
        // Zero makes GoOn end the round in this same tick.
        ticksLeft_ = IsDecided() ? 0 : ticksLeft_;
    }
    if (ticksLeft_ == 0) {
        GoOn(field);
    }
    // Has to come after GoOn: a phase just entered may have revived the heroes, which replaces
    // their movers and the locks in them.
    if (state_.taPhase != ChestMatchState::PLAYING) {
        Hold(field);
    }
}

bool ChestMatch::IsDecided() const {
    // Each team attacks in one round only, so its count in taken_ is that of its round. After 2
    // chests in the first round, the third chest of the second attackers decides.
    return state_.taRound == 2 && taken_.at(state_.taAtt) > state_.taR1;
}

void ChestMatch::GoOn(Field& field) {
    switch (state_.taPhase) {
        case ChestMatchState::PREPARING:
            Enter(ChestMatchState::PLAYING, rules_.roundSeconds);
            break;
        case ChestMatchState::PLAYING:
            EndRound(field);
            break;
        case ChestMatchState::SWAPPING:
            Prepare(field, 2, 1 - state_.taAtt);
            break;
        case ChestMatchState::OVER:
            // An arranged match gets past this once, to begin. When it is over, GoOn still comes
            // here in each tick, and does nothing.
            if (kind_ == Kind::Open || !hasBegun_) {
                Begin(field);
            }
            break;
    }
}

void ChestMatch::Enter(ChestMatchState::Phase phase, double seconds) {
    state_.taPhase = phase;
    ticksLeft_ = ToTicks(seconds);
}

/// The team that attacked last attacks first in the next match.
void ChestMatch::Begin(Field& field) {
    hasBegun_ = true;
    taken_ = {};
    state_.taR1 = 0;
    state_.taWin = ChestMatchState::kUndecided;
    Prepare(field, 1, state_.taAtt);
}

void ChestMatch::Prepare(Field& field, int round, int attackers) {
    state_.taRound = Fit<std::uint8_t>(round);
    state_.taAtt = Fit<std::uint8_t>(attackers);
    chest_.MoveTo(StoreOf(field.HomeOf(1 - attackers), field.Centre()), attackers);
    for (RoomHero& hero : field.heroes) {
        // Also rids a hero of the chest that he carried when the last round ended.
        field.Revive(hero);
    }
    Enter(ChestMatchState::PREPARING, rules_.prepareSeconds);
}

void ChestMatch::EndRound(Field& field) {
    if (state_.taRound == 2) {
        EndMatch(field);
        return;
    }
    // The mark that the other team has to beat in round 2.
    state_.taR1 = Fit<std::uint8_t>(taken_.at(state_.taAtt));
    Enter(ChestMatchState::SWAPPING, rules_.swapSeconds);
}

void ChestMatch::EndMatch(Field& field) {
    Enter(ChestMatchState::OVER, rules_.overSeconds);
    std::optional<int> winner;
    if (taken_[0] != taken_[1]) {
        winner = taken_[1] > taken_[0] ? 1 : 0;
    }
    state_.taWin = Fit<std::uint8_t>(winner.value_or(ChestMatchState::kDraw));
    if (kind_ != Kind::Arranged) {
        return;
    }
    MatchResult result{.key = key_, .winner = winner, .chests = taken_};
    // Players who were long away stay in `players` too; `away` only marks them.
    for (const RoomHero& hero : field.heroes) {
        if (hero.who.IsPerson()) {
            result.players[hero.who.account] = hero.Team();
            if (hero.isLongAway) {
                result.away.insert(hero.who.account);
            }
        }
    }
    // The callback has its own copy of the result, and needs nothing of this room when it runs.
    field.Store([result](Realm& realm) { realm.State<MatchEvents>().ended.Raise(realm, result); });
}

void ChestMatch::Hold(Field& field) const {
    // With no ticks left, an arranged match is over for good and holds everybody anew each tick.
    // Otherwise the hold shrinks with the phase: 600 ticks left give 255, and 40 give 40.
    const int ticks = ticksLeft_ > 0 ? std::min(ticksLeft_, kLongestHold) : kLongestHold;
    for (RoomHero& hero : field.heroes) {
        hero.mover.lck = ticks;
    }
}

RoomObjective ChestMatch::Objective() const {
    RoomObjective objective{.score0 = Fit<std::uint8_t>(taken_[0]),
                            .score1 = Fit<std::uint8_t>(taken_[1])};
    chest_.Describe(objective);
    return objective;
}

ChestMatchState ChestMatch::State() const {
    ChestMatchState state = state_;
    // Only the copy gets the time; state_ is not kept up to date with it.
    state.taLeft = static_cast<std::int16_t>(std::min<int>(ticksLeft_, INT16_MAX));
    return state;
}

void ChestMatch::WriteTails(const Field& /*field*/, const RoomHero& /*viewer*/, Packet& snapshot) {
    snapshot.Write(static_cast<std::uint8_t>(MpCodes::TAIL_CHEST_MATCH));
    WriteLayout(snapshot, State());
}

}  // namespace Orvessa::Keepwright::Server
