// What tells one kind of room from another.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "net/wire/rooms/modes.hpp"
#include "server/rooms/bot.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {

/// "ttt3_42@ttt" is the instance "ttt3_42" of the mode "ttt": see `GameMode`.
struct RoomKey {
    std::string instance;
    std::string mode;
    bool inWorld = false;  ///< the room is shown inside the town's 3D scene

    static RoomKey Parse(const RoomJoin& join);
    std::string Text() const { return mode.empty() ? instance : instance + "@" + mode; }
    bool operator==(const RoomKey&) const = default;
};

/// The team of each player.
using RoomTeams = std::map<AccountId, int>;

/// What a player orders beside his moves: an operation, of the mode's own but for `CMD_LOCK`, and
/// all else in one number.
struct RoomCommand {
    std::int32_t operation = 0;
    std::int32_t value = 0;
};

/// The rules of one room. The room itself moves the heroes, lets them fight and seats the players.
class RoomMode {
public:
    virtual ~RoomMode() = default;

    /// How many heroes a team has, and how long the room waits for people before bots fill it up.
    struct Seats {
        int teamSize = 1;
        double botAfterSeconds = 0.0;
    };
    virtual Seats SeatRules() const = 0;

    /// A player is about to sit down, perhaps again: the moment to look up in the database what the
    /// mode must know.
    virtual void Expect(Realm& /*realm*/, AccountId /*account*/) {}

    /// Newcomers get a room of their own.
    virtual bool IsOver() const { return false; }
    /// A bot plays on for a player who has left, or whose link is lost, for as long as this holds.
    virtual bool KeepsSeat(bool /*hasLeft*/) const { return false; }

    /// Whoever leaves such a match can still come back for `linkGraceSeconds`, as after a lost
    /// link: one touch of a button is easily made by mistake.
    virtual bool ForgivesLeaving() const { return false; }

    /// After the heroes have moved and fought in this tick.
    virtual void Advance(Field& field) = 0;
    virtual void Fell(Field& /*field*/, RoomHero& /*victim*/) {}
    virtual BotAim AimOf(const Field& /*field*/, const RoomHero& bot) const {
        return {.place = bot.Place()};
    }
    /// What a hero does in this tick while nobody is at its controls.
    virtual ZarnMpCore::Input PlayBot(Field& field, const RoomHero& hero, Bot& bot) {
        return bot.Think(field, hero, AimOf(field, hero));
    }

    /// The foes of a hero that are no heroes, such as monsters. Their codes are the mode's own.
    virtual std::vector<RoomTarget> OtherFoes(const Field& /*field*/, const RoomHero& /*hero*/) {
        return {};
    }
    /// One of those was struck.
    virtual void Struck(Field& /*field*/, RoomHero& /*source*/, const RoomTarget& /*target*/,
                        const RoomHarm& /*harm*/) {}

    /// Heroes fight with what they have learned and wear. Elsewhere all are equal.
    virtual bool UsesOwnStrength() const { return false; }
    /// Gives a hero that share of its full health, and how much it is to its player.
    virtual int Heal(Field& /*field*/, RoomHero& hero, float share) {
        return HealInPoints(hero, share);
    }

    virtual RoomObjective Objective() const { return {}; }
    /// What `ROOM_JOINED` says of the arena beyond its grid: a tag, and what its reader expects.
    virtual void WriteMap(const Field& /*field*/, Packet& /*joined*/) {}
    /// Each tail begins with its tag. The client needs a reader for it.
    virtual void WriteTails(const Field& /*field*/, const RoomHero& /*viewer*/,
                            Packet& /*snapshot*/) {}
    /// Ignore whatever is not allowed.
    virtual void Command(Field& /*field*/, RoomHero& /*sender*/, const RoomCommand& /*command*/) {}
};

/// What a tick of a room costs beside that of a war, as the benchmarks measure them.
namespace RoomWeight {
inline constexpr double kWar = 1.0;
inline constexpr double kBattlefield = 0.35;
inline constexpr double kChestMatch = 0.01;
}  // namespace RoomWeight

struct NewRoom {
    std::optional<RoomArena> arena;
    std::unique_ptr<RoomMode> mode;
    std::optional<RoomTeams> teams;  ///< lets in only these players
    /// Counts against the budget of `Rooms`: 0 for a match that people have registered or searched
    /// for.
    double weight = 0.0;
};

/// The modes by the key of their `GameMode`. Found at `realm.State<RoomModes>()`; a topic adds its
/// own when installed.
struct RoomModes {
    /// Gives no mode when there is no such room.
    using Open = std::function<NewRoom(Realm&, const RoomKey&)>;
    std::map<std::string_view, Open> byName;
};

}  // namespace Orvessa::Keepwright::Server
