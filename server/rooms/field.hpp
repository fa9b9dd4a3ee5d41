// The field of a room: its arena, the heroes on it, and how they fight. Every mode shares it.
#pragma once

#include <array>
#include <functional>
#include <list>
#include <optional>
#include <string>
#include <vector>

#include "core/numbers.hpp"
#include "core/random.hpp"
#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/requests.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "server/frame/peers.hpp"
#include "server/rooms/help.hpp"
#include "sim/hero/self_cast.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server {

/// A skill in one of the four slots. The slot decides shape, reach and how long it locks its
/// caster. Where heroes are equal, it decides damage and cooldown of a striking skill, too.
struct RoomSkill {
    std::string id;
    Data::ZarnHeroSlot cast;

    /// It strikes nobody.
    bool Helps() const { return !id.empty() && !Sim::Strikes(cast); }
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

/// What a blow does to a foe that is no hero.
struct RoomHarm {
    int damage = 0;                    ///< where heroes are equal
    float strength = 1.0f;             ///< of its hero just now, which `damage` has in it
    const RoomSkill* skill = nullptr;  ///< null for an attack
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
    /// And nobody has been for so long that a match pays its player nothing if it ends now.
    bool isLongAway = false;
    /// Its player has gone out and may come back. Until his place is given up he has not left.
    bool isAwaited = false;
    ZarnMpCore::Mover mover;
    int maxHealth = ZarnMpCore::HP;
    int health = ZarnMpCore::HP;
    int downTicks = 0;      ///< until it stands up again; 0 while it lives
    int shieldedTicks = 0;  ///< it cannot be hurt just after it has stood up
    /// No blow meets it while it dashes. The room counts them: the mover stands still when no
    /// inputs come.
    int dodgeTicks = 0;
    Help help;
    int lock = 0;  ///< the code of the target that its blows prefer; 0 is none
    int act = ZarnMpCore::Fired::kNothing;
    int actAge = 0;
    std::vector<Blow> blows;
    /// Ticks of the room until the lock of the last blow is over. The mover counts its own inputs,
    /// and several of them may come in one tick.
    int busyTicks = 0;

    int Team() const { return mover.team; }
    bool IsDown() const { return downTicks > 0; }
    bool IsDodging() const { return dodgeTicks > 0; }
    /// Soldiers and bots leave anybody else alone.
    bool CanBeHurt() const { return !IsDown() && shieldedTicks == 0; }
    MpPoint Place() const { return mover.Place(); }
    /// The skill that was fired; null for anything else, and for an empty slot.
    const RoomSkill* SkillOf(int fired) const;
};

/// What a bottle of mana does to the skills.
void HalveCooldowns(RoomHero& hero);

/// What so much damage takes of the hero, past its shield. Below 0 the hero has got up again.
int Take(RoomHero& hero, float damage);

/// `Take` for a blow from nobody knows where, which a hero who returns blows feels less.
int Withstand(RoomHero& hero, int damage);

/// How `Field::heal` works where a hero has no health but the field's.
int HealInPoints(RoomHero& hero, float share);

struct Realm;

/// A plain value, the same for the same seed and inputs.
class Field {
public:
    /// Without an arena, the open one of `ZarnMpCore`.
    Field(std::optional<RoomArena> arena, std::uint64_t seed)
        : arena(std::move(arena)), random(seed) {}

    std::optional<RoomArena> arena;
    Random random;
    /// Skills have the cooldowns that their heroes have learned. Elsewhere those that strike have
    /// their slots'.
    bool usesOwnStrength = false;
    std::list<RoomHero> heroes;     ///< a pointer to one is good until it leaves
    std::vector<RoomEvent> events;  ///< of this tick

    const ZarnMpGrid* Grid() const { return arena ? &arena->grid : nullptr; }
    /// Where a team starts, and takes the chest to.
    MpPoint HomeOf(int team) const;
    MpPoint Centre() const;

    RoomHero& Add(HeroIdentity who, int team);
    void Remove(int ent);
    /// Null for the number of nobody.
    RoomHero* Find(int ent);
    const RoomHero* Find(int ent) const;
    /// Of those who can be hurt just now; null when there is none.
    const RoomHero* NearestFoe(const RoomHero& hero) const;

    /// Moves a hero by one input, and starts what that fires.
    void Step(RoomHero& hero, const RoomInput& input);
    /// Lets the blows land and the fallen stand up.
    void Advance();
    /// Takes health, and lets the hero fall when none is left.
    void Hurt(RoomHero& victim, int source, int damage);
    /// Hurts without an event, for a mode that tells of the damage in its own way.
    void HurtQuietly(RoomHero& victim, int source, int damage);
    /// Puts a hero back to its home, well and ready.
    void Revive(RoomHero& hero);
    /// Until the next tick, in which it is to be called again.
    void ShieldEverybody();
    /// A person is at the controls of one of its heroes.
    bool IsPlayed() const;

    void Announce(RoomEvent event);
    /// Something befalls a hero that its players can read.
    void TellStatus(int source, const RoomHero& hero, MpCodes::Status status, int extra = 0);

    /// Keeps something in the database before this tick's snapshots leave, so that whatever a
    /// player has been shown is safe. When it fails, the room closes.
    void Store(std::function<void(Realm&)> deed) { deeds.push_back(std::move(deed)); }
    std::vector<std::function<void(Realm&)>> deeds;

    /// Raised when a hero falls.
    std::function<void(RoomHero& victim)> onFallen = [](RoomHero&) {};
    /// Asks for the hero's foes that are no heroes.
    std::function<std::vector<RoomTarget>(const RoomHero&)> otherFoes = [](const RoomHero&) {
        return std::vector<RoomTarget>();
    };
    /// Raised when one of them is struck.
    std::function<void(RoomHero& source, const RoomTarget& target, const RoomHarm& harm)> onStruck =
        [](RoomHero&, const RoomTarget&, const RoomHarm&) {};
    /// Gives a hero that share of its full health, and how much it is to its player.
    std::function<int(RoomHero&, float share)> heal = HealInPoints;

private:
    void Pace(RoomHero& hero, int fired) const;
    void Begin(RoomHero& hero, int fired, int seq);
    std::vector<RoomTarget> FoesWithin(const RoomHero& source, const Blow& blow) const;
    void Land(RoomHero& source, const Blow& blow);
    void CastOnSelf(RoomHero& hero, const RoomSkill& skill);
    void Strike(RoomHero& source, const Blow& blow, RoomHero& victim);
    void Afflict(const RoomHero& source, const RoomSkill& skill, RoomHero& victim);

    std::uint8_t FreeEntity();

    std::uint8_t lastEntity_ = 0;
    int lastStamp_ = 0;
};

// ---- What the soldiers and monsters of all modes have in common

/// A direction in 256ths of a turn: 0 is +z, and 64 is +x.
std::uint8_t ToYaw(MpPoint way);

/// Where a creature is after one tick. It walks along whatever is in the way; `speed` is in metres
/// a second.
MpPoint WalkToward(const Field& field, int team, MpPoint from, MpPoint target, float speed);

/// The beat of the rooms.
constexpr int ToTicks(double seconds) {
    return ToInt(seconds / ZarnMpCore::DT);
}

}  // namespace Orvessa::Keepwright::Server
