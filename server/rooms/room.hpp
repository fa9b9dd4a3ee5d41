// One running room: who sits in it, and its ticks.
#pragma once

#include <deque>
#include <optional>

#include "net/wire/rooms/requests.hpp"
#include "server/frame/clock.hpp"
#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

/// A hero moves once for each input, in order, and never without one: so the client can foretell
/// it. Each tick earns a player one step. Steps that a slow link leaves unused are saved, up to a
/// limit, and spent a few a tick; sending more inputs than that gains nothing. What a long halt of
/// the link leaves over is skipped: the player would feel it as a lag for the rest of the match.
class InputQueue {
public:
    static constexpr int kMostSteps = 30;
    static constexpr std::size_t kMostWaiting = 64;
    static constexpr std::size_t kLongBacklog = 15;  ///< half a second

    void Take(const RoomInput& input);
    void EarnStep();
    /// The next input, if there is a step for it.
    std::optional<RoomInput> Next();

    int LastApplied() const { return lastApplied_; }
    int LastSeen() const { return lastSeen_; }

    /// A new connection begins its count anew.
    void Restart() { *this = InputQueue(); }

private:
    std::deque<RoomInput> waiting_;
    int steps_ = 0;
    int lastSeen_ = 0;
    int lastApplied_ = 0;
};

/// Orders wait for the next ticks, as inputs do, and each tick takes a few: whoever sends thousands
/// holds up himself, and not the server. A whole army can be ordered about at once.
class CommandQueue {
public:
    static constexpr std::size_t kMostWaiting = 1024;
    static constexpr int kMostATick = 8;

    /// Those that find no room are lost.
    void Take(const RoomCommand& command);
    std::optional<RoomCommand> Next();

private:
    std::deque<RoomCommand> waiting_;
};

/// A place at the controls of one hero.
struct Seat {
    std::uint8_t ent = 0;
    AccountId account = 0;  ///< 0 for a bot's own seat
    int peer = 0;           ///< the player's connection; 0 while it is lost, and a bot stands in
    bool resumed = false;   ///< the player came back to it
    bool hasLeft = false;   ///< the player is away on purpose
    InputQueue inputs;
    CommandQueue commands;
    Bot bot;
    int awayTicks = 0;    ///< since its player was last at the controls
    int absentTicks = 0;  ///< of those, the ones for which nobody keeps the seat
    bool namesAreDue = true;
    std::int64_t mayChatMs = 0;  ///< the ticker's time from which its player may speak again

    bool IsPlayed() const { return peer != 0; }
};

struct RoomSettings {
    int number = 0;  ///< from 1
    RoomKey key;
    std::uint64_t seed = 0;
    int graceTicks = 0;                ///< for which the seat of a lost player is kept
    int mostAwayTicks = 0;             ///< see `RoomHero::isLongAway`
    std::vector<HeroIdentity> bots{};  ///< to choose from
};

/// Inputs in, snapshots out. It knows no socket and no database, and repeats itself exactly for the
/// same seed and inputs.
class Room {
public:
    Room(NewRoom opened, RoomSettings settings);
    Room(const Room&) = delete;

    const RoomKey& Key() const { return settings_.key; }
    const Field& TheField() const { return field_; }
    const RoomMode& Mode() const { return *mode_; }
    /// See `NewRoom`.
    double Weight() const { return weight_; }
    bool IsUnofficialWar() const { return weight_ >= RoomWeight::kWar; }

    // ---- Seats. A pointer to one is good until the room advances.

    const std::list<Seat>& Seats() const { return seats_; }
    /// Null for an account without a seat.
    Seat* SeatOf(AccountId account);
    bool HasPlaceFor(AccountId account);
    int TeamOf(const Seat& seat) const { return field_.Find(seat.ent)->Team(); }
    /// To be called before `Join`, inside a transaction.
    void Expect(Realm& realm, AccountId account) { mode_->Expect(realm, account); }
    /// Gives a player the seat that it had, or a new one. A bot makes way.
    Seat& Join(const HeroIdentity& player, int peer);
    /// Gives the seat up.
    void Leave(AccountId account);
    /// The player goes; the mode may keep the seat, and keeps it longer for whoever has not gone
    /// `elsewhere`.
    void StepOut(AccountId account, bool elsewhere = false);
    /// A seat of a match that goes on is kept for a player who is away.
    bool WaitsFor(AccountId account);
    /// Its player has left a match that waits for him only a little. Until then his hero stands
    /// where he is, and nobody can harm him. He first takes home what he carries.
    bool IsAwaited(const Seat& seat) const;
    void LinkLost(int peer);
    /// No player has a seat, not even one whose link is lost.
    bool IsAbandoned() const;

    // ---- Play

    void Command(const Seat& sender, const RoomCommand& command);
    /// One tick.
    void Advance();
    /// What must be stored before the snapshots of this tick leave.
    std::vector<std::function<void(Realm&)>> TakeDeeds() { return std::exchange(field_.deeds, {}); }

    // ---- Messages

    Packet Joined(const Seat& seat) const;
    struct Letter {
        int peer = 0;
        Packet message;
    };
    /// One for every player whose link holds.
    std::vector<Letter> Snapshots(const Ticker::Tick& tick);

private:
    Seat& AddSeat(const HeroIdentity& who, int team);
    void RemoveSeat(const Seat& seat);
    void MakeNamesDue();
    int CountIn(int team, bool onlyPeople) const;
    int SmallerTeam(bool onlyPeople) const;

    Packet SnapshotFor(Seat& seat, const Ticker::Tick& tick) const;

    void Obey(Seat& seat);
    void Move(Seat& seat);
    void SeeOffTheLost();
    void FillUpWithBots();
    const HeroIdentity& ChooseBot();

    int TeamFor(AccountId account) const;

    RoomSettings settings_;
    const std::optional<RoomTeams> teams_;
    const double weight_;
    Field field_;
    std::unique_ptr<RoomMode> mode_;
    std::list<Seat> seats_;
    int waitedTicks_ = 0;  ///< for people, while places are free
};

}  // namespace Orvessa::Keepwright::Server
