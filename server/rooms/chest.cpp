/*
 * Moves the chest through a cycle: it lies, is carried, is gone after a delivery, and lies at its
 * source again. Advance runs the step of the current state, and gives a team only in the tick of a
 * delivery. Two waits share ticks_: the lock after a drop, and the time until a new chest. The
 * fall of a carrier comes from outside the cycle, through CarrierFell.
 */
#include "server/rooms/chest.hpp"

namespace Orvessa::Keepwright::Server {

using namespace ZarnMpCore;

void Chest::MoveTo(MpPoint source, std::optional<int> takers) {
    source_ = source;
    takers_ = takers;
    Drop(source);
    // Undoes the lock that Drop has just set, so that a chest newly laid out can be taken at once.
    ticks_ = 0;
}

std::optional<int> Chest::Advance(Field& field) {
    switch (state_) {
        case MpCodes::CHEST_GONE:
            Wait(field);
            return std::nullopt;
        case MpCodes::CHEST_LIES:
            LetPickUp(field);
            return std::nullopt;
        case MpCodes::CHEST_CARRIED:
            return Follow(field);
    }
    return std::nullopt;
}

void Chest::Wait(Field& field) {
    if (--ticks_ <= 0) {
        Drop(source_);
        ticks_ = 0;
        field.Announce({.kind = MpCodes::EV_CHEST});
    }
}

void Chest::LetPickUp(Field& field) {
    if (ticks_ > 0) {
        --ticks_;
        return;
    }
    // The first hero in the list who is within reach gets it, not the nearest.
    for (RoomHero& hero : field.heroes) {
        if (!hero.IsDown() && MayTake(hero) && Distance(hero.Place(), place_) <= PICK_R) {
            hero.mover.carry = true;
            carrier_ = hero.ent;
            state_ = MpCodes::CHEST_CARRIED;
            field.Announce({.kind = MpCodes::EV_PICK, .source = hero.ent});
            return;
        }
    }
}

std::optional<int> Chest::Follow(Field& field) {
    RoomHero* carrier = field.Find(carrier_);
    // The carrier has left the field, so the chest falls where he was last seen.
    if (carrier == nullptr) {
        Drop(place_);
        return std::nullopt;
    }
    place_ = carrier->Place();
    if (Distance(place_, field.HomeOf(carrier->Team())) > EXTRACT_R) {
        return std::nullopt;
    }
    carrier->mover.carry = false;
    state_ = MpCodes::CHEST_GONE;
    ticks_ = CHEST_RESPAWN;
    field.Announce({.kind = MpCodes::EV_EXTRACT, .source = carrier->ent});
    return carrier->Team();
}

void Chest::CarrierFell(Field& field, RoomHero& victim) {
    if (state_ == MpCodes::CHEST_CARRIED && carrier_ == victim.ent) {
        victim.mover.carry = false;
        Drop(victim.Place());
        field.Announce({.kind = MpCodes::EV_DROP, .source = victim.ent});
    }
}

void Chest::Drop(MpPoint place) {
    place_ = place;
    state_ = MpCodes::CHEST_LIES;
    // No hero has the entity 0, as FreeEntity skips it.
    carrier_ = 0;
    ticks_ = DROP_LOCK;
}

BotAim Chest::AimOf(const Field& field, const RoomHero& bot) const {
    constexpr float kGuardDistance = 2.5f;
    constexpr float kWaitDistance = 3.0f;
    constexpr float kStrikeDistance = 1.2f;
    if (bot.mover.carry) {
        return {.place = field.HomeOf(bot.Team()), .mayChase = false};
    }
    if (state_ == MpCodes::CHEST_LIES) {
        // With 0 the bot walks right onto the chest, and so comes within PICK_R. One who may not
        // take it stands guard.
        return {.place = place_, .near = MayTake(bot) ? 0.0f : kGuardDistance};
    }
    const RoomHero* carrier = field.Find(carrier_);
    if (state_ == MpCodes::CHEST_GONE || carrier == nullptr) {
        return {.place = source_, .near = kWaitDistance};
    }
    return {.place = carrier->Place(),
            .near = carrier->Team() == bot.Team() ? kGuardDistance : kStrikeDistance};
}

void Chest::Describe(RoomObjective& objective) const {
    objective.state = state_;
    objective.carrier = static_cast<std::uint8_t>(carrier_);
    objective.x = place_.x;
    objective.z = place_.z;
}

}  // namespace Orvessa::Keepwright::Server
