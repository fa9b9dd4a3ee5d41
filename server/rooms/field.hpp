// The field of a room: its arena, the heroes on it, and how they fight. Every mode shares it.
#pragma once

#include <functional>
#include <list>
#include <optional>

#include "core/random.hpp"
#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/requests.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "server/rooms/hero.hpp"

namespace Orvessa::Keepwright::Server {

struct Realm;

/// A plain value, the same for the same seed and inputs.
class Field {
public:
    /// Without an arena, the open one of `ZarnMpCore`.
    Field(std::optional<RoomArena> arena, std::uint64_t seed)
        : arena(std::move(arena)), random(seed) {}

    std::optional<RoomArena> arena;
    Random random;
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
    /// Null when nobody of another team lives.
    const RoomHero* NearestFoe(const RoomHero& hero) const;

    /// Moves a hero by one input, and starts what that fires.
    void Step(RoomHero& hero, const RoomInput& input);
    /// Lets the blows land and the fallen stand up.
    void Advance();
    /// Takes health, and lets the hero fall when none is left.
    void Hurt(RoomHero& victim, int source, int damage);
    /// The same, for a mode that tells of the damage in its own way.
    void HurtQuietly(RoomHero& victim, int source, int damage);
    /// Puts a hero back to its home, well and ready.
    void Revive(RoomHero& hero);

    void Announce(RoomEvent event);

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
    std::function<void(RoomHero& source, const RoomTarget& target, int damage)> onStruck =
        [](RoomHero&, const RoomTarget&, int) {};

private:
    void Begin(RoomHero& hero, int fired, int seq);
    std::vector<RoomTarget> FoesWithin(const RoomHero& source, const Blow& blow) const;
    void Land(RoomHero& source, const Blow& blow);
    void Strike(const RoomHero& source, const Blow& blow, RoomHero& victim);
    void Afflict(const RoomHero& source, const RoomSkill& skill, RoomHero& victim);

    std::uint8_t FreeEntity();

    std::uint8_t lastEntity_ = 0;
    int lastStamp_ = 0;
};

}  // namespace Orvessa::Keepwright::Server
