// Which building the hero attacks: the player's lock, and the choice made without one.
#pragma once

#include <map>

#include "combat/controls/move_sender.hpp"

namespace Orvessa::Keepwright::Combat {

struct AttackChoice {
    int building = -1;
    std::string_view reason = "khong co";  ///< for the log
};

class Targeting {
public:
    Targeting(HeroLink& link, MoveSender& moves) : link_(link), moves_(moves) {}

    void Reset();

    /// A click on the battle view locks the enemy under it, and attacks it until it falls.
    void WorldTap(Vec2 screenPoint);
    void SetLock(int building, std::string_view manner);
    /// Locks the next building by distance, walls last.
    void CycleTarget(const Sim::Unit& hero);

    /// The lock, the standing order, the present victim, or else the nearest building ahead.
    AttackChoice PickAttackTarget(const Sim::Unit& hero) const;
    /// Orders one strike on that choice. `manner` is for the log.
    void DoAttack(const Sim::Unit& hero, std::string_view manner);
    void DoAttackTo(const Sim::Unit& hero, const AttackChoice& choice, std::string_view manner);

    int lockB = -1;
    int lastAtkB = -1;  ///< of the last order, which went out at `lastAtkSend`
    float lastAtkSend = -9;
    std::string lastIntent;
    std::map<int, float> unreachUntil;  ///< buildings to which no path was found

    int mobAttacks = 0;
    int mobAttackNoTarget = 0;
    int mobOverrides = 0;
    int mobLocks = 0;
    int mobCycles = 0;

private:
    bool Unreach(int building) const;
    float CellDist(const Sim::Unit& hero, int building) const;
    int NearestAhead(const Sim::Unit& hero, float radius) const;
    std::vector<int> AliveWithin(const Sim::Unit& hero, float radius) const;
    void Order(int building, int strikes);

    HeroLink& link_;
    MoveSender& moves_;
};

}  // namespace Orvessa::Keepwright::Combat
