// The duel: two heroes and one chest, for as long as they like.
#pragma once

#include "server/rooms/chest.hpp"
#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

class Duel : public RoomMode {
public:
    Duel(MpPoint centre, Seats seats) : seats_(seats), chest_(centre) {}

    Seats SeatRules() const override { return seats_; }
    void Advance(Field& field) override;
    void Fell(Field& field, RoomHero& victim) override { chest_.CarrierFell(field, victim); }
    BotAim AimOf(const Field& field, const RoomHero& bot) const override {
        return chest_.AimOf(field, bot);
    }
    RoomObjective Objective() const override;
    /// Either player may begin anew.
    void Command(Field& field, RoomHero& sender, const RoomCommand& command) override;

private:
    const Seats seats_;
    Chest chest_;
    std::array<int, 2> score_{};
};

}  // namespace Orvessa::Keepwright::Server
