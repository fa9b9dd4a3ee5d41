// The attack button: a press orders one strike, and holding it goes on from target to target.
// Until the blade lands, the attack goes before the joystick.
#pragma once

#include <optional>

#include "combat/controls/targeting.hpp"

namespace Orvessa::Keepwright::Combat {

class AttackButton {
public:
    AttackButton(HeroLink& link, MoveSender& moves, ModeKeeper& mode, Targeting& targeting)
        : link_(link), moves_(moves), mode_(mode), targeting_(targeting) {}

    void Reset();

    /// `push` is how far the joystick is pushed, from 0 to 1.
    void MobAttackPress(const Sim::Unit& hero, float push);
    /// The joystick stays held back a moment longer, unless the finger was only lost.
    void Release();
    void LetGo();
    /// Every frame.
    void Tick(const Sim::Unit& hero, float push);

    bool atkHeld = false;
    bool atkWaiting = false;  ///< for the joystick to be eased

private:
    /// A press whose first swing has not shown yet.
    struct Press {
        float at = 0;
        int swings = 0;  ///< begun by then
    };
    /// An order that waits for the swing under way to land.
    struct QueuedOrder {
        int building = -1;
        int contacts = 0;
        float until = 0;
    };

    /// `manner` is for the log.
    void DoAttack(const Sim::Unit& hero, std::string_view manner);
    void DoAttackTo(const Sim::Unit& hero, const AttackChoice& choice, std::string_view manner);
    bool QueueBehindSwing(const Sim::Unit& hero, int building);
    void OpenWindow();
    void HoldJoystickFor(float seconds);

    void SendQueued(const Sim::Unit& hero);
    void AwaitContact(const Sim::Unit& hero);
    void FollowHold(const Sim::Unit& hero);
    void KeepStriking(const Sim::Unit& hero, float push);
    void MeasureSwing();

    HeroLink& link_;
    MoveSender& moves_;
    ModeKeeper& mode_;
    Targeting& targeting_;

    std::optional<Press> press_;
    std::optional<QueuedOrder> queued_;
    std::optional<int> atkHoldB_;  ///< struck without limit while the button is held
    float lastRetarget_ = -9;
    bool atkWaitContact_ = false;
    bool wasIdle_ = false;       ///< the hero, a frame ago
    int atkContact0_ = 0;        ///< the figure's count of contacts when the order went out
    std::optional<int> atkMx0_;  ///< that of its swings, until the ordered one begins
};

}  // namespace Orvessa::Keepwright::Combat
