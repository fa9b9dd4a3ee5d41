// The own hero as the general of the war: the way on which the player has sent him.
#pragma once

#include <vector>

#include "realtime/war/command/orders.hpp"

namespace Orvessa::Keepwright {

class WarGeneral {
public:
    bool kvHeroSel = false;          ///< taps on the ground send him, and no army
    std::vector<MpPoint> kvHeroWay;  ///< what is left of it
    std::optional<MpPoint> post;     ///< he fights near it, and comes back

    /// Deselects all armies for him. Gives what the player is told.
    std::string KvSelectHero(bool on, WarArmies& armies);
    /// Once a frame: an army that the player has selected since then replaces him.
    void YieldTo(const WarArmies& armies);

    /// Gives the enemy at whom he is sent, if there is one.
    std::optional<WarTarget> KvHeroCommand(MpPoint from, MpPoint to, const WarSurroundings& field,
                                           const WarSquads& squads);

    struct Now {
        MpPoint at;
        MpPoint joy;  ///< the stick, as the player holds it
        bool alive = true;
        bool fights = false;  ///< by himself, with an enemy who is near
        const WarMap* map = nullptr;
        std::span<const WarCart> kvCarts;
    };
    struct Steering {
        MpPoint joy;         ///< what the server is to get
        bool mvHas = false;  ///< he is on his way
    };
    /// Once a frame. A stick in use goes before the way, which waits; his fall ends it. After a
    /// fight he goes on from where it led him.
    Steering KvHeroSteer(const Now& now);

    /// Somebody near has hurt him, at that time in seconds. He turns on them for a while, but on
    /// his way only once for each order. False when he was angry already, or does not mind.
    bool KvCounter(float now);
    bool IsAngry(float now) const { return now < kvHurtT; }

private:
    void FollowCart(std::span<const WarCart> kvCarts);
    void FindWayAnew(const Now& now);
    void DropReached(MpPoint at);

    std::optional<WarCart> cart_;  ///< that he is to rob
    bool attacks_ = false;         ///< at an enemy, he has no post
    bool hasStrayed_ = false;      ///< from his way
    float kvHurtT = 0.0f;          ///< until when he is angry
    bool hasTurned_ = false;       ///< on those who hurt him on his way
};

}  // namespace Orvessa::Keepwright
