// Which building the hero attacks: the player's lock, and the choice made without one.
#pragma once

#include <map>

#include "combat/controls/picking.hpp"
#include "combat/controls/steering.hpp"

namespace Orvessa::Keepwright::Combat {

struct AttackChoice {
    int building = -1;
    std::string_view reason = "khong co";  ///< for the log
};

class Targeting {
public:
    static constexpr int kUnlimited = 0;  ///< strikes

    Targeting(HeroLink& link, const MoveSender& moves, ModeKeeper& mode)
        : link_(link), moves_(moves), mode_(mode) {}

    void Reset();

    /// A click on the battle view locks the enemy under it, and attacks it until it falls. False
    /// where there is none.
    bool WorldTap(Vec2 screenPoint, Walls walls = Walls::Count);
    void SetLock(int building, std::string_view manner);
    void Unlock();
    /// Locks the next building by distance, walls last.
    void CycleTarget(const Sim::Unit& hero);

    /// The lock, the standing order, the present victim, or else the nearest building ahead.
    AttackChoice PickAttackTarget(const Sim::Unit& hero) const;
    void Order(int building, int strikes);
    /// By now, the hero shows the last order if it has taken it.
    bool HasOrderShown() const;
    /// On touch, the lock if it lies within that reach; otherwise -1.
    int MobLockIn(float reach) const;
    float CellDist(const Sim::Unit& hero, int building) const;

    // Every frame on touch.
    void DropFallenLock();
    /// Notices an order that the hero gave up for want of a path, and shuns that building a while.
    void WatchLastOrder(const Sim::Unit& hero, bool quietly);
    /// The player has sent the hero elsewhere, so the order did not end for want of a path.
    void ForgetLastOrder() { lastAtkB = -1; }
    void Shun(int building, bool quietly);

    int lockB = -1;
    int lastAtkB = -1;  ///< of the last order, which went out at `lastAtkSend`
    float lastAtkSend = -9;
    std::map<int, float> unreachUntil;  ///< buildings to which no path was found

private:
    bool Unreach(int building) const;
    int NearestAhead(const Sim::Unit& hero, float radius) const;
    std::vector<int> AliveWithin(const Sim::Unit& hero, float radius) const;

    HeroLink& link_;
    const MoveSender& moves_;
    ModeKeeper& mode_;
};

}  // namespace Orvessa::Keepwright::Combat
