// The chest that the duel and the 3v3 match are fought for.
#pragma once

#include "server/rooms/bot.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {

/// The chest appears in one place, is picked up by whoever comes near, and counts when it is
/// brought home. Its carrier drops it on falling.
class Chest {
public:
    /// Lays a new chest there.
    explicit Chest(MpPoint source) : source_(source), place_(source) {}

    /// This chest and the next ones lie there. With a team, only its heroes can carry them.
    void MoveTo(MpPoint source, std::optional<int> takers = std::nullopt);

    /// Gives the team that has just delivered it.
    std::optional<int> Advance(Field& field);
    void CarrierFell(Field& field, RoomHero& victim);

    /// What a bot does about it: fetch it, bring it home, hunt its carrier, or guard a friend's.
    BotAim AimOf(const Field& field, const RoomHero& bot) const;

    /// Fills in all but the scores.
    void Describe(RoomObjective& objective) const;

private:
    void Wait(Field& field);
    void LetPickUp(Field& field);
    std::optional<int> Follow(Field& field);
    void Drop(MpPoint place);
    bool MayTake(const RoomHero& hero) const { return !takers_ || *takers_ == hero.Team(); }

    MpPoint source_;
    MpPoint place_;
    std::optional<int> takers_;
    MpCodes::Chest state_ = MpCodes::CHEST_LIES;
    int carrier_ = 0;  ///< an entity
    int ticks_ = 0;    ///< until a new one appears, or until a dropped one can be taken
};

}  // namespace Orvessa::Keepwright::Server
