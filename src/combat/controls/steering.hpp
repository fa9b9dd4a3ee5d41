// Turns a held direction into few move commands, and switches the hero's mode.
#pragma once

#include "combat/controls/hero_link.hpp"
#include "core/signal.hpp"

namespace Orvessa::Keepwright::Combat {

/// Moves are screen vectors of length 0 to 1.
class MoveSender {
public:
    static constexpr int kSectors = 32;
    // What `lastMoveQ` holds besides a sector.
    static constexpr int kStop = -1;
    static constexpr int kSendAgain = -2;
    // What `modeWant` holds.
    static constexpr int kNoWish = -1;
    static constexpr int kAutomatic = 0;
    static constexpr int kManual = 1;

    explicit MoveSender(HeroLink& link) : link_(link) {}

    void Reset();
    void ToggleMode(const Sim::Unit& hero);
    /// Asks again and again, until the hero shows that mode.
    void AskForMode(int mode);

    /// Every frame, before `Steer`: sends again a mode or a move that the hero has lost.
    void ReconcileMove(const Sim::Unit& hero, Vec2 move, int aimSlot);
    /// Sets `PredOn` and `PredDir`.
    void Predict(const Sim::Unit& hero, Vec2 move, bool heldBack);
    /// Only a hero under manual control is moved.
    void Steer(const Sim::Unit& hero, Vec2 move);
    /// Sends when the sector has changed, at most ten times a second.
    void SendMove(Vec2 move);
    void SendMoveAtOnce(Vec2 move);

    Signal<int, int> sent;  ///< a move's sequence number and sector

    int lastMoveQ = kStop;
    int modeWant = kNoWish;    ///< asked for, and not yet shown by the hero
    Vec2 lastBattleDir{1, 0};  ///< where the hero last went or cast
    float atkPrioUntil = 0;    ///< an ordered attack goes before steering until then

    bool PredOn = false;  ///< the player steers the hero,
    Vec2 PredDir{0};      ///< in this battle direction
    int MoveResyncs = 0;
    int ModeResyncs = 0;

private:
    void WatchForStuck(const Sim::Unit& hero, Vec2 move, int aimSlot);
    bool ResendMode();
    void ResendMove(const Sim::Unit& hero, Vec2 move);

    HeroLink& link_;
    float lastMoveSent_ = 0;
    int modeSeen_ = kNoWish;
    float modeSince_ = 0;
    float stuckSince_ = -1;
    float stuckLog_ = 0;
};

/// On touch, the joystick and the attack button only borrow a hero that fights by itself: a few
/// idle seconds later it does so again. So does an order that may have been a deployment.
class ModeKeeper {
public:
    ModeKeeper(HeroLink& link, MoveSender& moves) : link_(link), moves_(moves) {}

    void Reset();
    void NoteActivity() { lastActivity_ = link_.now(); }

    /// Manual control has been asked for, by a command that the caller sends.
    void Borrow();
    /// Notes that manual control has been asked for, and counts and logs it with its cause.
    void Override(std::string_view cause);
    /// The mode button. True when the press only makes a borrowed hero the player's for good.
    bool MobToggle(const Sim::Unit& hero);
    /// Every frame.
    void ResumeWhenIdle(const Sim::Unit& hero);

    bool IsBorrowed(const Sim::Unit& hero) const { return tempManual && hero.zarnManual; }
    float SecondsToResume() const;

    bool autoPref = true;  ///< the player prefers automatic mode
    bool tempManual = false;

private:
    HeroLink& link_;
    MoveSender& moves_;
    float lastActivity_ = 0;
};

}  // namespace Orvessa::Keepwright::Combat
