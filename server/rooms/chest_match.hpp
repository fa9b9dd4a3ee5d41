// The 3v3 match: in each of two rounds, one team carries chests out of the other's store.
#pragma once

#include <array>
#include <set>

#include "net/wire/rooms/snapshot.hpp"
#include "server/frame/realm.hpp"
#include "server/rooms/chest.hpp"
#include "server/rooms/mode.hpp"
#include "server/rooms/rules.hpp"

namespace Orvessa::Keepwright::Server {

struct MatchResult {
    RoomKey key;
    std::optional<int> winner;    ///< none after a draw
    std::array<int, 2> chests{};  ///< that each team has taken
    RoomTeams players;
    std::set<AccountId> away;  ///< who of them had left too long before the end to be paid
};

/// Found at `realm.State<MatchEvents>()`.
struct MatchEvents {
    /// A match that the server had arranged is over.
    Listeners<Realm&, const MatchResult&> ended;
    /// A player takes a seat in a room of any mode, and had none there.
    Listeners<Realm&, AccountId, const RoomKey&> entering;
    /// A player has left a match that keeps his place for so many seconds, or to its end.
    Listeners<Realm&, AccountId, const RoomKey&, std::optional<double>> left;
    /// A match that kept a player's place is over, without him.
    Listeners<Realm&, AccountId> missed;
};

/// The second attack wins as soon as it has taken more chests than the first.
class ChestMatch : public RoomMode {
public:
    enum class Kind {
        Open,      ///< begins anew when it is over
        Arranged,  ///< is played once
    };

    /// For `RoomModes`.
    static NewRoom Open(Realm& realm, const RoomKey& key);

    ChestMatch(RoomKey key, const ChestMatchRules& rules, Kind kind)
        : key_(std::move(key)), rules_(rules), kind_(kind) {}

    Seats SeatRules() const override {
        return {.teamSize = rules_.teamSize, .botAfterSeconds = rules_.botAfterSeconds};
    }
    /// An arranged match is played to its end, and each of its players hears of it.
    bool KeepsSeat(bool /*hasLeft*/) const override {
        return kind_ == Kind::Arranged && ForgivesLeaving();
    }
    bool ForgivesLeaving() const override { return state_.taPhase != ChestMatchState::OVER; }
    void Advance(Field& field) override;
    void Fell(Field& field, RoomHero& victim) override { chest_.CarrierFell(field, victim); }
    BotAim AimOf(const Field& field, const RoomHero& bot) const override {
        return chest_.AimOf(field, bot);
    }
    RoomObjective Objective() const override;
    void WriteTails(const Field& field, const RoomHero& viewer, Packet& snapshot) override;

    ChestMatchState State() const;

private:
    void Enter(ChestMatchState::Phase phase, double seconds);
    void GoOn(Field& field);
    void Begin(Field& field);
    void Prepare(Field& field, int round, int attackers);
    void EndRound(Field& field);
    void EndMatch(Field& field);
    /// Nobody acts while the match waits.
    void Hold(Field& field) const;
    bool IsDecided() const;

    const RoomKey key_;
    const ChestMatchRules rules_;
    const Kind kind_;
    ChestMatchState state_{.taPhase = ChestMatchState::OVER, .taWin = ChestMatchState::kDraw};
    bool hasBegun_ = false;
    int ticksLeft_ = 0;  ///< of the phase
    std::array<int, 2> taken_{};
    Chest chest_{MpPoint()};
};

}  // namespace Orvessa::Keepwright::Server
