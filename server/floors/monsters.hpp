// The monsters of one floor: they roam around, chase a hero whom they see, and strike.
#pragma once

#include "net/wire/rooms/tower.hpp"
#include "server/floors/rules.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {

struct Monster {
    static constexpr int kFirstCode = 1000;

    int id = 0;
    int kind = 0;
    bool isElite = false;
    bool isBoss = false;
    MpPoint home;
    MpPoint place;
    MpPoint goal;  ///< where it walks while it sees nobody
    std::uint8_t yaw = 0;
    float mostHealth = 0.0f;
    float health = 0.0f;
    int damage = 0;
    int coolTicks = 0;    ///< until it strikes again
    int strikeTicks = 0;  ///< for which its last blow still shows
    int stunTicks = 0;    ///< it does nothing
    int rootTicks = 0;    ///< it stays where it is
    int slowTicks = 0;
    int weakTicks = 0;
    float weakness = 0.0f;    ///< of its damage, while `weakTicks` last
    bool isAngry = false;     ///< it was struck, and gives chase however far off the hero is
    bool wasMourned = false;  ///< its death has been told

    bool Lives() const { return health > 0.0f; }
    /// What its blow takes just now.
    int Harm() const;
    /// Lays on it whatever a skill does beyond its damage.
    void Suffer(const Data::ZarnHeroSlot& skill);
    TowerMonster State() const;
};

class Monsters {
public:
    /// They suit a hero of that strength. The rules must outlive it.
    Monsters(const TowerFightRules& rules, const TowerFloorPlan& plan, int strength)
        : rules_(rules), plan_(plan), strength_(static_cast<float>(strength)) {}

    const std::vector<Monster>& All() const { return all_; }
    Monster* Find(int code);
    std::vector<RoomTarget> Targets() const;
    const MonsterRank& RankOf(const Monster& monster) const;

    /// Moves them all. Gives those that strike the hero in this tick.
    std::vector<Monster*> Advance(Field& field, const RoomHero& hero);
    /// Fills the places of the dead, not far from the hero. A boss comes when it is `bossIsDue`.
    void Replace(Field& field, const RoomHero& hero, bool bossIsDue);

private:
    void Add(Field& field, MpPoint place, bool isBoss);
    MpPoint PlaceNear(Field& field, const RoomHero& hero) const;
    MpPoint FreePlace(Field& field, MpPoint around, float nearest, float farthest) const;
    void Roam(Field& field, Monster& monster) const;
    void MakeRoom(const Field& field, const RoomHero& hero, Monster& monster) const;
    float RadiusOf(const Monster& monster) const;
    float SpeedOf(const Monster& monster) const;
    bool Hunt(const Field& field, const RoomHero& hero, Monster& monster) const;

    const TowerFightRules& rules_;
    const TowerFloorPlan& plan_;
    const float strength_;
    std::vector<Monster> all_;
    int lastId_ = 0;
    int waitTicks_ = 0;  ///< until the next one comes
};

}  // namespace Orvessa::Keepwright::Server
