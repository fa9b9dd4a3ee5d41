// One hero of a room, whoever plays it.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "server/frame/peers.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server {

/// A skill in one of the four slots. The slot decides reach and damage; the skill itself may also
/// stun or slow whom it strikes.
struct RoomSkill {
    std::string id;
    int stunTicks = 0;
    int slowTicks = 0;
};

/// Who a hero is to the others.
struct HeroIdentity {
    AccountId account = 0;  ///< 0 for a bot
    std::string name;
    std::string model;  ///< see `Route`
    int level = 1;
    std::array<RoomSkill, ZarnMpCore::kSlots> skills;  ///< without gaps

    bool IsPerson() const { return account != 0; }
    int KnownSkills() const;
};

/// An attack or a skill that has begun and not yet struck.
struct Blow {
    int fired = ZarnMpCore::Fired::kNothing;
    int degrees = 0;  ///< where it goes
    int ticks = 0;    ///< until it strikes
};

/// Somebody or something that a blow can strike.
struct RoomTarget {
    int code = 0;  ///< a hero's entity; beyond those, the mode gives the numbers
    MpPoint place;
    float radius = 0.0f;
    int order = 0;  ///< a blow that strikes only one takes the lowest
};

struct RoomHero {
    std::uint8_t ent = 0;  ///< its number in the room, from 1
    HeroIdentity who;
    bool isBot = false;  ///< nobody is at its controls, if only because a link is lost
    ZarnMpCore::Mover mover;
    int maxHealth = ZarnMpCore::HP;
    int health = ZarnMpCore::HP;
    int downTicks = 0;      ///< until it stands up again; 0 while it lives
    int shieldedTicks = 0;  ///< it cannot be hurt just after it has stood up
    /// No blow meets it while it dashes. The room counts them: the mover stands still when no
    /// inputs come.
    int dodgeTicks = 0;
    int lock = 0;  ///< the code of the target that its blows prefer; 0 is none
    int act = ZarnMpCore::Fired::kNothing;
    int actAge = 0;
    std::vector<Blow> blows;

    int Team() const { return mover.team; }
    bool IsDown() const { return downTicks > 0; }
    bool IsDodging() const { return dodgeTicks > 0; }
    MpPoint Place() const { return mover.Place(); }
};

/// What a bottle of mana does to the skills.
void HalveCooldowns(RoomHero& hero);

}  // namespace Orvessa::Keepwright::Server
